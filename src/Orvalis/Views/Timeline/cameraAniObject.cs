namespace Orvalis.Views;

/// <summary>
/// A keyframe's way of the camera. The distances of an orbit are in world units, those of a move in command units.
/// </summary>
public sealed record cameraAniObject
{
    public const string Orbit = "cameraOrbit";
    public const string Move = TimelineScript.CameraMove;

    public required string fn { get; init; }

    public float startTime { get; init; }

    public float duration { get; init; }

    public float fromX { get; init; }

    public float fromY { get; init; }

    public float fromD { get; init; }

    public Vector3 fromPivot { get; init; }

    public float toX { get; init; }

    public float toY { get; init; }

    public float toD { get; init; }

    public Vector3 toPivot { get; init; }

    public float EndTime => duration + startTime;

    /// <summary>The pose that the way has reached when the script begins.</summary>
    public (float X, float Y, float Distance, Vector3 Pivot) OpeningPose()
    {
        float progress = duration == 0 ? 1 : MathF.Min(1, 1 - EndTime / duration);
        return (
            float.Lerp(fromX, toX, progress),
            float.Lerp(fromY, toY, progress),
            float.Lerp(fromD, toD, progress),
            Vector3.Lerp(fromPivot, toPivot, progress));
    }
}
