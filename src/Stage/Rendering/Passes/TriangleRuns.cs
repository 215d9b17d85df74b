using System.Runtime.CompilerServices;

namespace Stage.Rendering;

/// <summary>
/// Boxes around short runs of a mesh's triangles, so that a pick or a patch draws only the few that concern it.
/// </summary>
internal sealed class TriangleRuns
{
    public const int Length = 64;

    private readonly Mesh mesh;
    private readonly Bounds[] boxes;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public TriangleRuns(Mesh mesh)
    {
        this.mesh = mesh;
        (Vector3[] points, int[] corners) = (mesh.Positions, mesh.Triangles);
        boxes = new Bounds[(mesh.TriangleCount + Length - 1) / Length];
        for (int run = 0; run < boxes.Length; run++)
        {
            Vector3 min = new(float.MaxValue), max = new(float.MinValue);
            for (int i = 3 * Length * run; i < Math.Min(3 * Length * (run + 1), corners.Length); i++)
            {
                min = Vector3.MinNative(min, points[corners[i]]);
                max = Vector3.MaxNative(max, points[corners[i]]);
            }

            boxes[run] = new Bounds(min, max);
        }
    }

    public ReadOnlySpan<Bounds> Boxes => boxes;

    /// <param name="frustum">In the mesh's own space.</param>
    public IEnumerable<(int First, int Count)> Within(Frustum frustum)
    {
        for (int run = 0; run < boxes.Length; run++)
        {
            int first = run;
            while (run < boxes.Length && frustum.MaySee(boxes[run]))
            {
                run++;
            }

            if (run > first)
            {
                yield return (first * Length, Math.Min(run * Length, mesh.TriangleCount) - first * Length);
            }
        }
    }
}
