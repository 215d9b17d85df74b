namespace Stage.Tracking;

/// <summary>What one frame showed.</summary>
/// <param name="Pose">None when too little of the sheet is seen.</param>
/// <param name="Markers">Those of the sheet that the pose rests on; without a pose, all that were read.</param>
/// <param name="Cards">The other markers that lie in the sheet's plane.</param>
/// <param name="Brightness">1 for an evenly exposed frame.</param>
public sealed record Sighting(SheetPose? Pose, IReadOnlyList<SeenMarker> Markers, IReadOnlyList<Marker> Cards, float Brightness);

/// <summary>Follows a printed sheet of markers through the frames of one camera. Any thread may use it, one at a time.</summary>
public sealed class SheetTracker
{
    private const int FewestMarkers = 3, MostFocalLengths = 61;
    private const float FirstFocalShare = 0.8f, MostFocalDoubt = 0.03f;

    /// <summary>Divided by the number of markers: the pixels of movement that are taken for noise.</summary>
    private const float Steadiness = 18;

    /// <summary>The sheet's corners, and the top of something tall that stands on it.</summary>
    private static readonly Vector3[] Witnesses =
    [
        .. MarkerBoard.UnitSquare.Select(corner => new Vector3((2 * corner - Vector2.One) * MarkerBoard.SheetReach, 0)),
        new(0, 0, -0.3f),
    ];

    private readonly GreyPicture picture = new();
    private readonly DarkShapes shapes = new();
    private readonly MarkerReader reader;
    private readonly Dictionary<int, Marker> printed;
    private readonly List<float> focalLengths = [];
    private SheetPose? held;

    public SheetTracker(MarkerBoard board)
    {
        reader = new MarkerReader(board, picture);
        printed = board.Markers.ToDictionary(marker => marker.Code);
    }

    private Vector2 Centre => new Vector2(picture.Width - 1, picture.Height - 1) / 2;

    private float FocalLength => focalLengths.Count > 0 ? focalLengths[focalLengths.Count / 2] : FirstFocalShare * picture.Width;

    public Sighting Track(CameraFrame frame)
    {
        if ((frame.Width, frame.Height) != (picture.Width, picture.Height))
        {
            focalLengths.Clear();
            held = null;
        }

        picture.Take(frame);
        float brightness = picture.Mean / 128;
        List<SeenMarker> seen = [.. shapes.Find(picture).Select(reader.Identify).OfType<SeenMarker>()];
        List<SeenMarker> sheet = [.. seen.Where(marker => printed.ContainsKey(marker.Code)).DistinctBy(marker => marker.Code)];
        if (FitDroppingStrays(sheet) is { } rough)
        {
            AddExpected(sheet, rough);
        }

        if (FitDroppingStrays(sheet) is not { } view || sheet.Count < FewestMarkers || PoseOf(sheet, view) is not { } pose)
        {
            return new Sighting(null, seen, [], brightness);
        }

        // A pose that trembled would shake what stands on the sheet, and have it drawn anew for every frame.
        bool HasMoved(SheetPose before, Vector3 point) =>
            Vector2.Distance(before.Project(point), pose.Project(point)) > Steadiness / sheet.Count;
        held = held is { } last && !Array.Exists(Witnesses, point => HasMoved(last, point)) ? last : pose;
        return new Sighting(held, sheet, [.. CardsAmong(seen, pose)], brightness);
    }

    private Vector2[] CornersOf(int code) => [.. Enumerable.Range(0, 4).Select(printed[code].Corner)];

    private (Vector2[] Points, Vector2[] Pixels) PairsOf(List<SeenMarker> sheet) =>
    (
        [.. sheet.SelectMany(marker => CornersOf(marker.Code))],
        [.. sheet.SelectMany(marker => marker.Corners).Select(corner => corner - Centre)]
    );

    private Homography? FitDroppingStrays(List<SeenMarker> sheet)
    {
        while (sheet.Count > 0)
        {
            (Vector2[] points, Vector2[] pixels) = PairsOf(sheet);
            if (Homography.Fit(points, pixels) is not { } view)
            {
                return null;
            }

            (float error, int worst) =
                points.Select((point, index) => (Vector2.Distance(view.Map(point), pixels[index]), index)).Max();
            if (error <= picture.Height / 240f)
            {
                return view;
            }

            sheet.RemoveAt(worst / 4);
        }

        return null;
    }

    private void AddExpected(List<SeenMarker> sheet, Homography view)
    {
        foreach (int code in printed.Keys.Except(sheet.ConvertAll(marker => marker.Code)))
        {
            if (reader.Confirm(code, Array.ConvertAll(CornersOf(code), corner => view.Map(corner) + Centre)) is { } marker)
            {
                sheet.Add(marker);
            }
        }
    }

    // No webcam tells its focal length. A slanted sheet does, and the median of the first trustworthy frames is kept.
    private SheetPose? PoseOf(List<SeenMarker> sheet, Homography view)
    {
        (Vector2[] points, Vector2[] pixels) = PairsOf(sheet);
        if (focalLengths.Count < MostFocalLengths
            && SheetPose.Guess(view, FocalLength).Refine(points, pixels, freesFocalLength: true) is (var free, < MostFocalDoubt))
        {
            focalLengths.Add(free.FocalLength);
            focalLengths.Sort();
        }

        return SheetPose.Guess(view, FocalLength).Refine(points, pixels, freesFocalLength: false)?.Pose;
    }

    // A card that is held above the table seems too large there, and has no place on it.
    private IEnumerable<Marker> CardsAmong(List<SeenMarker> seen, SheetPose pose) =>
        from card in seen.DistinctBy(marker => marker.Code)
        where !printed.ContainsKey(card.Code)
        let corners = Array.ConvertAll(card.Corners, corner => pose.OnSheet(corner - Centre))
        let side = (Vector2.Distance(corners[0], corners[2]) + Vector2.Distance(corners[1], corners[3])) / MathF.Sqrt(8)
        where side / MarkerBoard.CardSide is > 0.7f and < 1.4f
        select new Marker(card.Code, corners.Aggregate(Vector2.Add) / 4, side);
}
