namespace Orvalis.ContentKit.Measuring;

/// <summary>Says how far two surfaces lie apart.</summary>
internal static class SurfaceDistance
{
    private const int Samples = 12_000;

    /// <summary>Points spread evenly over the area of a surface.</summary>
    public static IEnumerable<Vector3> Spread(ShapeMesh mesh, int count)
    {
        double[] areas = [.. Enumerable.Range(0, mesh.TriangleCount).Select(mesh.Corners)
            .Select(corners => (double)Vector3.Cross(corners.B - corners.A, corners.C - corners.A).Length())];
        double share = areas.Sum() / count, due = 0.5;
        var chance = new Random(count);
        for (int triangle = 0; triangle < areas.Length; triangle++)
        {
            (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
            for (due += areas[triangle] / share; due >= 1; due--)
            {
                yield return Vector3.Lerp(a, Vector3.Lerp(b, c, chance.NextSingle()), MathF.Sqrt(chance.NextSingle()));
            }
        }
    }

    /// <summary>The mean distance from the points of one surface to the other.</summary>
    public static float OneWay(ShapeMesh from, ShapeMesh to)
    {
        var index = new SurfaceIndex(to);
        return Spread(from, Samples).Average(point => MathF.Abs(index.Measure(point).Distance));
    }
}
