/*
 * Fits a text object to its text once, on the first frame, then after every update compares that
 * height with the track's and switches scrolling, track and thumb together. A text changed later
 * needs UpdateTextObject again, as the update for each frame leaves its height alone.
 */
namespace Orvalis.UI;

/// <summary>A long text that scrolls, with a thumb beside it only while it must.</summary>
[Promised]
public sealed class LearnMoreControl : Component
{
    private const float SpareHeight = 10;

    public required Text textObject { get; init; }

    public required ScrollView textScrollRect { get; init; }

    /// <summary>Anchored to the lower end of the track.</summary>
    public required CanvasRect scrollBarThumb { get; init; }

    /// <summary>The track.</summary>
    public required SceneObject scrollBarBG { get; init; }

    public float GetTextHeight() => MathF.Ceiling(textObject.Rect.PreferredSize(Axis.Vertical) + SpareHeight);

    /// <summary>
    /// A text exactly as high as the track still scrolls.
    /// </summary>
    public bool ShouldScrollingBeDisabled() => GetTextHeight() < scrollBarBG.Rect.Height;

    public void UpdateTextObject() => textObject.Rect.Height = GetTextHeight();

    public void UpdateScrollbar()
    {
        bool scrolls = textScrollRect.Vertical = !ShouldScrollingBeDisabled();
        scrollBarBG.SetActive(scrolls);
        scrollBarThumb.Owner.SetActive(scrolls);
        if (scrolls)
        {
            float track = scrollBarBG.Rect.Height, range = textScrollRect.Range.Y;
            // A track of 300 beside content of 900 gives a thumb of 100.
            scrollBarThumb.Height = Math.Min(track, track * track / textScrollRect.Content.Height);
            // Runs from 1 at the top to 0 at the end; without a range it stays 1, which avoids
            // dividing by zero.
            float fromBottom = range > 0 ? 1 - textScrollRect.Offset.Y / range : 1;
            CanvasProperties.AnchoredY.Write(scrollBarThumb, (track - scrollBarThumb.Height) * fromBottom);
        }
    }

    protected override void OnFirstFrame() => UpdateTextObject();

    protected override void OnAfterUpdate() => UpdateScrollbar();
}
