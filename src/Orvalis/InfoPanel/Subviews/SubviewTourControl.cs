using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>Steps through the stops of a tour.</summary>
public sealed class SubviewTourControl : SubviewStepControl<SubviewTourControl>
{
    public override string subviewType => "tour";

    public static SceneObject Template() => SectionBlocks.Section().Add<SubviewTourControl>(tour => tour.BuildRow()).Owner;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        ViewManager.instance.onInitializeQuickview += BringArrows;
    }

    // A box that was tucked away in another view would hide the one that leads on.
    private void BringArrows(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction)
    {
        if (hasRootChanged && ViewManager.instance.GetCurrentRootView()?.GetSubviewSelectionInterface() == subviewType
            && ViewNavigationController.instance is not { IsReopeningView: true })
        {
            InfoBoxPositioner.instance?.BringBack();
        }
    }
}
