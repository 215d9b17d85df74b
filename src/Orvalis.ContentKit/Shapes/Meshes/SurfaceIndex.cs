namespace Orvalis.ContentKit.Shapes;

/// <summary>Finds the nearest point on a mesh quickly, through a tree of boxes around its triangles.</summary>
internal sealed class SurfaceIndex
{
    private const int LeafSize = 4;
    private const int WorthAThread = 10_000;
    private const float Shallow = 1;

    private readonly ShapeMesh mesh;
    private readonly int[] order;
    private readonly Bounds[] boxes, triangleBoxes;

    /// <param name="mesh">With normals, if the side of a point is going to matter.</param>
    public SurfaceIndex(ShapeMesh mesh)
    {
        this.mesh = mesh;
        order = [.. Enumerable.Range(0, mesh.TriangleCount)];
        boxes = new Bounds[4 * BitOperations.RoundUpToPowerOf2((uint)(order.Length / LeafSize + 1))];
        triangleBoxes = Array.ConvertAll(order, triangle =>
        {
            (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
            return new Bounds(a, a).With(b).With(c);
        });
        Split(1, 0, order.Length, new float[order.Length]);
    }

    /// <returns>The distance, below zero inside a closed mesh, and the direction in which it grows.</returns>
    public (float Distance, Vector3 Outwards) Measure(Vector3 point)
    {
        int guess = 0;
        (Vector3 away, Vector3 normal) = Nearest(point, ref guess);
        float distance = MathF.CopySign(away.Length(), Vector3.Dot(away, normal));
        return (distance, MathF.Abs(distance) > 0.01f ? away / distance : normal.Unit());
    }

    /// <summary>The distance from a closed mesh, below zero inside; the side is right even beyond a sharp edge.</summary>
    /// <param name="guess">A triangle that is likely to be near, which shortens the search; afterwards the nearest.</param>
    public float SignedDistance(Vector3 point, ref int guess)
    {
        (Vector3 away, Vector3 normal) = Nearest(point, ref guess);
        float distance = away.Length(), facing = Vector3.Dot(away, normal);

        // In a tight bend a tube folds over, and its back would pass for the inside from any distance.
        bool isPlain = MathF.Abs(facing) >= 0.9f * distance * normal.Length() && (facing > 0 || distance < Shallow);
        return (isPlain ? facing < 0 : Exits(1, 0, order.Length, point) > 0) ? -distance : distance;
    }

    /// <summary>The weights of the corners that give the point of a triangle nearest to p.</summary>
    private static Vector3 NearestWeights(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        Vector3 ab = b - a, ac = c - a, ap = p - a, normal = Vector3.Cross(ab, ac);
        float area = normal.LengthSquared();
        float v = Vector3.Dot(Vector3.Cross(ap, ac), normal) / area, w = Vector3.Dot(Vector3.Cross(ab, ap), normal) / area;
        if (v > 0 && w > 0 && v + w < 1)
        {
            return new Vector3(1 - v - w, v, w);
        }

        (float onAb, float toAb) = NearestOnEdge(ap, ab);
        (float onAc, float toAc) = NearestOnEdge(ap, ac);
        (float onBc, float toBc) = NearestOnEdge(p - b, c - b);
        if (toAb <= toAc && toAb <= toBc)
        {
            return new Vector3(1 - onAb, onAb, 0);
        }

        return toAc <= toBc ? new Vector3(1 - onAc, 0, onAc) : new Vector3(0, 1 - onBc, onBc);
    }

    private static (float Share, float DistanceSquared) NearestOnEdge(Vector3 offset, Vector3 edge)
    {
        float share = Math.Clamp(Vector3.Dot(offset, edge) / (edge.LengthSquared() + 1e-20f), 0, 1);
        return (share, (offset - edge * share).LengthSquared());
    }

    private (Vector3 Away, Vector3 Normal) Nearest(Vector3 point, ref int triangle)
    {
        var nearest = new Hit(float.MaxValue, 0, default);
        Try(triangle, point, ref nearest);
        Search(1, 0, order.Length, point, ref nearest);
        triangle = nearest.Triangle;

        (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
        Vector3 w = nearest.Weights;
        return (point - a - (b - a) * w.Y - (c - a) * w.Z, w is { X: > 0, Y: > 0, Z: > 0 }
            ? Vector3.Cross(b - a, c - a)
            : NormalAt(triangle, 0) * w.X + NormalAt(triangle, 1) * w.Y + NormalAt(triangle, 2) * w.Z);
    }

    /// <summary>How many more times a ray from the point along z leaves the mesh than it enters.</summary>
    private int Exits(int node, int start, int end, Vector3 point)
    {
        if (boxes[node].Max.Z < point.Z || boxes[node].DistanceSquared(point with { Z = boxes[node].Max.Z }) > 0)
        {
            return 0;
        }

        if (end - start > LeafSize)
        {
            return Exits(2 * node, start, (start + end) / 2, point) + Exits(2 * node + 1, (start + end) / 2, end, point);
        }

        int exits = 0;
        foreach (int triangle in order.AsSpan(start, end - start))
        {
            // Samples and vertices often share a grid line, and the ray must not run along an edge.
            (bool isCrossed, float z, bool leaves) = mesh.Crossing(triangle, point.AsVector2() + new Vector2(0.0013f, 0.0007f));
            exits += isCrossed && z > point.Z ? (leaves ? 1 : -1) : 0;
        }

        return exits;
    }

    private void Try(int triangle, Vector3 point, ref Hit nearest)
    {
        if (triangleBoxes[triangle].DistanceSquared(point) < nearest.DistanceSquared)
        {
            (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
            Vector3 weights = NearestWeights(point, a, b, c);
            float distance = (point - a - (b - a) * weights.Y - (c - a) * weights.Z).LengthSquared();
            nearest = distance < nearest.DistanceSquared ? new Hit(distance, triangle, weights) : nearest;
        }
    }

    private Vector3 NormalAt(int triangle, int corner) => mesh.Vertices[mesh.Indices[3 * triangle + corner]].Normal;

    private void Split(int node, int start, int end, float[] keys)
    {
        Bounds box = Bounds.Empty;
        for (int i = start; i < end; i++)
        {
            box = box.With(triangleBoxes[order[i]]);
        }

        boxes[node] = box;
        if (end - start <= LeafSize)
        {
            return;
        }

        int axis = box.Size.X > box.Size.Y ? 0 : 1;
        axis = box.Size.Z > box.Size[axis] ? 2 : axis;
        for (int i = start; i < end; i++)
        {
            keys[i] = triangleBoxes[order[i]].Center[axis];
        }

        Array.Sort(keys, order, start, end - start);
        int middle = (start + end) / 2;
        if (end - start > WorthAThread)
        {
            SplitSideBySide(node, start, middle, end, keys);
            return;
        }

        Split(2 * node, start, middle, keys);
        Split(2 * node + 1, middle, end, keys);
    }

    private void SplitSideBySide(int node, int start, int middle, int end, float[] keys)
    {
        Parallel.Invoke(
            () => Split(2 * node, start, middle, keys),
            () => Split(2 * node + 1, middle, end, keys));
    }

    private void Search(int node, int start, int end, Vector3 point, ref Hit nearest)
    {
        if (end - start <= LeafSize)
        {
            foreach (int triangle in order.AsSpan(start, end - start))
            {
                Try(triangle, point, ref nearest);
            }

            return;
        }

        int middle = (start + end) / 2;
        var first = (Gap: boxes[2 * node].DistanceSquared(point), Node: 2 * node, Start: start, End: middle);
        var second = (Gap: boxes[2 * node + 1].DistanceSquared(point), Node: 2 * node + 1, Start: middle, End: end);
        if (second.Gap < first.Gap)
        {
            (first, second) = (second, first);
        }

        if (first.Gap < nearest.DistanceSquared)
        {
            Search(first.Node, first.Start, first.End, point, ref nearest);
        }

        if (second.Gap < nearest.DistanceSquared)
        {
            Search(second.Node, second.Start, second.End, point, ref nearest);
        }
    }

    private readonly record struct Hit(float DistanceSquared, int Triangle, Vector3 Weights);
}
