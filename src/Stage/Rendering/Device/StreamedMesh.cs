/*
 * Streams geometry that changes with each picture through one interleaved vertex buffer and one
 * buffer of four-byte corner numbers. Fill maps both, lets the callback write straight into them
 * and unmaps them; only then may the inherited Draw be called. The callback may share the work
 * among threads, but all of them must be done before it returns.
 */
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>
/// Order and sizes must match Attributes: the fields start at bytes 0, 12, 16 and 24 of 32.
/// </summary>
internal readonly record struct StreamVertex(Vector3 Position, uint Normal, ulong Color, Vector2 Place);

/// <summary>Buffers that are written anew for every picture, by any number of threads at once.</summary>
internal sealed unsafe class StreamedMesh : GpuMesh
{
    private readonly uint vertexBuffer;
    private (int Vertices, int Triangles) room;

    public StreamedMesh()
    {
        vertexBuffer = NewBuffer(BufferTargetARB.ArrayBuffer);
        NewBuffer(BufferTargetARB.ElementArrayBuffer);
        int offset = 0;
        for (uint attribute = 0; attribute < Attributes.Length; attribute++)
        {
            Describe(attribute, sizeof(StreamVertex), offset);
            offset += Attributes[attribute].Bytes;
        }
    }

    public void Fill(int vertexCount, int triangleCount, Action<Lists> write)
    {
        // Mapping an empty range is an OpenGL error, so with any triangles there must be vertices
        // too.
        if (triangleCount == 0)
        {
            return;
        }

        GL gl = Gpu.GL;
        // The corner buffer's binding belongs to the vertex array, so this must come before it is
        // mapped.
        Bind();
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertexBuffer);
        var lists = new Lists(
            Open(BufferTargetARB.ArrayBuffer, vertexCount, ref room.Vertices, sizeof(StreamVertex)), vertexCount,
            Open(BufferTargetARB.ElementArrayBuffer, triangleCount, ref room.Triangles, 3 * sizeof(int)), triangleCount);
        try
        {
            write(lists);
        }
        finally
        {
            // Runs even if the callback throws, because a buffer that is still mapped cannot be
            // drawn from.
            gl.UnmapBuffer(BufferTargetARB.ArrayBuffer);
            gl.UnmapBuffer(BufferTargetARB.ElementArrayBuffer);
        }
    }

    private static nint Open(BufferTargetARB target, int count, ref int room, int bytesEach)
    {
        if (count > room)
        {
            // Half as much again, so slow growth does not reallocate each time: 1000 makes room
            // for 1500, and a later 1400 fits.
            room = count + count / 2;
            Gpu.GL.BufferData(target, (nuint)room * (nuint)bytesEach, null, BufferUsageARB.StreamDraw);
        }

        return (nint)Gpu.GL.MapBufferRange(target, 0, (nuint)count * (nuint)bytesEach, MapBufferAccessMask.WriteBit);
    }

    /// <summary>The driver's own memory; valid only while it is being filled.</summary>
    public readonly struct Lists(nint vertices, int vertexCount, nint triangles, int triangleCount)
    {
        public Span<StreamVertex> Vertices => new((void*)vertices, vertexCount);

        public Span<int> Triangles => new((void*)triangles, 3 * triangleCount);
    }
}
