/*
 * Sorts triangle numbers by corner vertex, by counting, into one array of which each fan is a
 * slice, valid for the indices last given to Rebuild.
 */
namespace Orvalis.ContentKit.Shapes;

/// <summary>For every vertex, the triangles that meet in it.</summary>
internal sealed class TriangleFans
{
    private readonly int[] starts;
    private readonly int[] triangles;

    public TriangleFans(int vertexCount, ReadOnlySpan<int> indices)
    {
        starts = new int[vertexCount + 2];
        triangles = new int[indices.Length];
        Rebuild(indices);
    }

    public ReadOnlySpan<int> this[int vertex] => triangles.AsSpan(starts[vertex], starts[vertex + 1] - starts[vertex]);

    /// <param name="indices">No more than at the start.</param>
    public void Rebuild(ReadOnlySpan<int> indices)
    {
        Array.Clear(starts);
        foreach (int vertex in indices)
        {
            // Counted two places ahead, so the sums below leave the start of fan v in starts[v +
            // 1].
            starts[vertex + 2]++;
        }

        for (int i = 2; i < starts.Length; i++)
        {
            starts[i] += starts[i - 1];
        }

        for (int i = 0; i < indices.Length; i++)
        {
            // Filling moves starts[v + 1] on to the end of fan v, where the next begins: for
            // vertex 0 with two triangles, from 0 to 2.
            triangles[starts[indices[i] + 1]++] = i / 3;
        }
    }
}
