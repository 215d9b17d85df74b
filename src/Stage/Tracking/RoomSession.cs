namespace Stage.Tracking;

/// <summary>A level surface that was found, in metres.</summary>
public sealed record RoomPlane(Vector3 Centre, IReadOnlyList<Vector3> Boundary)
{
    /// <summary>Where a ray from above meets it. The boundary is convex, and runs clockwise when seen from above.</summary>
    public Vector3? Hit(Ray ray, float reach)
    {
        float distance = (Centre.Y - ray.Origin.Y) / ray.Direction.Y;
        Vector3 point = ray.PointAt(distance);
        bool IsOutside(Vector3 corner, int index) =>
            Vector3.Cross(Boundary[(index + 1) % Boundary.Count] - corner, point - corner).Y < 0;
        return ray.Direction.Y < 0 && distance > 0 && distance <= reach && !Boundary.Where(IsOutside).Any() ? point : null;
    }
}

/// <summary>
/// One stretch of looking into the room: takes frames from an open source, has them tracked on another thread, and shows each
/// behind the scene together with its own pose. Lengths are metres from the middle of the sheet.
/// </summary>
public sealed class RoomSession(IFrameSource source) : IDisposable
{
    private const float PlaneMargin = 0.15f, LostAfter = 0.5f, CardSteadiness = 0.003f, LightSteadiness = 0.04f;
    private const int MostBadFrames = 45, FramesBetweenMirrorTries = 15;

    private readonly SheetTracker tracker = new(MarkerBoard.Sheet);
    private readonly Dictionary<int, Vector3> cards = [];
    private CameraFrame shown = new(), spare = new();
    private Pending<Sighting?>? work;
    private SheetPose? pose;
    private float? unseenFor;
    private int badFrames, framesWithoutMarkers;
    private bool isMirrored, isAsleep;

    /// <summary>The camera is gone or sends nothing that is a picture.</summary>
    public bool HasFailed =>
        !isAsleep && (source.State is SourceState.Closed or SourceState.Failed || badFrames > MostBadFrames);

    /// <summary>While it is not, the last pose stays.</summary>
    public bool IsTracking => pose is not null && !(unseenFor > LostAfter);

    public Vector3 CameraPosition => pose?.CameraPosition ?? new Vector3(0, 0.3f, -0.5f);

    public Quaternion CameraRotation => pose?.CameraRotation ?? Rotations.FromEuler(30, 0, 0);

    /// <summary>Of the part of the frame that the window shows, from its lower edge to the upper.</summary>
    public float FieldOfView => pose is { } known
        ? 2 * float.RadiansToDegrees(MathF.Atan(Screen.Height / shown.ScaleToFill(Screen.Size) / (2 * known.FocalLength)))
        : 45;

    /// <summary>The sheet and the table around it; none until the sheet has been seen.</summary>
    public RoomPlane? Plane { get; private set; }

    /// <summary>The corners of the markers in use. It is another list only when they change.</summary>
    public IReadOnlyList<Vector3> Points { get; private set; } = [];

    /// <summary>The middles of the cards in the last frame that showed the sheet, by their codes.</summary>
    public IReadOnlyDictionary<int, Vector3> Cards => cards;

    /// <summary>1 for a well lit room; none before the first frame.</summary>
    public float? Brightness { get; private set; }

    /// <summary>Once a frame. While nobody calls it, picture and pose stand still.</summary>
    public void Update()
    {
        unseenFor += Clock.FrameTime;
        if (work is { IsDone: true })
        {
            Accept(work.Result);
            work = null;
        }

        if (work is null && !HasFailed && source.State == SourceState.Running && source.Take() is { } expose)
        {
            CameraFrame frame = spare;
            work = Background.Run(() => expose(frame) && !frame.IsNoise() ? Track(frame) : null);
        }
    }

    /// <summary>Lets go of the camera for as long as nobody looks. The last picture and pose stay.</summary>
    public void Sleep()
    {
        isAsleep = true;
        source.Close();
    }

    /// <summary>Opens the camera again, if it was let go of. Another program may have taken it: see <see cref="HasFailed"/>.</summary>
    public void Wake()
    {
        if (isAsleep)
        {
            isAsleep = false;
            source.Open();
        }
    }

    /// <summary>Closes the source too.</summary>
    public void Dispose()
    {
        source.Close();
        CameraBackdrop.Show(null);
    }

    private static Vector3 OnTable(Vector2 onSheet) => SheetPose.ToStage(new Vector3(onSheet, 0));

    private static RoomPlane AroundSheet()
    {
        const int StepsInACorner = 6;
        Vector3 Edge(int index)
        {
            (int corner, int step) = Math.DivRem(index, StepsInACorner);
            (float sine, float cosine) = float.SinCosPi(1 + (corner + step / (StepsInACorner - 1f)) / 2);
            Vector2 middle = (2 * MarkerBoard.UnitSquare[corner] - Vector2.One) * MarkerBoard.SheetReach;
            return OnTable(middle + PlaneMargin * new Vector2(cosine, sine));
        }

        return new RoomPlane(default, [.. Enumerable.Range(0, 4 * StepsInACorner).Select(Edge)]);
    }

    // Some drivers mirror the picture. No marker reads then, and the room would have its left and right swapped.
    private Sighting Track(CameraFrame frame)
    {
        if (isMirrored)
        {
            frame.Mirror();
        }

        Sighting sighting = tracker.Track(frame);
        framesWithoutMarkers = sighting.Markers.Count > 0 ? 0 : framesWithoutMarkers + 1;
        if (framesWithoutMarkers % FramesBetweenMirrorTries != FramesBetweenMirrorTries - 1)
        {
            return sighting;
        }

        frame.Mirror();
        if (tracker.Track(frame) is { Pose: not null } mirrored)
        {
            isMirrored = !isMirrored;
            return mirrored;
        }

        frame.Mirror();
        return sighting;
    }

    private void Accept(Sighting? sighting)
    {
        badFrames = sighting is null ? badFrames + 1 : 0;
        if (sighting is null)
        {
            return;
        }

        (shown, spare) = (spare, shown);
        CameraBackdrop.Show(shown);
        Brightness = Brightness is { } light && MathF.Abs(light - sighting.Brightness) < LightSteadiness
            ? light
            : sighting.Brightness;
        unseenFor = sighting.Pose is null ? unseenFor ?? 0 : null;

        IEnumerable<int> inUse = sighting.Pose is null ? [] : sighting.Markers.Select(marker => marker.Code).Order();
        Vector3[] points =
            [.. inUse.SelectMany(code => Enumerable.Range(0, 4).Select(MarkerBoard.Sheet.Markers[code].Corner)).Select(OnTable)];
        Points = points.SequenceEqual(Points) ? Points : points;
        if (sighting.Pose is not null)
        {
            pose = sighting.Pose;
            Plane ??= AroundSheet();
            Follow(sighting.Cards);
        }
    }

    private void Follow(IReadOnlyList<Marker> seen)
    {
        var before = new Dictionary<int, Vector3>(cards);
        cards.Clear();
        foreach (Marker card in seen)
        {
            Vector3 place = OnTable(card.Centre);
            bool liesStill = before.TryGetValue(card.Code, out Vector3 last) && Vector3.Distance(last, place) < CardSteadiness;
            cards[card.Code] = liesStill ? last : place;
        }
    }
}
