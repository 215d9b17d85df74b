using Orvalis.Menus;

namespace Orvalis.Views;

/// <summary>The tablet's back and forward buttons, which give way to the main menu.</summary>
public sealed class ViewNavigationControllerIPad : ViewNavigationController
{
    /// <summary>Holds the buttons.</summary>
    public required SceneObject uiPanel { get; init; }

    public override void MoveOutForHideMenus() =>
        Slide(CanvasProperties.AnchoredY, Owner.Rect.Height + SetCanvasBounds.instance.Top(), isLeaving: true);

    public override void MoveInForHideMenus() =>
        Slide(CanvasProperties.AnchoredY, -SetCanvasBounds.instance.Top(), isLeaving: false);

    public override void UpdateButtonStates()
    {
        if (uiPanel.IsActive)
        {
            base.UpdateButtonStates();
        }
    }

    public void UpdateButtonAvailabilityFromMenuScreenChange(bool screenAnimatedIn)
    {
        uiPanel.SetActive(!screenAnimatedIn);
        UpdateButtonStates();
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        Owner.Rect.AnchoredPosition = Owner.Rect.AnchoredPosition with { Y = -SetCanvasBounds.instance.Top() };
        UpdateButtonAvailabilityFromMenuScreenChange(MainMenuScreen.instance.IsOpen());
        MainMenuScreen.instance.onFinishAnimateInOrOut += UpdateButtonAvailabilityFromMenuScreenChange;
    }

    protected override void OnEnable() => CanvasLayout.Finished += KeepToGap;

    protected override void OnDisable() => CanvasLayout.Finished -= KeepToGap;

    // The word on the menu button before the gap is as long as the language and the text size make it.
    private void KeepToGap()
    {
        if (MainMenuScreen.instance?.bottomBar.NavigationGap is { Owner.IsActiveInHierarchy: true } gap)
        {
            CanvasProperties.AnchoredX.Write(Owner.Rect, gap.ScreenRect.X / ScalingManager.ScaleFactor);
        }
    }
}
