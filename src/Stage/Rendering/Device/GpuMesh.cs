using System.Buffers;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>The graphics card's copy of one mesh.</summary>
internal unsafe class GpuMesh : GpuObject
{
    private readonly uint layout;
    private readonly List<uint> buffers = [];
    private int bytesPerCorner = sizeof(int);

    protected GpuMesh()
    {
        layout = Gpu.GL.GenVertexArray();
        Bind();
    }

    public static MeshRange Upload(Mesh mesh)
    {
        var copy = new GpuMesh();
        copy.AddAttribute(0, mesh.Positions);
        copy.AddAttribute(1, mesh.Normals);
        copy.AddAttribute(2, mesh.Colors);
        copy.AddAttribute(3, mesh.TextureCoordinates);
        copy.AddCorners(mesh);
        return new MeshRange(copy, 0, mesh.TriangleCount);
    }

    public void Draw(ReadOnlySpan<MeshRange> ranges)
    {
        uint* counts = stackalloc uint[ranges.Length];
        nint* offsets = stackalloc nint[ranges.Length];
        for (int i = 0; i < ranges.Length; i++)
        {
            counts[i] = 3 * (uint)ranges[i].TriangleCount;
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
        buffers.Add(Gpu.GL.GenBuffer());
        Gpu.GL.BindBuffer(target, buffers[^1]);
        return buffers[^1];
    }

    protected override void Delete(GL gl)
    {
        gl.DeleteVertexArray(layout);
        buffers.ForEach(gl.DeleteBuffer);
    }

    // Nearly every mesh has few enough vertices to number them in half the memory.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void AddCorners(Mesh mesh)
    {
        int[] corners = mesh.Triangles;
        if (mesh.Positions.Length > ushort.MaxValue)
        {
            AddBuffer<int>(BufferTargetARB.ElementArrayBuffer, corners);
            return;
        }

        ushort[] narrow = ArrayPool<ushort>.Shared.Rent(corners.Length);
        for (int i = 0; i < corners.Length; i++)
        {
            narrow[i] = (ushort)corners[i];
        }

        bytesPerCorner = sizeof(ushort);
        AddBuffer<ushort>(BufferTargetARB.ElementArrayBuffer, narrow.AsSpan(0, corners.Length));
        ArrayPool<ushort>.Shared.Return(narrow);
    }

    private void AddAttribute<T>(uint location, T[]? values)
        where T : unmanaged
    {
        if (values is not null)
        {
            AddBuffer<T>(BufferTargetARB.ArrayBuffer, values);
            Gpu.GL.EnableVertexAttribArray(location);
            Gpu.GL.VertexAttribPointer(location, sizeof(T) / sizeof(float), VertexAttribPointerType.Float, false, 0, null);
        }
    }

    private void AddBuffer<T>(BufferTargetARB target, ReadOnlySpan<T> values)
        where T : unmanaged
    {
        NewBuffer(target);
        Gpu.GL.BufferData<T>(target, values, BufferUsageARB.StaticDraw);
    }
}
