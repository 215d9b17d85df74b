namespace Orvalis.UI;

/// <summary>Chooses type for a text whose height is free.</summary>
public static class TextFitting
{
    /// <summary>
    /// Takes the largest whole size up to <paramref name="size"/> at which no word is broken and the text is no higher
    /// than so many lines of that size. At the least size it takes the lines it needs: nothing is ever left out.
    /// </summary>
    public static void FitFontSize(this Text text, float size, float leastSize, float width, float lines)
    {
        TextSettings box = text.Settings with
        {
            Size = size,
            MinSize = Math.Min(size, leastSize),
            Overflow = TextOverflow.Shrink,
            Width = width,
            Height = lines * size * Font.LineHeight * text.LineSpacing,
        };
        text.FontSize = MathF.Floor(TextLayout.Of(text.Value, box).FontSize + 0.01f);
    }
}
