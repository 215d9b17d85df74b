namespace Orvalis.UI;

/// <summary>Lays a light tint over the control on its object while the pointer rests on it and it can be used.</summary>
public sealed class HoverTint : Component, IPointerEnterHandler, IPointerExitHandler
{
    private const float Strength = 0.13f;

    private Image? veil;
    private Routine? watch;

    public bool IsShown => veil is { Enabled: true };

    public void OnPointerEnter(PointerEvent pointer)
    {
        watch?.Stop();
        watch = StartRoutine(Follow());
    }

    public void OnPointerExit(PointerEvent pointer) => OnDisable();

    protected override void OnDisable()
    {
        watch?.Stop();
        veil?.Enabled = false;
    }

    // The control may be disabled, or the theme changed, by the very click that the pointer came for.
    private IEnumerator Follow()
    {
        Selectable control = Owner.Require<Selectable>();
        CornerRadii radii = Owner.Get<Image>()?.Radii ?? Sizes.ButtonRadius;
        veil ??= Owner.Add(new Image { CatchesPointer = false });
        while (true)
        {
            (veil.Radii, veil.Color) = (radii, Tone.Emphasis.ColorFor(Theme.Current).WithAlpha(Strength));
            veil.Enabled = control.IsUsable && Owner.Get<AnimatedButton>()?.IsActive() != false;
            yield return null;
        }
    }
}
