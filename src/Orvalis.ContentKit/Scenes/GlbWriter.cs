/*
 * Gathers the parts of a glTF file in memory and writes them in one go with Save. The Add methods
 * register arrays as accessors in shared views and return index numbers, which later parts use to
 * refer to them. Nodes, Materials and Animations are filled directly by the caller. Save first
 * lays out the binary data, then writes the JSON with that data's checksum, and finally puts both
 * into one container. List order is what ties it all together, so nothing may be moved or removed
 * once added.
 */
using System.Buffers;
using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Scenes;

/// <summary>Collects nodes, materials and meshes and writes them as one binary glTF file with tightly packed arrays.</summary>
internal sealed class GlbWriter
{
    private const int UnsignedShort = 5123, UnsignedInt = 5125, Float = 5126;
    /// <summary>
    /// The first two are glTF's codes for vertex and index data. NoTarget is not a glTF code; it
    /// marks views whose target is left out, such as pictures and animation keys.
    /// </summary>
    private const int VertexTarget = 34962, IndexTarget = 34963, NoTarget = 0;

    private readonly List<Accessor> accessors = [];
    private readonly List<(string Name, (string Name, int Accessor)[] Attributes, int Indices, int Material,
        (int Positions, int Normals)[] Targets)> meshes = [];

    /// <summary>One view for each size of element keeps the list of views, which every reader must parse, short.</summary>
    private readonly List<View> views = [];

    /// <summary>The views that hold a picture each.</summary>
    private readonly List<int> pictures = [];

    /// <summary>The first is the root.</summary>
    public JsonArray Nodes { get; } = [];

    /// <summary>
    /// AddMesh takes a material by its position in this array.
    /// </summary>
    public JsonArray Materials { get; } = [];

    public JsonArray Animations { get; } = [];

    /// <summary>The times or the values of an animation.</summary>
    /// <returns>The accessor.</returns>
    public int AddKeys<T>(T[] keys, string type, (float[] Min, float[] Max)? limits = null) where T : struct =>
        Add(keys, type, limits, Float, NoTarget);

    /// <param name="targets">What each further shape of the mesh adds to it.</param>
    public int AddMesh(string name, DrawnMesh mesh, int material, params (Vector3[] Positions, Vector3[] Normals)[] targets)
    {
        List<(string, int)> attributes = [("POSITION", AddPositions(mesh.Positions)),
            ("NORMAL", Add(mesh.Normals, "VEC3"))];
        if (mesh.Colours is not null)
        {
            attributes.Add(("COLOR_0", Add(mesh.Colours, "VEC3")));
        }

        if (mesh.Across is not null)
        {
            attributes.Add(("TEXCOORD_0", Add(mesh.Across, "VEC2")));
        }

        if (mesh.AlongAndTendon is not null)
        {
            attributes.Add(("TEXCOORD_1", Add(mesh.AlongAndTendon, "VEC2")));
        }

        // Short indices are used up to 65534 vertices, whose highest index is 65533. From 65535
        // vertices on they take four bytes each. This keeps clear of 65535, which glTF reserves in
        // short indices.
        int indices = mesh.Positions.Length < ushort.MaxValue
            ? Add(Array.ConvertAll(mesh.Indices, index => (ushort)index), "SCALAR", null, UnsignedShort, IndexTarget)
            : Add(mesh.Indices, "SCALAR", null, UnsignedInt, IndexTarget);
        // Targets hold differences from the base mesh, one per vertex in the same order, not
        // finished positions.
        meshes.Add((name, [.. attributes], indices, material,
            Array.ConvertAll(targets, target => (AddPositions(target.Positions), Add(target.Normals, "VEC3")))));
        return meshes.Count - 1;
    }

    /// <returns>The number of its texture.</returns>
    public int AddJpeg(byte[] picture)
    {
        // Must come before the view is added, as the count is then the new view's index.
        pictures.Add(views.Count);
        // Size 0 matches no element type, so Add never appends an array to a picture's view. The
        // length is set here because Add is not involved.
        views.Add(new View(ElementSize: 0, NoTarget) { Length = picture.Length });
        views[^1].Arrays.Add(stream => stream.Write(picture));
        return pictures.Count - 1;
    }

    public void Save(Stream stream)
    {
        // The capacity is exactly the number of bytes to come. GetBuffer below therefore returns
        // the data without a spare tail, which would otherwise enter the checksum.
        using var data = new MemoryStream(views.Sum(view => Padded(view.Length)));
        foreach (View view in views)
        {
            // Arrays are written in the order in which Add gave out their offsets. They are read
            // only now, so a change made to one after adding it ends up in the file.
            view.Arrays.ForEach(write => write(data));
            data.Write(new byte[Padded(view.Length) - view.Length]);
        }

        var json = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(json))
        {
            // The data must be complete by now, since its checksum is part of the JSON.
            WriteDocument(writer, Stage.Scenes.DataChecksum.Of(data.GetBuffer()));
        }

        int jsonLength = Padded(json.WrittenCount), dataLength = (int)data.Length;
        stream.Write("glTF"u8);
        // Format version, length of the whole file, length of the JSON chunk. The 28 are 12 bytes
        // of file header and 8 for each of the two chunk headers: 104 bytes of JSON and 40 of data
        // give 172.
        stream.Write(MemoryMarshal.AsBytes<int>([2, 28 + jsonLength + dataLength, jsonLength]));
        stream.Write("JSON"u8);
        stream.Write(json.WrittenSpan);
        // The JSON chunk is padded with spaces, which a parser skips, while the binary one is
        // padded with zeros. 101 bytes need all three spaces.
        stream.Write("   "u8[..(jsonLength - json.WrittenCount)]);
        stream.Write(MemoryMarshal.AsBytes<int>([dataLength]));
        stream.Write("BIN\0"u8);
        data.WriteTo(stream);
    }

    /// <summary>
    /// Rounds up to a multiple of four, as glTF chunks require: 0 stays 0, 5 becomes 8, 8 stays 8.
    /// </summary>
    private static int Padded(int length) => (length + 3) / 4 * 4;

    private static void WriteNumbers(Utf8JsonWriter json, string name, float[] numbers)
    {
        json.WriteStartArray(name);
        Array.ForEach(numbers, json.WriteNumberValue);
        json.WriteEndArray();
    }

    /// <summary>
    /// glTF demands the least and greatest values for positions, including those of targets.
    /// </summary>
    private int AddPositions(Vector3[] positions)
    {
        (Vector3 min, Vector3 max) = positions.Aggregate(Bounds.Empty, (box, point) => box.With(point));
        return Add(positions, "VEC3", ([min.X, min.Y, min.Z], [max.X, max.Y, max.Z]));
    }

    /// <summary>
    /// The type must fit T, for example "VEC3" for Vector3, because the size comes from T and the
    /// text is written unchecked.
    /// </summary>
    private int Add<T>(
        T[] items, string type, (float[], float[])? limits = null, int component = Float, int target = VertexTarget)
        where T : struct
    {
        int size = Marshal.SizeOf<T>();
        // Positions, normals and colours are all 12 bytes and share a view; short and long indices
        // get one each. Equal sizes also keep each offset a multiple of the element size.
        if (!views.Exists(view => (view.ElementSize, view.Target) == (size, target)))
        {
            views.Add(new View(size, target));
        }

        int index = views.FindIndex(view => (view.ElementSize, view.Target) == (size, target));
        // The offset is the view's length before it grows, so this must precede the next line. 100
        // normals after 100 positions start at byte 1200 and bring the view to 2400.
        accessors.Add(new Accessor(index, views[index].Length, component, items.Length, type, limits));
        views[index].Length += size * items.Length;
        views[index].Arrays.Add(stream => stream.Write(MemoryMarshal.AsBytes(items.AsSpan())));
        return accessors.Count - 1;
    }

    private void WriteDocument(Utf8JsonWriter json, uint checksum)
    {
        json.WriteStartObject();
        json.WriteStartObject("asset");
        json.WriteString("version", "2.0");
        json.WriteString("generator", "Orvalis content kit");
        json.WriteString("copyright", "CC Attribution-Share Alike. After BodyParts3D, (c) The Database Center for Life Science, "
            + "and the HuBMAP CCF 3D Reference Object Library.");
        json.WriteStartObject("extras");
        json.WriteNumber("checksum", checksum);
        json.WriteEndObject();
        json.WriteEndObject();
        json.WriteNumber("scene", 0);
        json.WritePropertyName("scenes");
        json.WriteRawValue("""[{"nodes":[0]}]""");
        json.WritePropertyName("nodes");
        Nodes.WriteTo(json);
        json.WritePropertyName("materials");
        Materials.WriteTo(json);
        // glTF allows no empty lists at this level, so animations, like textures and images, are
        // left out when there are none.
        if (Animations.Count > 0)
        {
            json.WritePropertyName("animations");
            Animations.WriteTo(json);
        }

        WritePictures(json);
        WriteMeshes(json);
        WriteAccessors(json);
        WriteViews(json);
        json.WriteEndObject();
    }

    private void WritePictures(Utf8JsonWriter json)
    {
        if (pictures.Count > 0)
        {
            // Texture and image numbers are the same, which is why AddJpeg can return one number.
            json.WriteObjects("textures", pictures.Index(), picture => json.WriteNumber("source", picture.Index));
            json.WriteObjects("images", pictures, view =>
            {
                json.WriteNumber("bufferView", view);
                json.WriteString("mimeType", "image/jpeg");
            });
        }
    }

    private void WriteMeshes(Utf8JsonWriter json) => json.WriteObjects("meshes", meshes, mesh =>
    {
        json.WriteString("name", mesh.Name);
        // Each mesh has exactly one primitive, so the mesh itself is passed on as the only item.
        json.WriteObjects("primitives", [mesh], primitive =>
        {
            json.WriteStartObject("attributes");
            Array.ForEach(primitive.Attributes, attribute => json.WriteNumber(attribute.Name, attribute.Accessor));
            json.WriteEndObject();
            json.WriteNumber("indices", primitive.Indices);
            json.WriteNumber("material", primitive.Material);
            if (primitive.Targets.Length > 0)
            {
                json.WriteObjects("targets", primitive.Targets, target =>
                {
                    json.WriteNumber("POSITION", target.Positions);
                    json.WriteNumber("NORMAL", target.Normals);
                });
            }
        });
    });

    private void WriteAccessors(Utf8JsonWriter json) => json.WriteObjects("accessors", accessors, accessor =>
    {
        json.WriteNumber("bufferView", accessor.View);
        json.WriteNumber("byteOffset", accessor.Offset);
        json.WriteNumber("componentType", accessor.Component);
        json.WriteNumber("count", accessor.Count);
        json.WriteString("type", accessor.Type);
        if (accessor.Limits is { } limits)
        {
            WriteNumbers(json, "min", limits.Min);
            WriteNumbers(json, "max", limits.Max);
        }
    });

    private void WriteViews(Utf8JsonWriter json)
    {
        // Repeats the layout that Save gave the data: same order, same padding. A first view of 10
        // bytes puts the second at 12, though its stated length stays 10.
        int offset = 0;
        json.WriteObjects("bufferViews", views, view =>
        {
            json.WriteNumber("buffer", 0);
            json.WriteNumber("byteOffset", offset);
            json.WriteNumber("byteLength", view.Length);
            if (view.Target != NoTarget)
            {
                json.WriteNumber("target", view.Target);
            }

            // glTF wants a stride where several vertex arrays share a view and permits it only for
            // vertex data.
            if (view.Target == VertexTarget)
            {
                json.WriteNumber("byteStride", view.ElementSize);
            }

            offset += Padded(view.Length);
        });
        // By now the offset has passed all views and equals the length of the binary chunk.
        json.WriteObjects("buffers", [offset], length => json.WriteNumber("byteLength", length));
    }

    /// <summary>
    /// The offset counts from the start of the view, not of the buffer.
    /// </summary>
    private sealed record Accessor(
        int View, int Offset, int Component, int Count, string Type, (float[] Min, float[] Max)? Limits);

    private sealed record View(int ElementSize, int Target)
    {
        /// <summary>
        /// Bytes added so far, without the padding that follows the last array.
        /// </summary>
        public int Length { get; set; }

        public List<Action<Stream>> Arrays { get; } = [];
    }
}
