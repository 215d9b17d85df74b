namespace Orvalis.Menus;

/// <summary>The button that slides down over a scrolled list and takes it back to its top.</summary>
public sealed class BackToTopBarManager : Component
{
    private const float SlideSeconds = 0.25f;

    private Routine? slide;

    public required AnimatedButton Button { get; init; }

    /// <summary>It is in, or on its way in.</summary>
    public bool IsShown { get; private set; }

    /// <param name="list">Gets the bar at its upper edge, and from now on cuts off what lies outside it.</param>
    public static BackToTopBarManager AddTo(SceneObject list, Action onPress)
    {
        bool isTablet = UniversalAppMaster.IsIPad();
        float height = isTablet ? 64 : 57;
        list.GetOrAdd<Mask>();
        SceneObject area = list.Row("Back To Top", alignment: Alignment.LowerCenter).AlongTop(height + Space.Medium);
        area.Free();
        AnimatedButton button = area
            .TextButton("Back To Top Button", "label_back_to_top", look: ButtonLook.Coloured, style: new TextStyle(28).OneLine)
            .Rounded(CornerRadii.Full).Sized(height: height).OnClick(onPress);
        button.Owner.Require<RowLayout>().Padding = new Edges(Space.Huge, 0);
        BackToTopBarManager bar = area.Add(new BackToTopBarManager { Button = button });
        bar.ForceOut();
        return bar;
    }

    public void AnimateIn() => SlideTo(shown: true);

    public void AnimateOut() => SlideTo(shown: false);

    public void ForceOut()
    {
        IsShown = false;
        Rest();
    }

    protected override void OnDisable() => Rest();

    private void SlideTo(bool shown)
    {
        if (IsShown == shown)
        {
            return;
        }

        IsShown = shown;
        slide?.Stop();
        slide = StartRoutine(Slide());
    }

    private IEnumerator Slide()
    {
        Button.Owner.SetActive(true);
        Button.button.Interactable = IsShown;
        yield return Easing.Move(Owner.Rect.AnchoredPosition.Y, IsShown ? 0 : Owner.Rect.Height, SlideSeconds, Easing.In, ShowAt);
        Button.Owner.SetActive(IsShown);
    }

    private void Rest()
    {
        slide?.Stop();
        ShowAt(IsShown ? 0 : Owner.Rect.Height);
        Button.Owner.SetActive(IsShown);
    }

    private void ShowAt(float y) => CanvasProperties.AnchoredY.Write(Owner.Rect, y);
}
