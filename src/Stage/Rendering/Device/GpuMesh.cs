using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>The graphics card's copy of a mesh.</summary>
internal sealed unsafe class GpuMesh : GpuObject
{
    private readonly uint layout;
    private readonly List<uint> buffers = [];

    public GpuMesh(Mesh mesh)
    {
        GL gl = Gpu.GL;
        layout = gl.GenVertexArray();
        gl.BindVertexArray(layout);
        AddAttribute(0, mesh.Positions);
        AddAttribute(1, mesh.Normals);
        AddAttribute(2, mesh.Colors);
        AddAttribute(3, mesh.TextureCoordinates);
        AddBuffer(BufferTargetARB.ElementArrayBuffer, MemoryMarshal.AsBytes(mesh.Triangles.AsSpan()));
    }

    public void Draw(int firstTriangle, int count)
    {
        GL gl = Gpu.GL;
        gl.BindVertexArray(layout);
        gl.DrawElements(PrimitiveType.Triangles, (uint)(3 * count), DrawElementsType.UnsignedInt, (void*)(3L * sizeof(int) * firstTriangle));
    }

    protected override void Delete(GL gl)
    {
        gl.DeleteVertexArray(layout);
        buffers.ForEach(gl.DeleteBuffer);
    }

    private void AddAttribute<T>(uint location, T[]? values)
        where T : unmanaged
    {
        if (values is not null)
        {
            AddBuffer(BufferTargetARB.ArrayBuffer, MemoryMarshal.AsBytes(values.AsSpan()));
            Gpu.GL.EnableVertexAttribArray(location);
            Gpu.GL.VertexAttribPointer(location, sizeof(T) / sizeof(float), VertexAttribPointerType.Float, false, 0, null);
        }
    }

    private void AddBuffer(BufferTargetARB target, ReadOnlySpan<byte> bytes)
    {
        GL gl = Gpu.GL;
        buffers.Add(gl.GenBuffer());
        gl.BindBuffer(target, buffers[^1]);
        fixed (byte* first = bytes)
        {
            gl.BufferData(target, (nuint)bytes.Length, first, BufferUsageARB.StaticDraw);
        }
    }
}
