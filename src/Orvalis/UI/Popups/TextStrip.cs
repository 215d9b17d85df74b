namespace Orvalis.UI;

/// <summary>
/// A strip around one text that grows with its lines and never gives way to its neighbours. Beyond the last line
/// allowed the text gets smaller.
/// </summary>
public sealed class TextStrip : CanvasComponent, ILayoutSource
{
    private readonly Text text;
    private readonly Edges padding;
    private readonly float leastHeight;
    private readonly int mostLines;

    /// <param name="text">A child of the object that the strip is added to.</param>
    public TextStrip(Text text, Edges padding, float leastHeight, int mostLines)
    {
        (this.text, this.padding, this.leastHeight, this.mostLines) = (text, padding, leastHeight, mostLines);
        text.Overflow = TextOverflow.Shrink;
        text.Rect.Stretch(padding.Left, padding.Top, padding.Right, padding.Bottom);
    }

    private float MostTextHeight => MathF.Ceiling(mostLines * text.FontSize * text.LineSpacing * Font.LineHeight) + 1;

    /// <summary>Whether a strip of that width shows the text at full size and breaks no word.</summary>
    public bool HoldsTextAt(float width)
    {
        float room = width - padding.Sum(Axis.Horizontal);
        return LayOut(text.Value, room).Height <= MostTextHeight
            && text.Value.Split(' ', '\n').All(word => LayOut(word, float.PositiveInfinity).Width <= room);
    }

    public LayoutSize Measure(Axis axis)
    {
        if (axis == Axis.Horizontal)
        {
            return default;
        }

        TextSettings room = text.Settings with { Width = Rect.Width - padding.Sum(Axis.Horizontal), Height = MostTextHeight };
        float lines = MathF.Ceiling(TextLayout.Of(text.Value, room).Height) + 1;
        return LayoutSize.Exactly(Math.Max(leastHeight, lines + padding.Sum(axis)));
    }

    private TextLayout LayOut(string words, float width) => TextLayout.Of(
        words, text.Settings with { Width = width, Height = float.PositiveInfinity, Overflow = TextOverflow.Overflow });
}
