/*
 * Collects binary data and its JSON description side by side, and joins them into one binary glTF
 * file for the scene tests. Each accessor gets a view of its own, and both are known by their
 * index in the order they were added. ToBytes changes nothing it has collected, but data must be
 * added before it is called to be in the file.
 */
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json.Nodes;

namespace Stage.Tests.Scenes;

/// <summary>
/// Writes a small .glb file from a description and some bytes. Its first accessor holds one triangle that faces +z.
/// </summary>
internal sealed class GlbBuilder
{
    private readonly List<byte> bytes = [];
    private readonly JsonArray views = [];
    private readonly JsonArray accessors = [];

    public GlbBuilder() => Accessor<float>(
        [-1, -1, 2, 1, -1, 2, 0, 1, 2],
        """ "componentType": 5126, "type": "VEC3", "count": 3, "min": [-1, -1, 2], "max": [1, 1, 2] """);

    public int View<T>(T[] values, int stride = 0)
        where T : unmanaged
    {
        ReadOnlySpan<byte> added = MemoryMarshal.AsBytes(values.AsSpan());
        views.Add(JsonNode.Parse(
            $$"""{ "buffer": 0, "byteOffset": {{bytes.Count}}, "byteLength": {{added.Length}}, "byteStride": {{stride}} }"""));
        bytes.AddRange(added);
        // Fills up to a multiple of four, so the next view starts aligned: after 6 bytes, -6 & 3 =
        // 2 more. The view's byteLength leaves these out.
        bytes.AddRange(new byte[-bytes.Count & 3]);
        return views.Count - 1;
    }

    public int Accessor<T>(T[] values, string members, int stride = 0)
        where T : unmanaged
    {
        accessors.Add(JsonNode.Parse($$"""{ "bufferView": {{View(values, stride)}}, {{members}} }"""));
        return accessors.Count - 1;
    }

    public byte[] ToBytes(string members)
    {
        string text = $$"""
            { "buffers": [{ "byteLength": {{bytes.Count}} }], "bufferViews": {{views.ToJsonString()}},
              "accessors": {{accessors.ToJsonString()}}, {{members}} }
            """;
        byte[] json = Encoding.UTF8.GetBytes(text + new string(' ', -Encoding.UTF8.GetByteCount(text) & 3));
        // The 28 bytes are the file header of 12 and two chunk headers of 8. The JSON is padded
        // with spaces, since a chunk's length must be a multiple of four.
        return
        [
            .. "glTF"u8, .. BitConverter.GetBytes(2), .. BitConverter.GetBytes(28 + json.Length + bytes.Count),
            .. BitConverter.GetBytes(json.Length), .. "JSON"u8, .. json,
            .. BitConverter.GetBytes(bytes.Count), .. "BIN\0"u8, .. bytes,
        ];
    }
}
