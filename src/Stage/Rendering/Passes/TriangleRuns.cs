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
        Vector3[] points = mesh.Positions;
        Span<int> room = stackalloc int[3 * Length];
        boxes = new Bounds[(mesh.TriangleCount + Length - 1) / Length];
        for (int run = 0; run < boxes.Length; run++)
        {
            Vector3 min = new(float.MaxValue), max = new(float.MinValue);
            foreach (int corner in mesh.Corners.CopyTo(room, 3 * Length * run))
            {
                min = Vector3.MinNative(min, points[corner]);
                max = Vector3.MaxNative(max, points[corner]);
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
