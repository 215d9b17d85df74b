/*
 * Moves vertices in passes over two position arrays that swap roles after each pass. A pass reads
 * one array and writes the other, so the parallel chunks cannot disturb each other and their order
 * does not matter. Only positions go back into the mesh, at the end; the normals stay as they
 * were.
 */
namespace Orvalis.ContentKit.Shapes;

/// <summary>Calms a bumpy surface by moving vertices towards the mean of their neighbours.</summary>
internal static class MeshSmoother
{
    private const int Chunk = 8192;

    /// <param name="passesAt">How many passes a place gets; a fraction is a weaker pass.</param>
    public static void Smooth(ShapeMesh mesh, Func<Vector3, float> passesAt)
    {
        Vector3[] from = Array.ConvertAll(mesh.Vertices, vertex => vertex.Position), to = [.. from];
        float[] passes = [.. from.AsParallel().AsOrdered().Select(passesAt)];
        var fans = new TriangleFans(from.Length, mesh.Indices);
        float most = passes.Max();
        for (int pass = 0; pass < most; pass++)
        {
            Parallel.For(0, from.Length / Chunk + 1, chunk =>
            {
                for (int vertex = chunk * Chunk; vertex < Math.Min(from.Length, (chunk + 1) * Chunk); vertex++)
                {
                    // A place with 2.5 passes gets strengths 1, 1 and 0.5; after that its position
                    // is just carried over, because the swap would otherwise bring back an older
                    // one.
                    float strength = MathF.Min(passes[vertex] - pass, 1);
                    to[vertex] = strength > 0
                        ? Vector3.Lerp(from[vertex], MeanAround(vertex, from), 0.75f * strength)
                        : from[vertex];
                }
            });
            (from, to) = (to, from);
        }

        for (int vertex = 0; vertex < from.Length; vertex++)
        {
            mesh.Vertices[vertex].Position = from[vertex];
        }

        Vector3 MeanAround(int vertex, Vector3[] positions)
        {
            Vector3 sum = default, own = positions[vertex];
            int[] indices = mesh.Indices;
            foreach (int triangle in fans[vertex])
            {
                int first = 3 * triangle;
                sum += positions[indices[first]] - own;
                sum += positions[indices[first + 1]] - own;
                sum += positions[indices[first + 2]] - own;
            }

            // A triangle adds two neighbours, and the vertex itself adds zero, hence the 2.
            return own + sum / (2 * fans[vertex].Length);
        }
    }
}
