/*
 * Casts rays from the scene's eye into a flat table, in the sheet's axes: metres, with z going
 * down into the wood, so an eye above the table has a negative z. Paint splits the frame into
 * bands; each band finds the colour at every pixel corner and averages more rays only where the
 * corners disagree. ColourAt decides between room, sheet, cards and wood, and PrintAt looks up the
 * marker cells. Light is applied last, to the finished colour.
 */
using System.Runtime.CompilerServices;

namespace Stage.Tracking;

/// <summary>Paints a wooden table with the sheet and the cards on it, in a plain room, by casting a ray for each pixel.</summary>
internal sealed class RoomPainter(RoomScene scene)
{
    public const int Width = 1280, Height = 720;
    public const float FocalLength = 940;

    /// <summary>
    /// Stride must divide Height, here into 90 bands, or the bottom rows would stay unpainted.
    /// </summary>
    private const int Samples = 13, Stride = 8;
    private const float CardMargin = 0.009f, FloorDepth = 0.74f;

    private static readonly Vector2 TableReach = new(0.8f, 0.45f), PaperReach = new(0.1485f, 0.105f), RoomReach = new(2.4f, 1.5f);
    private static readonly Vector3 Paper = new(240, 238, 232), Ink = new(34, 34, 38);
    private static readonly Vector3 LightWood = new(196, 158, 114), DarkWood = new(170, 128, 86);
    private static readonly Vector3 Floor = new(128, 134, 138), Wall = new(205, 212, 214);

    private readonly MarkerBoard board = MarkerBoard.Sheet;
    private readonly Marker[] sheet = [.. MarkerBoard.Sheet.Markers];
    private readonly Marker[] cards = [.. scene.Cards.Select(PlaceCard)];
    private readonly Vector3 eye = scene.Eye;
    private readonly Vector3 right = scene.Gaze.Turn(Vector3.UnitX), down = scene.Gaze.Turn(Vector3.UnitY);
    /// <summary>
    /// Scaled by the focal length in pixels, so that one pixel to the side is one whole step of
    /// right or down.
    /// </summary>
    private readonly Vector3 ahead = FocalLength * scene.Gaze.Turn(Vector3.UnitZ);

    /// <summary>In columns of three, to the left and to the right by turns.</summary>
    public static Marker PlaceCard(int code, int index) => new(
        code, new Vector2((index / 3 % 2 * 2 - 1) * (0.2f + index / 6 * 0.09f), (index % 3 - 1.4f) * 0.09f),
        MarkerBoard.CardSide);

    public void Paint(CameraFrame frame)
    {
        frame.Resize(Width, Height);
        Crew.ForEach(Height / Stride, band => PaintBand(frame, band * Stride));
    }

    private static bool IsWithin(Vector2 point, Vector2 reach) => MathF.Abs(point.X) < reach.X && MathF.Abs(point.Y) < reach.Y;

    /// <summary>
    /// A triangle wave of period 1: 1 at whole phases, 0 halfway between.
    /// </summary>
    private static float Wave(float phase) => MathF.Abs(2 * (phase - MathF.Floor(phase)) - 1);

    private static Vector3 WoodAt(Vector2 point)
    {
        float plank = MathF.Floor(point.Y / 0.15f), bend = Wave(1.3f * point.X + 0.37f * plank);
        float grain = 0.4f * Wave(55 * point.Y + 1.5f * bend * bend * (3 - 2 * bend)) + 0.25f * Wave(17 * point.Y - bend);
        return Vector3.Lerp(LightWood, DarkWood, grain + 0.35f * Wave(0.41f * plank));
    }

    // Only a pixel whose corners differ lies on an edge and is worth more rays.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintBand(CameraFrame frame, int top)
    {
        Vector3[] upper = new Vector3[Width + 1], lower = new Vector3[Width + 1];
        // Starts one row early, only to fill the corners along the band's top edge; no band needs
        // another's results.
        for (int y = top - 1; y < top + Stride; y++)
        {
            (upper, lower) = (lower, upper);
            for (int x = 0; x <= Width; x++)
            {
                lower[x] = ColourAt(x, y + 1);
            }

            Span<uint> row = y >= top ? frame.Row(y) : [];
            for (int x = 0; x < row.Length; x++)
            {
                // Compares blue alone, before the light is applied, so a dim scene finds the same
                // edges.
                bool isEdge = MathF.Abs(upper[x].Z - lower[x + 1].Z) + MathF.Abs(upper[x + 1].Z - lower[x].Z)
                    + MathF.Abs(upper[x].Z - lower[x].Z) > 24;
                Vector3 colour = Vector3.Min(scene.Light * (isEdge ? MeanAt(x, y) : upper[x]), new Vector3(255));
                // Red goes in the lowest byte. Without the cap at 255 above, a bright channel
                // would spill into the next one.
                row[x] = (uint)colour.X | (uint)colour.Y << 8 | (uint)colour.Z << 16 | 0xFF000000;
            }
        }
    }

    private Vector3 MeanAt(int x, int y)
    {
        Vector3 sum = default;
        for (int sample = 0; sample < Samples; sample++)
        {
            // As 5 and 13 share no factor, each of the 13 columns and rows gets one ray: samples
            // 0, 1, 2, 3 take rows 0, 5, 10, 2.
            sum += ColourAt(x + (sample + 0.5f) / Samples, y + (5 * sample % Samples + 0.5f) / Samples);
        }

        return sum / Samples;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3 ColourAt(float x, float y)
    {
        Vector3 sight = ahead + (x - Width / 2f) * right + (y - Height / 2f) * down;
        // The floor on Z keeps level and rising rays from dividing by zero or meeting the table
        // behind the eye; they land far outside it instead.
        Vector2 foot = eye.AsVector2(), way = sight.AsVector2() / MathF.Max(sight.Z, 1e-3f), point = foot - eye.Z * way;
        if (!IsWithin(point, TableReach))
        {
            // How far along the ray the side and end walls lie; the nearer one counts, unless the
            // ray is below the floor by then.
            Vector2 toWalls = (RoomReach - foot * Vector2.CopySign(Vector2.One, way)) / Vector2.Abs(sight.AsVector2());
            float depth = eye.Z + sight.Z * MathF.Min(toWalls.X, toWalls.Y);
            return depth > FloorDepth ? Floor : Wall * ((toWalls.X < toWalls.Y ? 0.9f : 1) - 0.12f * MathF.Max(depth, -0.5f));
        }

        if (scene.HasSheet && IsWithin(point, PaperReach))
        {
            return PrintAt(point, sheet, 0) ?? Paper;
        }

        return PrintAt(point, cards, CardMargin) ?? WoodAt(point);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Vector3? PrintAt(Vector2 point, Marker[] markers, float margin)
    {
        foreach (Marker marker in markers)
        {
            Vector2 offset = point - marker.Centre;
            if (IsWithin(offset, new Vector2(marker.Side / 2 + margin)))
            {
                Vector2 cell = (offset / marker.Side + new Vector2(0.5f)) * board.Cells;
                // The bounds are tested first because in the margin the cell lies outside the
                // marker's grid.
                return IsWithin(offset, new Vector2(marker.Side / 2)) && !board.IsWhite(marker.Code, (int)cell.X, (int)cell.Y)
                    ? Ink
                    : Paper;
            }
        }

        return null;
    }
}
