namespace Orvalis.UI;

/// <summary>Chooses the size of type by the room that there is.</summary>
public static class TextFitting
{
    /// <summary>Far longer than whatever somebody reads on a button or in a title.</summary>
    private const int MostOnFewLines = 400;

    /// <summary>Labels of one group grow with the user's text size together, as far as the longest has room.</summary>
    /// <param name="ownSize">The smallest that they are given.</param>
    public static void FitAlike(this IReadOnlyCollection<Text> labels, int ownSize, float width)
    {
        for (int size = UniversalAppMaster.GetAppSettingScaledFontSize(ownSize); size >= ownSize; size--)
        {
            foreach (Text label in labels)
            {
                label.FontSize = size;
            }

            if (labels.All(label => label.PreferredWidth <= width))
            {
                return;
            }
        }
    }

    /// <summary>
    /// Takes the largest whole size up to <paramref name="size"/> at which no word is broken and the text is no higher
    /// than so many lines of that size. At the least size it takes the lines it needs. Only what is far too long for
    /// any button or title loses its end.
    /// </summary>
    public static void FitFontSize(this Text text, float size, float leastSize, float width, float lines)
    {
        text.Value = float.IsFinite(lines) ? text.Value.Shortened(MostOnFewLines) : text.Value;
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

    public static string Shortened(this string text, int length) => text.Length > length ? text[..length] + "…" : text;
}
