namespace Stage.Rendering;

/// <summary>Triangles that lie one after another in a <see cref="GpuMesh"/>.</summary>
internal readonly record struct MeshRange(GpuMesh Buffers, int FirstTriangle, int TriangleCount)
{
    public MeshRange Slice(int first, int count) => this with { FirstTriangle = FirstTriangle + first, TriangleCount = count };

    public void Draw() => Buffers.Draw([this]);
}
