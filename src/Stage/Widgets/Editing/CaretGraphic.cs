namespace Stage.Widgets;

/// <summary>
/// Draws caret, selection and the line under a composition over the text on its object. Indices are that text's.
/// </summary>
public sealed class CaretGraphic : Graphic
{
    public const float CaretWidth = 2;

    private const float CaretInset = 0.08f;

    public CaretGraphic() => CatchesPointer = false;

    /// <summary>None: the colour of the text.</summary>
    public Color? CaretColor
    {
        get;
        set => SetLook(ref field, value);
    }

    public Color SelectionColor
    {
        get;
        set => SetLook(ref field, value);
    } = new(0.2f, 0.55f, 0.9f, 0.3f);

    /// <summary>None while it is hidden, also between two blinks.</summary>
    public int? Caret
    {
        get;
        internal set => SetLook(ref field, value);
    }

    public (int Start, int End) Selection
    {
        get;
        internal set => SetLook(ref field, value);
    }

    public (int Start, int End) Composition
    {
        get;
        internal set => SetLook(ref field, value);
    }

    protected override void Paint(Painter painter)
    {
        Text text = Owner.Require<Text>();
        foreach (Rect line in text.SelectionRects(Selection.Start, Selection.End))
        {
            painter.Fill(line, SelectionColor);
        }

        foreach (Rect line in text.SelectionRects(Composition.Start, Composition.End))
        {
            painter.Fill(line with { Height = CaretWidth }, text.Color);
        }

        if (Caret is { } index)
        {
            Rect line = text.CaretRect(index);
            float inset = line.Height * CaretInset;

            // Blanks at the end of a wrapped line hang out of the box; the caret must not follow them.
            float x = text.Wraps ? Math.Min(line.X, Rect.LocalRect.Max.X - CaretWidth) : line.X;
            painter.Fill(new Rect(x, line.Y + inset, CaretWidth, line.Height - 2 * inset), CaretColor ?? text.Color);
        }
    }
}
