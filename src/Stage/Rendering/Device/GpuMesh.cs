/*
 * Keeps a mesh's vertex attributes and corner numbers in graphics buffers, tied together by one
 * vertex array, and draws runs of its triangles. Upload makes one buffer for each attribute the
 * mesh has and returns a range over all its triangles; ranges then come back to Draw, several to a
 * call if need be. A derived class can lay out its buffers differently through NewBuffer and
 * Describe, as long as the vertex array is bound meanwhile.
 */
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>The graphics card's copy of one mesh.</summary>
internal unsafe class GpuMesh : GpuObject
{
    /// <summary>By location: positions, normals, colours and texture coordinates.</summary>
    protected static readonly (int Count, VertexAttribPointerType Type, int Bytes)[] Attributes =
    [
        (3, VertexAttribPointerType.Float, 12),
        (4, VertexAttribPointerType.Int2101010Rev, 4),
        (4, VertexAttribPointerType.UnsignedShort, 8),
        (2, VertexAttribPointerType.Float, 8),
    ];

    private readonly uint layout;
    private readonly List<uint> buffers = [];
    /// <summary>
    /// Four unless AddCorners finds narrow numbers; a derived class that writes its corners as int
    /// relies on this start value.
    /// </summary>
    private int bytesPerCorner = sizeof(int);

    protected GpuMesh()
    {
        layout = Gpu.GL.GenVertexArray();
        // Stays bound after construction, so that the buffers and attributes added next are
        // recorded in this vertex array.
        Bind();
    }

    public static MeshRange Upload(Mesh mesh)
    {
        var copy = new GpuMesh();
        copy.AddAttribute(0, mesh.Positions);
        copy.AddAttribute(1, mesh.PackedNormals);
        copy.AddAttribute(2, mesh.PackedColors);
        copy.AddAttribute(3, mesh.TextureCoordinates);
        copy.AddCorners(mesh.Corners);
        return new MeshRange(copy, 0, mesh.TriangleCount);
    }

    public void Draw(ReadOnlySpan<MeshRange> ranges)
    {
        uint* counts = stackalloc uint[ranges.Length];
        nint* offsets = stackalloc nint[ranges.Length];
        for (int i = 0; i < ranges.Length; i++)
        {
            counts[i] = 3 * (uint)ranges[i].TriangleCount;
            // Offsets count bytes, not corners: with two-byte numbers, a range starting at
            // triangle 10 begins at 3 * 2 * 10 = 60.
            offsets[i] = 3 * bytesPerCorner * (nint)ranges[i].FirstTriangle;
        }

        Bind();
        DrawElementsType type = bytesPerCorner == sizeof(int) ? DrawElementsType.UnsignedInt : DrawElementsType.UnsignedShort;
        Gpu.GL.MultiDrawElements(PrimitiveType.Triangles, counts, type, (void**)offsets, (uint)ranges.Length);
    }

    protected void Bind() => Gpu.GL.BindVertexArray(layout);

    /// <summary>Leaves it bound.</summary>
    protected uint NewBuffer(BufferTargetARB target)
    {
        // Remembered so that Delete frees it along with the vertex array.
        buffers.Add(Gpu.GL.GenBuffer());
        Gpu.GL.BindBuffer(target, buffers[^1]);
        return buffers[^1];
    }

    /// <summary>Whole numbers stand for shares of 1.</summary>
    protected static void Describe(uint location, int stride, int offset)
    {
        (int count, VertexAttribPointerType type, _) = Attributes[location];
        Gpu.GL.EnableVertexAttribArray(location);
        // The attribute is tied to the buffer bound as ArrayBuffer at this moment, so that buffer
        // must be bound first. A stride of 0 means the values lie close together.
        Gpu.GL.VertexAttribPointer(location, count, type, normalized: true, (uint)stride, (void*)offset);
    }

    protected override void Delete(GL gl)
    {
        gl.DeleteVertexArray(layout);
        buffers.ForEach(gl.DeleteBuffer);
    }

    private void AddCorners(Corners corners)
    {
        if (corners.Narrow is not null)
        {
            bytesPerCorner = sizeof(ushort);
            AddBuffer<ushort>(BufferTargetARB.ElementArrayBuffer, corners.Narrow);
        }
        else
        {
            AddBuffer<int>(BufferTargetARB.ElementArrayBuffer, corners.Wide);
        }
    }

    private void AddAttribute<T>(uint location, T[]? values)
        where T : unmanaged
    {
        // An attribute that the mesh lacks stays disabled, and the shader then reads one constant
        // value for every vertex.
        if (values is not null)
        {
            AddBuffer<T>(BufferTargetARB.ArrayBuffer, values);
            Describe(location, stride: 0, offset: 0);
        }
    }

    private void AddBuffer<T>(BufferTargetARB target, ReadOnlySpan<T> values)
        where T : unmanaged
    {
        NewBuffer(target);
        Gpu.GL.BufferData<T>(target, values, BufferUsageARB.StaticDraw);
    }
}
