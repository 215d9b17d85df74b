using System.Runtime.CompilerServices;

namespace Stage.Scenes;

/// <summary>
/// Mixes the shapes of a mesh on the processor and hands the result to the renderer, so that picks and boxes follow.
/// </summary>
public sealed class MeshMorph : Component
{
    private readonly MeshRenderer renderer;
    private readonly Mesh rest;
    private readonly MorphTarget[] targets;
    private readonly float[] weights;
    private (Vector3 Point, int Vertex)? carried;

    internal MeshMorph(MeshRenderer renderer, Mesh rest, MorphTarget[] targets) =>
        (this.renderer, this.rest, this.targets, weights) = (renderer, rest, targets, new float[targets.Length]);

    private Mesh Shown => renderer.Mesh ?? rest;

    /// <summary>Where a point of the unmixed shape has gone: it moves as the vertex nearest to it does.</summary>
    public Vector3 Carry(Vector3 point)
    {
        if (Shown.Positions.Length != rest.Positions.Length || rest.Positions.Length == 0)
        {
            return point;
        }

        if (carried?.Point != point)
        {
            carried = (point, rest.Positions.Index().MinBy(vertex => Vector3.DistanceSquared(vertex.Item, point)).Index);
        }

        return point + Shown.Positions[carried.Value.Vertex] - rest.Positions[carried.Value.Vertex];
    }

    /// <summary>One weight for each target; missing ones count as 0.</summary>
    internal void Mix(ReadOnlySpan<float> wanted)
    {
        bool isChanged = false;
        for (int i = 0; i < weights.Length; i++)
        {
            float weight = i < wanted.Length ? wanted[i] : 0;
            isChanged |= weight != weights[i];
            weights[i] = weight;
        }

        if (!isChanged)
        {
            return;
        }

        (Vector3[] positions, Vector3[] normals) = ([.. rest.Positions], rest.GetNormals());
        for (int i = 0; i < weights.Length; i++)
        {
            Add(positions, targets[i].Positions, weights[i]);
            Add(normals, targets[i].Normals, weights[i]);
        }

        Shown.Dispose();
        Mesh mixed = renderer.Mesh = new Mesh(positions, rest.Corners, normals)
        {
            Name = rest.Name,
            PackedColors = rest.PackedColors,
            TextureCoordinates = rest.TextureCoordinates,
        };

        // A coarse level would otherwise be made for each of these meshes, and serve for one frame.
        mixed.Coarse = mixed;
    }

    protected override void OnDestroy() => Shown.Dispose();

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Add(Vector3[] sums, Vector3[]? steps, float weight)
    {
        for (int i = 0; weight != 0 && i < steps?.Length; i++)
        {
            sums[i] += steps[i] * weight;
        }
    }
}
