namespace Orvalis.ContentKit.Maps;

/// <summary>Finds the texels that a flat triangle covers. A texel's centre lies half a texel from its numbers.</summary>
internal static class Raster
{
    /// <summary>As far from a triangle as the four texels around any of its points can lie.</summary>
    public const float Border = 1.5f;

    /// <param name="gap">How far the texel's centre lies outside the triangle.</param>
    /// <param name="weights">Of the three corners; outside the triangle some are below 0.</param>
    public delegate void Visit(int x, int y, float gap, Vector3 weights);

    public static void Cover(Vector2 a, Vector2 b, Vector2 c, float border, Visit visit)
    {
        float area = Cross(b - a, c - a);
        if (MathF.Abs(area) < 1e-6f)
        {
            return;
        }

        Vector2 low = Vector2.Min(a, Vector2.Min(b, c)) - new Vector2(border + 0.5f);
        Vector2 high = Vector2.Max(a, Vector2.Max(b, c)) + new Vector2(border - 0.5f);
        for (int y = (int)MathF.Ceiling(low.Y); y <= high.Y; y++)
        {
            for (int x = (int)MathF.Ceiling(low.X); x <= high.X; x++)
            {
                var centre = new Vector2(x + 0.5f, y + 0.5f);
                float v = Cross(centre - a, c - a) / area, w = Cross(b - a, centre - a) / area;
                float gap = v >= 0 && w >= 0 && v + w <= 1 ? 0
                    : border == 0 ? 1
                    : MathF.Sqrt(MathF.Min(ToEdge(centre, a, b), MathF.Min(ToEdge(centre, b, c), ToEdge(centre, c, a))));
                if (gap <= border)
                {
                    visit(x, y, gap, new Vector3(1 - v - w, v, w));
                }
            }
        }
    }

    public static Vector3 Blend(Vector3 weights, Vector3 a, Vector3 b, Vector3 c) =>
        a * weights.X + b * weights.Y + c * weights.Z;

    private static float Cross(Vector2 one, Vector2 other) => one.X * other.Y - one.Y * other.X;

    private static float ToEdge(Vector2 point, Vector2 from, Vector2 to)
    {
        Vector2 edge = to - from;
        float share = Math.Clamp(Vector2.Dot(point - from, edge) / edge.LengthSquared(), 0, 1);
        return (point - from - edge * share).LengthSquared();
    }
}
