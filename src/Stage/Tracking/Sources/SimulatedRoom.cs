namespace Stage.Tracking;

/// <summary>Where someone stands at the table, and what lies on it.</summary>
public sealed record RoomScene
{
    /// <summary>The point of the table in the middle of the picture, measured as on the sheet.</summary>
    public Vector2 Target { get; init; } = new(0, -0.02f);

    /// <summary>Degrees round the table.</summary>
    public float Bearing { get; init; } = 14;

    /// <summary>Degrees from looking straight down.</summary>
    public float Tilt { get; init; } = 60;

    public float Distance { get; init; } = 0.62f;

    public bool HasSheet { get; init; } = true;

    /// <summary>The codes of the cards that lie left and right of the sheet.</summary>
    public IReadOnlyList<int> Cards { get; init; } = [];

    public float Light { get; init; } = 1;

    /// <summary>From the camera's axes to the sheet's.</summary>
    internal Quaternion Gaze =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(Bearing))
        * Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(Tilt));

    internal Vector3 Eye => new Vector3(Target, 0) - Distance * Gaze.Turn(Vector3.UnitZ);
}

/// <summary>
/// A painted room in place of a camera. It hands over pixels only: the tracker must find the sheet as in any other.
/// </summary>
public sealed class SimulatedRoom : IFrameSource
{
    private RoomScene? taken;

    public RoomScene Scene { get; set; } = new();

    public bool IsAvailable => true;

    public SourceState State { get; private set; }

    public void Open() => (State, taken) = (SourceState.Running, null);

    public Exposure? Take()
    {
        if (Scene == taken)
        {
            return null;
        }

        RoomScene scene = taken = Scene;
        return frame =>
        {
            new RoomPainter(scene).Paint(frame);
            return true;
        };
    }

    public void Close() => State = SourceState.Closed;
}
