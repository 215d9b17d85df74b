namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Lays pointed locks of hair on a net, along its fibres. They differ by chance, but by the same chance in every build.
/// </summary>
internal static class HairLocks
{
    /// <summary>Narrower locks are single hairs: round, and with few rings.</summary>
    private const float NarrowestLock = 0.6f;

    /// <summary>Steps of this size spread evenly over 0 to 1, however many there are, and so leave no bald patch.</summary>
    private const float GoldenStep = 0.618034f;

    public static IEnumerable<ShapeMesh> Grow(Vector4[][] net, Stroke stroke)
    {
        var chance = new Random((int)stroke.Amount);
        for (int i = 0; i < (int)stroke.Amount; i++)
        {
            float length = stroke.Vector.X * (0.7f + 0.6f * chance.NextSingle());
            float middle = float.Lerp(0.1f * length, 1 - 0.1f * length, i * GoldenStep % 1);
            var root = new Vector2(MathF.Max(middle - length / 2, 0.03f * chance.NextSingle()), (i + 0.5f) / stroke.Amount);
            var tip = new Vector2(MathF.Min(middle + length / 2, 1), root.Y + stroke.Vector.Z * (2 * chance.NextSingle() - 1));
            yield return Lock(net, root, tip, stroke.Edge * (0.6f + 0.7f * chance.NextSingle()), stroke.Vector.Y,
                chance.NextSingle());
        }
    }

    /// <param name="height">From 0 to 1; locks that lie deeper are darker.</param>
    private static ShapeMesh Lock(Vector4[][] net, Vector2 root, Vector2 tip, float halfWidth, float rise, float height)
    {
        bool isHair = halfWidth < NarrowestLock;
        (int rings, int sides) = isHair ? (4, 3) : (9, 4);
        var course = new TubePoint[rings];
        for (int ring = 0; ring < rings; ring++)
        {
            float share = (float)ring / (rings - 1);
            float belly = MathF.Sin(MathF.PI * float.Lerp(isHair ? 0.25f : 0.04f, 0.97f, share));
            Vector2 place = Vector2.Lerp(root, tip, share);
            (Vector3 surface, Vector3 normal) = SurfaceAt(net, place);
            var radii = new Vector2(isHair ? halfWidth : 0.17f * halfWidth, halfWidth) * belly;
            course[ring] = new TubePoint(surface + normal * (rise * height * belly), radii, normal);
        }

        ShapeMesh mesh = TubeMesher.Sweep(course, sides);
        for (int i = 0; i < mesh.Vertices.Length; i++)
        {
            mesh.Vertices[i].Across = new Vector2(300 * root.Y + halfWidth * MathF.Sin(MathF.Tau * i / sides), 40 * height);
            mesh.Vertices[i].Paint = new Vector4(0, 0, 0, 0.4f * (1 - height));
        }

        return mesh;
    }

    /// <param name="place">Along the fibres and across them, each from 0 to 1.</param>
    private static (Vector3 Point, Vector3 Normal) SurfaceAt(Vector4[][] net, Vector2 place)
    {
        Vector2 at = Vector2.Clamp(place, Vector2.Zero, new Vector2(0.9999f)) * new Vector2(net.Length - 1, net[0].Length - 1);
        (int row, int column) = ((int)at.X, (int)at.Y);
        Vector4 point = Vector4.Lerp(Vector4.Lerp(net[row][column], net[row][column + 1], at.Y - column),
            Vector4.Lerp(net[row + 1][column], net[row + 1][column + 1], at.Y - column), at.X - row);
        Vector3 normal = SheetMesher.NormalAt(net, row, column);
        return (point.AsVector3() + normal * (point.W / 2), normal);
    }
}
