using Orvalis.Input;

namespace Orvalis.InfoPanel;

/// <summary>
/// Remembers, for one view, where the body stood while each thing was looked at, so that who comes back to it by undo
/// or a turned phone finds the same picture.
/// </summary>
internal sealed class PlacesLeft
{
    private const float Tolerance = 0.02f;

    private readonly List<Place> places = [];

    /// <summary>Where the body stands now; none while something else has just been asked for.</summary>
    public Place? Here { get; private set; }

    /// <summary>Since it was noted last.</summary>
    public bool HasPoseChanged => Here is { Pose: var noted } && noted != Pose.Now;

    /// <summary>Where it stands now, as long as nothing else is asked for.</summary>
    /// <param name="asked">What is looked at, and at which side of a card.</param>
    public void Note((string Thing, bool? IsBeforeCard) asked, FreeArea room, Standing standing) =>
        Here = new Place(asked, Screen.Size, room, Pose.Now, standing);

    /// <summary>Something else is asked for, so what was noted last is a place that has been left.</summary>
    public void Leave()
    {
        if (Here is { } left)
        {
            places.RemoveAll(place =>
                (place.Asked, place.Window, place.Room) == (left.Asked, left.Window, left.Room) && place.Pose.IsNear(left.Pose));
            places.Add(left);
            Here = null;
        }
    }

    public void ComeBackTo(Place place)
    {
        Leave();
        places.Add(place);
    }

    /// <param name="room">What the panels leave now.</param>
    /// <param name="isSamePose">Only if the camera has come back as well.</param>
    /// <param name="isSameRoom">Only if the panels left as much.</param>
    public Standing? Find((string Thing, bool? IsBeforeCard) asked, FreeArea room, bool isSamePose = true, bool isSameRoom = false)
    {
        Pose now = Pose.Now;
        if (places.FindLast(place => (place.Asked, place.Window) == (asked, Screen.Size)
            && (!isSameRoom || place.Room == room)
            && (!isSamePose || place.Pose.IsNear(now))) is not { Standing: var standing } found)
        {
            return null;
        }

        bool isUnmoved = found.Pose.IsNear(now);
        return standing with
        {
            IsFresh = standing.IsFresh && isUnmoved,
            Goal = isUnmoved && found.Room == room ? standing.Goal : null,
        };
    }

    internal sealed record Place((string Thing, bool? IsBeforeCard) Asked, Vector2 Window, FreeArea Room, Pose Pose, Standing Standing);

    /// <param name="Rig">In the lab it lies on its side, and turns over with the body.</param>
    internal readonly record struct Pose(Vector2 Angles, float Distance, Vector3 Pivot, Vector3 Rig)
    {
        public static Pose Now => new(new(Orbit.X, Orbit.Y), Orbit.DistanceFromPivot, Orbit.PivotPosition, Orbit.GetParentRotation());

        private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

        public bool IsNear(Pose other) =>
            IsNear(Angles.X, other.Angles.X) && IsNear(Angles.Y, other.Angles.Y) && Vector3.Distance(Rig, other.Rig) < 1
            && MathF.Abs(Distance - other.Distance) < Tolerance && Vector3.Distance(Pivot, other.Pivot) < Tolerance;

        private static bool IsNear(float degrees, float others) => MathF.Abs(MathF.IEEERemainder(degrees - others, 360)) < Tolerance;
    }
}

/// <summary>Where the body stands before it makes way for anything.</summary>
/// <param name="FromMiddle">From the middle of what the bars leave to the camera's target, in heights of the window.</param>
/// <param name="IsFresh">Nobody has moved the body yet, so that it may be arranged anew.</param>
internal readonly record struct Standing(Vector2 FromMiddle, float Spread, bool IsFresh)
{
    /// <summary>In the world: where the selection was tapped, for which the body makes way.</summary>
    public Vector3? Spot { get; init; }

    /// <summary>Where it stood after it had made way; only where nothing has changed since.</summary>
    public BodyPlace? Goal { get; init; }

    public static Standing Of(BodyPlace place, FreeArea room, bool isFresh) =>
        new((place.Target - room.Between.Center) / Screen.Height, place.Spread, isFresh);

    public BodyPlace In(FreeArea room) => new(room.Between.Center + FromMiddle * Screen.Height, Spread);
}
