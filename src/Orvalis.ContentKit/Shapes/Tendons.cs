namespace Orvalis.ContentKit.Shapes;

/// <summary>Whitens the stretches of a muscle that are tendon.</summary>
internal static class Tendons
{
    private const float Softness = 0.06f;

    /// <summary>
    /// A vertex takes the mean over the near half of its edges. Judged by itself, the white tip of a long triangle would bleach
    /// all of it, and the coarse level would look paler than the fine one.
    /// </summary>
    public static void Mark(ShapeMesh mesh, (float From, float To)[] spans)
    {
        if (spans.Length == 0)
        {
            return;
        }

        var count = new int[mesh.Vertices.Length];
        for (int i = 0; i < mesh.Indices.Length; i++)
        {
            ref Vertex vertex = ref mesh.Vertices[mesh.Indices[i]];
            Vertex next = mesh.Vertices[mesh.Indices[i % 3 == 2 ? i - 2 : i + 1]];
            float near = Whiteness(Vertex.Lerp(vertex, next, 0.1f), spans);
            float far = Whiteness(Vertex.Lerp(vertex, next, 0.35f), spans);
            vertex.Tendon = float.Lerp(vertex.Tendon, (near + far) / 2, 1f / ++count[mesh.Indices[i]]);
        }
    }

    /// <summary>The edge is frayed, because flesh ends fibre by fibre.</summary>
    private static float Whiteness(in Vertex point, (float From, float To)[] spans)
    {
        float fibre = point.Across.X + 0.7f * point.Across.Y;
        float along = point.Along + 0.006f * (MathF.Sin(0.55f * fibre) + MathF.Sin(0.21f * fibre + 1));
        float whiteness = 0;
        foreach ((float from, float to) in spans)
        {
            float softness = MathF.Min(Softness, to - from);
            float rise = from <= 0 ? 1 : Math.Clamp((along - from) / softness + 0.5f, 0, 1);
            float fall = to >= 1 ? 1 : Math.Clamp((to - along) / softness + 0.5f, 0, 1);
            whiteness = MathF.Max(whiteness, rise * fall);
        }

        return whiteness;
    }
}
