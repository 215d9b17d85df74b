namespace Orvalis.UI;

/// <summary>The movie player's durations in seconds, and the sizes that callers of tweens work with.</summary>
public static class AnimationHelper
{
    public const float moviePlayerAnimationDuration = 0.25f;
    public const float moviePlayerMouseIdleDuration = 1;
    public const float moviePlayerUIfadeDuration = 0.5f;
    public const float moviePlayerPlayStateAnimationDuration = 0.5f;

    /// <summary>In pixels: the size offset, or the real width where that is 0, with the object's own scale.</summary>
    public static float GetWidth(CanvasRect rect) => PixelsAlong(rect, 0);

    /// <summary>As <see cref="GetWidth"/>.</summary>
    public static float GetHeight(CanvasRect rect) => PixelsAlong(rect, 1);

    /// <summary>In canvas units, as the corners' distances from the pivot.</summary>
    public static Vector2 GetLocalSize(CanvasRect rect) => Vector2.Abs(rect.LocalRect.Min) + Vector2.Abs(rect.LocalRect.Max);

    public static float GetScaleFactor() => ScalingManager.ScaleFactor;

    private static float PixelsAlong(CanvasRect rect, int axis) =>
        (rect.SizeOffset[axis] != 0 ? rect.SizeOffset[axis] : rect.Size[axis]) * GetScaleFactor() * rect.Owner.LocalScale[axis];
}
