namespace Orvalis.UI;

/// <summary>
/// A marquee: one line of text that is wider than this object runs through it endlessly, followed by a copy of itself.
/// </summary>
public sealed class WraparoundTextAnimator : Component
{
    private Text? copy;

    /// <summary>The row that moves: a child of this object that holds the text and, while it runs, the copy.</summary>
    public required SceneObject textParent { get; init; }

    public required Text textComponent { get; init; }

    public bool movingRight { get; set; }

    /// <summary>A round takes the text's width divided by this, in seconds, although it covers the gap as well.</summary>
    public float animationSpeed { get; set; } = 50;

    /// <summary>The gap between the text and its copy.</summary>
    public float bufferSize { get; set; } = 40;

    /// <summary>A text that fits stands in the middle; without this, at the left.</summary>
    public bool CentresShortText { get; init; } = true;

    /// <summary>While nobody can see it, so that the window is not redrawn for nothing.</summary>
    public bool IsPaused
    {
        get => Clip.Speed == 0;
        set => Clip.Speed = value ? 0 : 1;
    }

    public bool IsMoving => copy is not null && IsRunning && !IsPaused;

    private ClipPlayer Clip => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>Starts over. To be called when words, font or frame have changed.</summary>
    public void UpdateAfterTextChange()
    {
        Clip.Stop();
        Clip.Clear();
        copy?.Owner.Destroy();
        copy = null;

        Owner.Rect.LayOutNow();
        (float width, float frame) = (textComponent.PreferredWidth, Owner.Rect.Width);
        PlaceInRow(textComponent.Rect, 0, width);
        if (width < frame)
        {
            PlaceInRow(textParent.Rect, CentresShortText ? (frame - width) / 2 : 0, width);
            return;
        }

        float way = width + bufferSize;
        (float from, float to) = movingRight ? (frame - width - way, frame - width) : (0, -way);
        PlaceInRow(textParent.Rect, from, way + width);
        copy = CopyText();
        PlaceInRow(copy.Rect, way, width);

        Clip.Wrap = WrapMode.Loop;
        Clip.SetCurve(textParent.Rect, CanvasProperties.AnchoredX, Curve.Linear(from, to, width / animationSpeed));
        Clip.Play();
    }

    // Switching the object off has stopped the clip.
    protected override void OnEnable()
    {
        if (copy is not null)
        {
            Clip.Play();
        }
    }

    protected override void OnAfterUpdate() => copy?.Color = textComponent.Color;

    private static void PlaceInRow(CanvasRect rect, float x, float width)
    {
        rect.Place(Vector2.Zero, new Vector2(x, 0), new Vector2(width, 0));
        rect.AnchorMax = Vector2.UnitY;
    }

    private Text CopyText() => textParent.Box("Copy").Add(new Text
    {
        Value = textComponent.Value,
        Font = textComponent.Font,
        FontSize = textComponent.FontSize,
        LineSpacing = textComponent.LineSpacing,
        Alignment = textComponent.Alignment,
        RichText = textComponent.RichText,
        Color = textComponent.Color,
        Wraps = false,
        CatchesPointer = false,
    });
}
