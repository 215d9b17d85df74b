using Orvalis.Input;

namespace Orvalis.InfoPanel;

/// <summary>
/// Remembers, for as long as a view lasts, where the body stood while each thing was looked at, so that who comes back to it by undo
/// or a turned phone finds the same picture.
/// </summary>
internal sealed class PlacesLeft
{
    private const float Tolerance = 0.02f;

    private readonly Dictionary<((object? Thing, bool HasCard) Asked, Vector2 Window), (Vector4 View, Vector3 Pivot, Standing Standing)> places = [];

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    private static Vector4 View => new(Orbit.X, Orbit.Y, Orbit.Z, Orbit.DistanceFromPivot);

    /// <param name="asked">What is selected, and whether a card lies beside it.</param>
    public void Note((object? Thing, bool HasCard) asked, Standing standing) =>
        places[(asked, Screen.Size)] = (View, Orbit.PivotPosition, standing);

    /// <param name="isSamePose">Only if the camera has come back as well.</param>
    public Standing? Find((object? Thing, bool HasCard) asked, bool isSamePose) =>
        places.TryGetValue((asked, Screen.Size), out var left) && (!isSamePose || IsNear(left.View, left.Pivot)) ? left.Standing : null;

    public void Clear() => places.Clear();

    private static bool IsNear(Vector4 view, Vector3 pivot)
    {
        Vector4 way = View - view;
        return MathF.Abs(MathF.IEEERemainder(way.X, 360)) < Tolerance && MathF.Abs(MathF.IEEERemainder(way.Y, 360)) < Tolerance
            && MathF.Abs(way.W) < Tolerance && Vector3.Distance(Orbit.PivotPosition, pivot) < Tolerance;
    }
}

/// <summary>Where the body stands before it makes way for anything.</summary>
/// <param name="FromMiddle">From the middle of what the bars leave to the camera's target, in heights of the window.</param>
/// <param name="IsFresh">Nobody has touched the body yet, so that it may be arranged anew.</param>
internal readonly record struct Standing(Vector2 FromMiddle, float Spread, bool IsFresh)
{
    /// <summary>In the world: where the selection was tapped, for which the body makes way.</summary>
    public Vector3? Spot { get; init; }

    public static Standing Of(BodyPlace place, FreeArea room, bool isFresh) =>
        new((place.Target - room.Between.Center) / Screen.Height, place.Spread, isFresh);

    public BodyPlace In(FreeArea room) => new(room.Between.Center + FromMiddle * Screen.Height, Spread);
}
