namespace Orvalis.UI;

/// <summary>The building blocks of rows and pictures that take a press as a whole, and have no look of a button.</summary>
public static class RowBlocks
{
    private static readonly ColorBlock Wash = new()
    {
        Normal = Color.Clear,
        Selected = Color.Clear,
        Disabled = Color.Clear,
        Highlighted = Color.White.WithAlpha(0.1f),
        Pressed = Color.White.WithAlpha(0.2f),
    };

    /// <summary>A colour across the whole object, over the children that it has so far.</summary>
    public static KestruneImageCS Layer(this SceneObject parent, string name, Tone tone, CornerRadii radii = default) =>
        parent.Box(name).Free().Stretch().Owner.Fill(tone, radii);

    /// <summary>Adds the control, and a wash that shows under the pointer, also over a <see cref="Layer"/>.</summary>
    public static T MakePressable<T>(this SceneObject target, T control, CornerRadii radii = default)
        where T : Selectable
    {
        control.Colors = Wash;
        control.TargetGraphic = target.Layer("Wash", Tone.Emphasis, radii);
        target.Add(control);
        target.Add<FocusRing>();
        return control;
    }
}
