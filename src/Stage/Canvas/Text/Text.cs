namespace Stage.Canvas;

/// <summary>Shaped text in its object's rectangle. It is measured and drawn by the same <see cref="TextLayout"/>.</summary>
public class Text : Graphic, ILayoutSource
{
    private TextSettings style = new();
    private TextLayout? layout;
    private TextLayout? unwrapped;
    private TextLayout? wrapped;

    public Text() => Color = Color.Black;

    [System.Diagnostics.CodeAnalysis.AllowNull]
    public string Value
    {
        get;
        set => SetLayout(ref field, value ?? "");
    } = "";

    public Font Font
    {
        get => style.Font;
        set => SetLayout(ref style, style with { Font = value });
    }

    /// <inheritdoc cref="TextSettings.Size"/>
    public float FontSize
    {
        get => style.Size;
        set => SetLayout(ref style, style with { Size = value });
    }

    /// <inheritdoc cref="TextSettings.MinSize"/>
    public float MinFontSize
    {
        get => style.MinSize;
        set => SetLayout(ref style, style with { MinSize = value });
    }

    /// <inheritdoc cref="TextSettings.LineSpacing"/>
    public float LineSpacing
    {
        get => style.LineSpacing;
        set => SetLayout(ref style, style with { LineSpacing = value });
    }

    public Alignment Alignment
    {
        get => style.Alignment;
        set => SetLayout(ref style, style with { Alignment = value });
    }

    /// <inheritdoc cref="TextSettings.RichText"/>
    public bool RichText
    {
        get => style.RichText;
        set => SetLayout(ref style, style with { RichText = value });
    }

    /// <inheritdoc cref="TextSettings.Styles"/>
    public IReadOnlyList<CharacterStyle>? Styles
    {
        get => style.Styles;
        set => SetLayout(ref style, style with { Styles = value });
    }

    public bool Wraps
    {
        get => style.Wraps;
        set => SetLayout(ref style, style with { Wraps = value });
    }

    public TextOverflow Overflow
    {
        get => style.Overflow;
        set => SetLayout(ref style, style with { Overflow = value });
    }

    /// <summary>
    /// Its settings with the present size of its rectangle: change them with <c>with</c> to measure another case.
    /// </summary>
    public TextSettings Settings => style with { Width = Rect.Width, Height = Rect.Height };

    /// <summary>The lines as they are drawn now.</summary>
    public TextLayout Layout => Renew(ref layout, Settings);

    /// <summary>The width without wrapping, in canvas units.</summary>
    public float PreferredWidth => Renew(ref unwrapped, style).Width;

    /// <summary>The height at the present width, in canvas units. An empty text is one line high.</summary>
    public float PreferredHeight => HeightAt(Rect.Width);

    private Vector2 TopLeft => new(Rect.LocalRect.X, Rect.LocalRect.Max.Y);

    public float HeightAt(float width) => Renew(ref wrapped, style with { Width = width }).Height;

    public virtual LayoutSize Measure(Axis axis) => new(0, axis == Axis.Horizontal ? PreferredWidth : PreferredHeight);

    /// <summary>The caret in front of that index of <see cref="Value"/>: a rectangle without width, in local units.</summary>
    public Rect CaretRect(int index) => ToLocal(Layout.CaretAt(index));

    /// <summary>The index of <see cref="Value"/> whose caret is nearest to a point in local units.</summary>
    public int IndexAt(Vector2 localPoint) => Layout.IndexAt(localPoint - TopLeft);

    /// <summary>One rectangle for each line between two indices, in local units.</summary>
    public IEnumerable<Rect> SelectionRects(int from, int to) => Layout.RectsBetween(from, to).Select(ToLocal);

    protected override void Paint(Painter painter) => painter.DrawText(Layout, TopLeft, Color);

    // Each text keeps its own, since a long list holds more texts than the shared cache does.
    private TextLayout Renew(ref TextLayout? kept, TextSettings settings) =>
        kept = kept is not null && kept.Source == Value && kept.Settings == settings ? kept : TextLayout.Of(Value, settings);

    private Rect ToLocal(Rect inBox) => inBox with { X = inBox.X + TopLeft.X, Y = inBox.Y + TopLeft.Y };
}
