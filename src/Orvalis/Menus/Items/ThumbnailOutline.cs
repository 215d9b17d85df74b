namespace Orvalis.Menus;

/// <summary>
/// The hairline round a thumbnail, which lights up under the pointer and the keyboard's focus. A ring round the whole cell
/// would cross its title.
/// </summary>
public sealed class ThumbnailOutline(Image outline) : Component, IPointerEnterHandler, IPointerExitHandler
{
    private bool isLit;

    public void OnPointerEnter(PointerEvent pointer) => Update();

    public void OnPointerExit(PointerEvent pointer) => Update();

    protected override void OnAttached()
    {
        Owner.Require<Selectable>().KeyboardFocusChanged += _ => Update();
        Themed.Follow(outline, theme =>
        {
            outline.BorderWidth = isLit ? Sizes.FocusRing : Sizes.Line;
            outline.Color =
                isLit ? ColorManager.instance.GetColor("button_active") : Tone.Line.ColorFor(theme).WithAlpha(0.7f);
        });
    }

    protected override void OnDisable() => Show(lit: false);

    private void Update() => Show(lit: Pointers.IsOver(Owner) || (Focus.Selected == Owner && Focus.CameByKeyboard));

    private void Show(bool lit)
    {
        if (isLit != lit)
        {
            isLit = lit;
            Themed.ApplyToOwn(outline.Owner, Theme.Current);
        }
    }
}
