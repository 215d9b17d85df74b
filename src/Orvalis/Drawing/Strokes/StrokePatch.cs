namespace Orvalis.Drawing;

/// <summary>Some neighbouring polygons of a stroke's mesh. They tell beforehand how much work it is to paint them.</summary>
internal sealed class StrokePatch
{
    private const int MostPolygons = 16;

    private Vector2 min = new(float.MaxValue), max = new(float.MinValue);
    private float area;
    private int polygons;

    public bool IsFull => polygons == MostPolygons;

    public void Add(ReadOnlySpan<Vector2> outline)
    {
        float doubled = 0;
        for (int i = 0; i < outline.Length; i++)
        {
            (Vector2 from, Vector2 to) = (outline[i], outline[(i + 1) % outline.Length]);
            doubled += from.X * to.Y - from.Y * to.X;
            (min, max) = (Vector2.Min(min, from), Vector2.Max(max, from));
        }

        area += Math.Abs(doubled) / 2;
        polygons++;
    }

    /// <summary>At most so many times the whole screen. What lies on top of one another counts each time.</summary>
    public float ScreensCovered(SceneObject line, Camera camera)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        int behind = 0;
        foreach (Vector2 corner in (ReadOnlySpan<Vector2>)[min, new(min.X, max.Y), max, new(max.X, min.Y)])
        {
            Vector3 seen = camera.WorldToScreenPoint(line.PointToWorld(new Vector3(corner, 0)));
            behind += seen.Z <= 0 ? 1 : 0;
            (low, high) = (Vector2.Min(low, seen.AsVector2()), Vector2.Max(high, seen.AsVector2()));
        }

        if (behind > 0)
        {
            return behind == 4 ? 0 : polygons;
        }

        Vector2 whole = high - low, box = max - min;
        Vector2 inSight = Vector2.Max(Vector2.Zero, Vector2.Min(high, Screen.Size) - Vector2.Max(low, Vector2.Zero));
        float painted = area * whole.X * whole.Y / Math.Max(box.X * box.Y, float.Epsilon);
        return Math.Min(painted, polygons * inSight.X * inSight.Y) / (Screen.Width * Screen.Height);
    }
}
