namespace Orvalis.ContentKit.Maps;

/// <summary>A connected piece of a surface that is laid flat by looking at it along one axis.</summary>
/// <param name="Place">Where a point of it lies, in texels from the corner of its outline.</param>
internal sealed record Chart(int[] Triangles, Func<Vector3, Vector2> Place, Outline Outline);

/// <summary>Cuts a mesh into charts, none of which covers itself.</summary>
internal sealed class Charter
{
    /// <summary>The least cosine between a triangle's normal and its axis, which limits how much texels are stretched.</summary>
    private const float LeastFacing = 0.35f;

    /// <summary>Two points that share a texel but lie this many texels apart are different sheets of the surface.</summary>
    private const float Fold = 12;

    private const int SmoothingPasses = 12, Votes = 4;

    private static readonly Vector3[] Axes =
        [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ];

    private readonly ShapeMesh mesh;
    private readonly float texel;
    private readonly int[][] neighbours;
    private readonly Vector3[] normals;

    private Charter(ShapeMesh mesh, float texel)
    {
        (this.mesh, this.texel) = (mesh, texel);
        int[] all = [.. Enumerable.Range(0, mesh.TriangleCount)];
        Dictionary<(int, int), int> byEdge = [];
        for (int corner = 0; corner < mesh.Indices.Length; corner++)
        {
            byEdge[EdgeAt(corner)] = corner / 3;
        }

        neighbours = Array.ConvertAll(all, triangle => Enumerable.Range(3 * triangle, 3).Select(EdgeAt)
            .Select(edge => byEdge.GetValueOrDefault((edge.To, edge.From), triangle)).ToArray());
        normals = [.. all.Select(mesh.Corners).Select(t => Vector3.Cross(t.B - t.A, t.C - t.A).Unit())];
    }

    /// <param name="texel">Its side, in millimetres.</param>
    public static List<Chart> Cut(ShapeMesh mesh, float texel)
    {
        var charter = new Charter(mesh, texel);
        int[] axes = charter.ChooseAxes();
        return [.. Enumerable.Range(0, axes.Length).GroupBy(triangle => axes[triangle])
            .SelectMany(alike => charter.ChartsOf(alike, alike.Key % 3))];
    }

    private (int From, int To) EdgeAt(int corner) =>
        (mesh.Indices[corner], mesh.Indices[corner % 3 == 2 ? corner - 2 : corner + 1]);

    // Smoothing and voting keep the charts few and their borders short; every seam costs vertices.
    private int[] ChooseAxes()
    {
        Vector3[] smooth = normals;
        for (int pass = 0; pass < SmoothingPasses; pass++)
        {
            Vector3[] last = smooth;
            smooth = [.. neighbours.Select((near, own) => (last[own] + last[near[0]] + last[near[1]] + last[near[2]]).Unit())];
        }

        bool Suits(int triangle, int axis) => Vector3.Dot(normals[triangle], Axes[axis]) > LeastFacing;

        int[] axes = [.. smooth.Select((normal, triangle) => Enumerable.Range(0, Axes.Length)
            .MaxBy(axis => Suits(triangle, axis) ? Vector3.Dot(normal, Axes[axis]) : -2))];
        for (int i = 0; i < Votes * axes.Length; i++)
        {
            int[] near = neighbours[i % axes.Length];
            int common = axes[near[0]] == axes[near[1]] || axes[near[0]] == axes[near[2]] ? axes[near[0]]
                : axes[near[1]] == axes[near[2]] ? axes[near[1]]
                : axes[i % axes.Length];
            axes[i % axes.Length] = Suits(i % axes.Length, common) ? common : axes[i % axes.Length];
        }

        return axes;
    }

    private IEnumerable<Chart> ChartsOf(IEnumerable<int> triangles, int axis) => Connected(triangles).SelectMany(piece =>
    {
        if (Flatten(piece, axis) is { } chart)
        {
            return [chart];
        }

        int[] byDepth = [.. piece.OrderBy(triangle => mesh.Corners(triangle).A[axis])];
        return ChartsOf(byDepth[..(piece.Length / 2)], axis).Concat(ChartsOf(byDepth[(piece.Length / 2)..], axis));
    });

    private IEnumerable<int[]> Connected(IEnumerable<int> triangles)
    {
        HashSet<int> left = [.. triangles];
        foreach (int seed in triangles.Where(left.Remove))
        {
            List<int> piece = [seed];
            for (int i = 0; i < piece.Count; i++)
            {
                piece.AddRange(neighbours[piece[i]].Where(left.Remove));
            }

            yield return [.. piece];
        }
    }

    /// <returns>Nothing when the piece covers itself.</returns>
    private Chart? Flatten(int[] piece, int axis)
    {
        const float Margin = Raster.Border + 0.5f;
        Bounds box = piece.Select(mesh.Corners).Aggregate(Bounds.Empty, (all, t) => all.With(t.A).With(t.B).With(t.C));
        (int across, int down) = ((axis + 1) % 3, (axis + 2) % 3);

        // Lying pieces pack better than standing ones.
        (across, down) = box.Size[across] >= box.Size[down] ? (across, down) : (down, across);
        Vector2 Place(Vector3 point) =>
            new Vector2(point[across] - box.Min[across], point[down] - box.Min[down]) / texel + new Vector2(Margin);

        int width = (int)(Place(box.Max).X + Margin) + 1, height = (int)(Place(box.Max).Y + Margin) + 1;
        var outline = new Outline([.. Enumerable.Repeat(height, width)], new int[width]);
        var depths = new float[width * height];
        Array.Fill(depths, float.NaN);
        bool isFolded = false;
        foreach ((Vector3 a, Vector3 b, Vector3 c) in piece.Select(mesh.Corners))
        {
            Raster.Cover(Place(a), Place(b), Place(c), Raster.Border, (x, y, _, weights) =>
            {
                float depth = Raster.Blend(weights, a, b, c)[axis] / texel;
                isFolded |= MathF.Abs(depth - depths[y * width + x]) > Fold;
                depths[y * width + x] = depth;
                (outline.First[x], outline.End[x]) = (Math.Min(outline.First[x], y), Math.Max(outline.End[x], y + 1));
            });
        }

        return isFolded && piece.Length > 1 ? null : new Chart(piece, Place, outline);
    }
}
