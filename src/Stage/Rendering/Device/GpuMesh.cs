using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>The graphics card's copy of one mesh, or of many with the same attributes, which one call can then draw.</summary>
internal sealed unsafe class GpuMesh : GpuObject
{
    private readonly uint layout;
    private readonly List<uint> buffers = [];

    private GpuMesh(Mesh[] meshes)
    {
        GL gl = Gpu.GL;
        layout = gl.GenVertexArray();
        gl.BindVertexArray(layout);
        AddAttribute(0, Array.ConvertAll(meshes, mesh => mesh.Positions));
        AddAttribute(1, Array.ConvertAll(meshes, mesh => mesh.Normals));
        AddAttribute(2, [.. meshes.Select(mesh => mesh.Colors).OfType<Vector4[]>()]);
        AddAttribute(3, [.. meshes.Select(mesh => mesh.TextureCoordinates).OfType<Vector2[]>()]);
        AddBuffer(BufferTargetARB.ElementArrayBuffer, Array.ConvertAll(meshes, mesh => mesh.Triangles));
    }

    /// <summary>Gives each of these meshes its place. Disposing one of them later leaves the others to be sent again.</summary>
    public static void UploadTogether(IEnumerable<Mesh> meshes)
    {
        foreach (var alike in meshes.Distinct().GroupBy(mesh => (mesh.Colors is null, mesh.TextureCoordinates is null)))
        {
            Upload([.. alike]);
        }
    }

    public static void Upload(params Mesh[] meshes)
    {
        var buffers = new GpuMesh(meshes);
        (int vertices, int triangles) = (0, 0);
        foreach (Mesh mesh in meshes)
        {
            mesh.Uploaded = new MeshRange(buffers, vertices, triangles, mesh.TriangleCount);
            vertices += mesh.Positions.Length;
            triangles += mesh.TriangleCount;
        }
    }

    public void Draw(ReadOnlySpan<MeshRange> ranges)
    {
        uint* counts = stackalloc uint[ranges.Length];
        nint* offsets = stackalloc nint[ranges.Length];
        int* firstVertices = stackalloc int[ranges.Length];
        for (int i = 0; i < ranges.Length; i++)
        {
            counts[i] = 3 * (uint)ranges[i].TriangleCount;
            offsets[i] = 3 * sizeof(int) * (nint)ranges[i].FirstTriangle;
            firstVertices[i] = ranges[i].FirstVertex;
        }

        GL gl = Gpu.GL;
        gl.BindVertexArray(layout);
        gl.MultiDrawElementsBaseVertex(
            PrimitiveType.Triangles, counts, DrawElementsType.UnsignedInt, (void**)offsets, (uint)ranges.Length, firstVertices);
    }

    protected override void Delete(GL gl)
    {
        gl.DeleteVertexArray(layout);
        buffers.ForEach(gl.DeleteBuffer);
    }

    private void AddAttribute<T>(uint location, T[][] lists)
        where T : unmanaged
    {
        if (lists.Length > 0)
        {
            AddBuffer(BufferTargetARB.ArrayBuffer, lists);
            Gpu.GL.EnableVertexAttribArray(location);
            Gpu.GL.VertexAttribPointer(location, sizeof(T) / sizeof(float), VertexAttribPointerType.Float, false, 0, null);
        }
    }

    private void AddBuffer<T>(BufferTargetARB target, T[][] lists)
        where T : unmanaged
    {
        List<T> joined = [];
        if (lists.Length > 1)
        {
            Array.ForEach(lists, joined.AddRange);
        }

        ReadOnlySpan<byte> bytes = MemoryMarshal.AsBytes(lists.Length > 1 ? CollectionsMarshal.AsSpan(joined) : lists[0]);
        GL gl = Gpu.GL;
        buffers.Add(gl.GenBuffer());
        gl.BindBuffer(target, buffers[^1]);
        fixed (byte* first = bytes)
        {
            gl.BufferData(target, (nuint)bytes.Length, first, BufferUsageARB.StaticDraw);
        }
    }
}
