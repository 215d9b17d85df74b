using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Anatomy;

/// <summary>One structure, or several taken together, with points spread evenly over the surface.</summary>
internal sealed partial class MeasuredThing
{
    /// <summary>Square millimetres for which a point stands, and the limits of their number.</summary>
    private const float Spacing = 1;
    private const int FewestPoints = 4000, MostPoints = 60000;

    private readonly Lazy<SurfaceIndex> surface;

    public MeasuredThing(SceneRow[] rows, BodyPiece[] pieces)
    {
        (Rows, Mesh) = (rows, ShapeMesh.Join(pieces.Select(piece => piece.Mesh)));
        surface = new(() => new SurfaceIndex(Mesh));
        float[] upTo = new float[Mesh.TriangleCount];
        for (int i = 0; i < upTo.Length; i++)
        {
            (Vector3 a, Vector3 b, Vector3 c) = Mesh.Corners(i);
            Area += Vector3.Cross(b - a, c - a).Length() / 2;
            upTo[i] = Area;
        }

        Points = Spread(upTo);
    }

    public SceneRow[] Rows { get; }

    public string Name => string.Join(" + ", Rows.Select(row => row.DisplayName).Distinct());

    public ShapeMesh Mesh { get; }

    /// <summary>In an order that makes the first few stand for all.</summary>
    public Vector3[] Points { get; }

    public float Area { get; }

    /// <summary>Twice the volume over the surface: half of what a plate is thick.</summary>
    public float Thickness => (float)(2 * Math.Abs(Mesh.Volume()) / Area);

    public float Length
    {
        get
        {
            Vector3[] some = Points[..Math.Min(Points.Length, 800)];
            return some.Max(a => some.Max(b => Vector3.Distance(a, b)));
        }
    }

    /// <summary>The lowest and the highest point. A vertebra is as high as its body, which is its front third.</summary>
    public (float Low, float High) Heights
    {
        get
        {
            (float back, float front) = (Points.Min(point => point.Z), Points.Max(point => point.Z));
            float from = VertebraPattern().IsMatch(Rows[0].DisplayName) ? front - (front - back) / 3 : back;
            float[] heights = [.. Points.Where(point => point.Z >= from).Select(point => point.Y)];
            return (heights.Min(), heights.Max());
        }
    }

    public float HeightOf(string part) => part switch
    {
        "top" => Heights.High,
        "bottom" => Heights.Low,
        _ => (Heights.Low + Heights.High) / 2,
    };

    /// <summary>The way from a point to the nearest place on the surface.</summary>
    public Vector3 WayFrom(Vector3 point)
    {
        (float distance, Vector3 outwards) = surface.Value.Measure(point);
        return -distance * outwards;
    }

    [GeneratedRegex(@"^[CTL]\d\d ")]
    private static partial Regex VertebraPattern();

    private Vector3[] Spread(float[] areaUpTo)
    {
        var luck = new Random(1);
        var points = new Vector3[(int)Math.Clamp(Area / Spacing, FewestPoints, MostPoints)];
        int triangle = 0;
        for (int i = 0; i < points.Length; i++)
        {
            while (triangle < areaUpTo.Length - 1 && areaUpTo[triangle] < (i + 0.5f) * Area / points.Length)
            {
                triangle++;
            }

            (Vector3 a, Vector3 b, Vector3 c) = Mesh.Corners(triangle);
            (float u, float v) = (luck.NextSingle(), luck.NextSingle());
            points[i] = u + v > 1 ? a + (1 - u) * (b - a) + (1 - v) * (c - a) : a + u * (b - a) + v * (c - a);
        }

        luck.Shuffle(points);
        return points;
    }
}
