namespace Orvalis.Overlays;

/// <summary>One look of a label and its line. The looks are the same in every theme.</summary>
public sealed record TagColors(Color Background, Color Text, Color Close, Color White, Color Black)
{
    public static TagColors Normal => Of("", Color.White, Color.Black);

    /// <summary>What a new label fades in from.</summary>
    public static TagColors Zero => Of("_zero", Color.White.WithAlpha(0), Color.Clear);

    /// <summary>Its structure is hidden, covered or out of sight.</summary>
    public static TagColors Obscured => Of("_obscured", Color.FromBytes(255, 255, 255, 50), Color.FromBytes(146, 146, 146, 75));

    private static TagColors Of(string suffix, Color white, Color black)
    {
        ColorManager table = ColorManager.instance;
        return new(table.GetColor("white" + suffix), table.GetColor("button_text" + suffix),
            table.GetColor("button_active" + suffix), white, black);
    }
}
