namespace Orvalis.Menus;

/// <summary>The hairline round a thumbnail, which lights up under the pointer.</summary>
public sealed class ThumbnailOutline(Image outline) : Component, IPointerEnterHandler, IPointerExitHandler
{
    private bool isLit;

    public void OnPointerEnter(PointerEvent pointer) => Show(lit: true);

    public void OnPointerExit(PointerEvent pointer) => Show(lit: false);

    protected override void OnAttached() => Themed.Follow(outline, theme =>
    {
        outline.BorderWidth = isLit ? Sizes.FocusRing : Sizes.Line;
        outline.Color = isLit ? ColorManager.instance.GetColor("button_active") : Tone.Line.ColorFor(theme).WithAlpha(0.7f);
    });

    protected override void OnDisable() => Show(lit: false);

    private void Show(bool lit)
    {
        if (isLit != lit)
        {
            isLit = lit;
            Themed.ApplyToOwn(outline.Owner, Theme.Current);
        }
    }
}
