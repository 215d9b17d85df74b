namespace Stage.Canvas;

public enum AspectMode
{
    FitInParent,
    CoverParent,
    WidthControlsHeight,
    HeightControlsWidth,
}

/// <summary>Keeps its object at one ratio of width to height.</summary>
public sealed class AspectFitter : CanvasComponent
{
    public AspectMode Mode
    {
        get;
        set => SetLayout(ref field, value);
    }

    /// <summary>Width divided by height.</summary>
    public float Ratio
    {
        get;
        set => SetLayout(ref field, value > 0 && float.IsFinite(value) ? value : field);
    } = 1;

    // It acts in both halves of a pass, since a width may follow from a height that the second half has set.
    internal void Apply()
    {
        if (Mode == AspectMode.WidthControlsHeight)
        {
            Rect.Height = Rect.Width / Ratio;
        }
        else if (Mode == AspectMode.HeightControlsWidth)
        {
            Rect.Width = Rect.Height * Ratio;
        }
        else if (Rect.ParentRect?.Size is { } room)
        {
            float width = Mode == AspectMode.FitInParent ? MathF.Min(room.X, room.Y * Ratio) : MathF.Max(room.X, room.Y * Ratio);
            Rect.AnchorMin = Vector2.Zero;
            Rect.AnchorMax = Vector2.One;
            Rect.AnchoredPosition = Vector2.Zero;
            Rect.Size = new Vector2(width, width / Ratio);
        }
    }
}
