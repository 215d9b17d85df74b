namespace Orvalis.ContentKit.Shapes;

/// <summary>
/// Thins out a closed mesh by merging the ends of edges, those first that change the surface least. It stays closed.
/// </summary>
internal sealed class Simplifier
{
    private const int Gone = -1;
    private const int RisingPasses = 7;
    private const int MostPasses = 24;

    /// <summary>Where the surface is flat and every merge is free, this makes short edges go first.</summary>
    private const float CostOfLength = 1e-4f;

    private readonly int[] indices;
    private readonly Vector3[] positions;
    private readonly Quadric[] quadrics;
    private readonly float[] importance;

    /// <summary>Below this no edge of a vertex can be merged, as long as nothing around it changes.</summary>
    private readonly float[] leastCost;
    private readonly bool[] isMerged;
    private readonly int[] seenBy;
    private readonly TriangleFans fans;
    private int indexCount;
    private int visit;

    /// <summary>The cosine of the most that a triangle may turn, and its least height as a share of its longest side.</summary>
    private float leastAgreement = 0.5f, leastHeight = 0.1f;

    /// <param name="importanceAt">How many times finer than elsewhere the mesh is to stay at a place.</param>
    public Simplifier(ShapeMesh mesh, Func<Vector3, float>? importanceAt = null)
    {
        indices = [.. mesh.Indices];
        indexCount = indices.Length;
        positions = Array.ConvertAll(mesh.Vertices, vertex => vertex.Position);
        importance = Array.ConvertAll(positions, position => importanceAt?.Invoke(position) ?? 1);
        quadrics = new Quadric[positions.Length];
        for (int triangle = 0; triangle < TriangleCount; triangle++)
        {
            (Vector3 a, Vector3 b, Vector3 c) = mesh.Corners(triangle);
            Quadric plane = Quadric.OfPlane(Vector3.Cross(b - a, c - a).Unit(), 1f / 3);
            foreach (int vertex in indices.AsSpan(3 * triangle, 3))
            {
                quadrics[vertex] += plane;
            }
        }

        (leastCost, isMerged, seenBy) = (new float[positions.Length], new bool[positions.Length], new int[positions.Length]);
        fans = new TriangleFans(positions.Length, indices);
    }

    public int TriangleCount => indexCount / 3;

    /// <summary>Merges all that stays within the tolerance.</summary>
    public ShapeMesh Within(float tolerance, float longestEdge)
    {
        for (int pass = 1; pass <= MostPasses; pass++)
        {
            float rise = MathF.Min(1, (float)pass / RisingPasses);
            int before = TriangleCount;
            MergeBelow(tolerance * tolerance * rise * rise * rise, longestEdge, 0);
            if (pass >= RisingPasses && before - TriangleCount <= before / 200)
            {
                break;
            }
        }

        return ToMesh();
    }

    /// <summary>Goes on, with ever more tolerance, until so many triangles are left or nothing more can go.</summary>
    public ShapeMesh DownTo(int triangles, float firstTolerance)
    {
        MergeDownTo(triangles, firstTolerance);

        // Thin, folded walls jam far above the goal unless their triangles may become slender.
        (leastAgreement, leastHeight) = (0.2f, 0.015f);
        MergeDownTo(triangles * 3 / 2, firstTolerance);
        return ToMesh();
    }

    private void MergeDownTo(int triangles, float firstTolerance)
    {
        Array.Clear(leastCost);
        for (float tolerance = firstTolerance; TriangleCount > triangles && tolerance < 200; tolerance *= 1.22f)
        {
            MergeBelow(tolerance * tolerance, float.MaxValue, triangles);
        }
    }

    private ShapeMesh ToMesh() =>
        ShapeMesh.Compact(Array.ConvertAll(positions, position => new Vertex { Position = position }),
            indices.AsSpan(0, indexCount));

    private void MergeBelow(float limit, float longestEdge, int floor)
    {
        Array.Clear(isMerged);
        int left = TriangleCount;
        for (int vertex = 0; vertex < positions.Length && left > floor; vertex++)
        {
            if (!isMerged[vertex] && leastCost[vertex] <= limit && MergeCheapestEdge(vertex, limit, longestEdge))
            {
                left -= 2;
            }
        }

        int kept = 0;
        for (int first = 0; first < indexCount; first += 3)
        {
            if (indices[first] != Gone)
            {
                (indices[kept], indices[kept + 1], indices[kept + 2]) = (indices[first], indices[first + 1], indices[first + 2]);
                kept += 3;
            }
        }

        indexCount = kept;
        fans.Rebuild(indices.AsSpan(0, indexCount));
    }

    private bool MergeCheapestEdge(int a, float limit, float longestEdge)
    {
        (float Cost, int Other, Vector3 Place) best = (limit, Gone, default);
        float least = float.MaxValue;
        foreach (int triangle in fans[a])
        {
            if (indices[3 * triangle] == Gone)
            {
                continue;
            }

            int b = Following(triangle, a).Next;
            if (isMerged[b])
            {
                // Its fan is out of date until the next pass.
                least = 0;
                continue;
            }

            float cost = CostOfMerging(a, b, longestEdge, out Vector3 place);
            least = MathF.Min(least, cost);
            if (cost <= best.Cost && MayMove(a, b, place) && MayMove(b, a, place) && StaysClosed(a, b))
            {
                best = (cost, b, place);
            }
        }

        leastCost[a] = least;
        if (best.Other != Gone)
        {
            Merge(a, best.Other, best.Place);
        }

        return best.Other != Gone;
    }

    private float CostOfMerging(int a, int b, float longestEdge, out Vector3 place)
    {
        Vector3 half = (positions[b] - positions[a]) / 2;
        float weight = MathF.Max(importance[a], importance[b]), length = 2 * half.Length();
        Quadric both = quadrics[a].MovedBy(half) + quadrics[b].MovedBy(-half);
        Vector3 step = both.BestStep();
        step = step.LengthSquared() < length * length ? step : Vector3.Zero;
        place = positions[a] + half + step;
        return length * weight > longestEdge
            ? float.MaxValue
            : (both.MovedBy(step).Constant + CostOfLength * length * length) * weight * weight;
    }

    private (int Next, int Last) Following(int triangle, int vertex)
    {
        int a = indices[3 * triangle], b = indices[3 * triangle + 1], c = indices[3 * triangle + 2];
        if (a == vertex)
        {
            return (b, c);
        }

        return b == vertex ? (c, a) : (a, b);
    }

    /// <summary>No triangle that stays may turn too far or become a sliver.</summary>
    private bool MayMove(int vertex, int partner, Vector3 place)
    {
        foreach (int triangle in fans[vertex])
        {
            (int next, int last) = Following(triangle, vertex);
            if (indices[3 * triangle] == Gone || next == partner || last == partner)
            {
                continue;
            }

            Vector3 p = positions[next], side = positions[last] - p;
            Vector3 before = Vector3.Cross(side, positions[vertex] - p), after = Vector3.Cross(side, place - p);
            float area = after.Length();
            float longest = MathF.Max(side.LengthSquared(),
                MathF.Max((place - p).LengthSquared(), (place - p - side).LengthSquared()));
            if (Vector3.Dot(before, after) < leastAgreement * area * before.Length() || area < leastHeight * longest)
            {
                return false;
            }
        }

        return true;
    }

    /// <summary>The ends must share exactly two neighbours, and be more than a tetrahedron together.</summary>
    private bool StaysClosed(int a, int b)
    {
        visit++;
        int shared = 0, neighbours = 0;
        foreach (int triangle in fans[a])
        {
            if (indices[3 * triangle] != Gone)
            {
                seenBy[Following(triangle, a).Next] = visit;
                neighbours++;
            }
        }

        foreach (int triangle in fans[b])
        {
            if (indices[3 * triangle] != Gone)
            {
                shared += seenBy[Following(triangle, b).Next] == visit ? 1 : 0;
                neighbours++;
            }
        }

        return shared == 2 && neighbours > 6;
    }

    private void Merge(int a, int b, Vector3 place)
    {
        quadrics[a] = quadrics[a].MovedBy(place - positions[a]) + quadrics[b].MovedBy(place - positions[b]);
        positions[a] = place;
        importance[a] = MathF.Max(importance[a], importance[b]);
        isMerged[a] = isMerged[b] = true;
        leastCost[a] = 0;
        foreach (int triangle in fans[b])
        {
            Span<int> corners = indices.AsSpan(3 * triangle, 3);
            if (corners[0] == Gone || corners[0] == a || corners[1] == a || corners[2] == a)
            {
                corners[0] = Gone;
                continue;
            }

            corners[corners.IndexOf(b)] = a;
        }
    }
}
