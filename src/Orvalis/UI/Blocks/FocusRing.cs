/*
 * Builds an outline with a fainter halo around a control on its first showing, then only switches
 * that object on and off. Selection shows it for an input field alone; other controls wait for the
 * KeyboardFocusChanged event that OnCreate subscribes to. Deselecting or disabling hides it.
 */
namespace Orvalis.UI;

/// <summary>
/// Rings the control on its object while the keyboard works it: a field whenever it is selected, others only by key.
/// </summary>
public sealed class FocusRing : Component, ISelectHandler, IDeselectHandler
{
    private const float HaloAlpha = 0.2f;

    private SceneObject? ring;

    public bool IsShown => ring is { IsActive: true };

    private bool IsOnField => Owner.Get<InputField>() is not null;

    public void OnSelect() => Show(IsOnField);

    public void OnDeselect() => Show(false);

    /// <summary>
    /// A field that is still being edited keeps its ring when keyboard focus is reported lost.
    /// </summary>
    protected override void OnCreate() =>
        Owner.Require<Selectable>().KeyboardFocusChanged += shown => Show(shown || HoldsCaret());

    protected override void OnDisable() => Show(false);

    private static void AddOutline(SceneObject target, float width, CornerRadii radii, Color color) =>
        target.Add(new Image { IsOutline = true, Color = color, BorderWidth = width, Radii = radii, CatchesPointer = false });

    private bool HoldsCaret() => Owner.Get<InputField>() is { IsEditing: true };

    private void Show(bool shown)
    {
        // Hiding a ring that was never shown builds nothing.
        ring ??= shown ? Build() : null;
        ring?.SetActive(shown);
    }

    private SceneObject Build()
    {
        const float Halo = Sizes.FocusHalo;
        Color accent = ColorManager.instance.GetColor("button_active");
        // Read once, so the owner's image needs its final radii before the first showing.
        CornerRadii radii = Owner.Get<Image>()?.Radii ?? Sizes.ButtonRadius;
        SceneObject outline = Owner.Box("Focus Ring").Free().Stretch().Owner;
        AddOutline(outline, Sizes.FocusRing, radii, accent);
        // Negative insets push the halo outside the outline; its radii grow equally to keep the
        // corners parallel.
        AddOutline(
            outline.Box("Halo").Rect.Stretch(-Halo, -Halo, -Halo, -Halo).Owner,
            Halo,
            new CornerRadii(radii.TopLeft + Halo, radii.TopRight + Halo, radii.BottomRight + Halo, radii.BottomLeft + Halo),
            accent.WithAlpha(HaloAlpha));
        return outline;
    }
}
