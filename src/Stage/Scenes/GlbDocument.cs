/*
 * Splits a version 2 .glb file into its JSON and its binary chunk, and settles in the constructor
 * where each buffer's bytes come from. Header, chunk lengths and an optional checksum are tested
 * before the lists of views, accessors and buffers are taken from the JSON. After that, View cuts
 * slices out of those buffers by number, without copying.
 */
using System.Buffers.Binary;
using System.Text.Json;

namespace Stage.Scenes;

/// <summary>The two halves of a .glb file: its description and the bytes that the description points into.</summary>
internal sealed class GlbDocument
{
    private const uint Magic = 0x46546C67;
    private const uint JsonChunk = 0x4E4F534A;
    private const uint BinaryChunk = 0x004E4942;
    private const int HeaderSize = 12;

    private readonly string path;
    private readonly JsonElement[] views;
    private readonly ReadOnlyMemory<byte>[] buffers;

    /// <param name="file">Needed for as long as views are read; the description is copied.</param>
    public GlbDocument(string path, ReadOnlyMemory<byte> file)
    {
        this.path = path;
        if (file.Length < HeaderSize || NumberAt(file, 0) != Magic || NumberAt(file, 4) != 2)
        {
            throw new InvalidDataException("it is not a .glb file of version 2");
        }

        ReadOnlyMemory<byte> json = Chunk(file, HeaderSize, JsonChunk);
        // A chunk's own header takes 8 bytes, so 100 bytes of JSON put the next chunk at 12 + 8 +
        // 100 = 120. A file that ends there has no binary chunk.
        int next = HeaderSize + 8 + json.Length;
        ReadOnlyMemory<byte> binary = next < file.Length ? Chunk(file, next, BinaryChunk) : default;
        (uint sum, JsonElement root) = (0, default);
        // Each half writes a variable of its own, and Invoke returns only when both are done, so
        // neither needs a lock.
        Parallel.Invoke(() => root = JsonDocument.Parse(json.ToArray()).RootElement, () => sum = DataChecksum.Of(binary.Span));
        Root = root;
        if (Root.Member("asset").Member("extras").Member("checksum") is { ValueKind: JsonValueKind.Number } promised
            && promised.GetUInt32() != sum)
        {
            throw new InvalidDataException("its data has been damaged");
        }

        views = Root.Items("bufferViews");
        Accessors = Root.Items("accessors");
        // A buffer without a uri is the binary chunk, which is empty if the file has none.
        buffers = Array.ConvertAll(Root.Items("buffers"), buffer => buffer.Text("uri") is { } uri ? Fetch(uri) : binary);
    }

    public JsonElement Root { get; }

    public JsonElement[] Accessors { get; }

    public ReadOnlyMemory<byte> View(int index, out int stride)
    {
        JsonElement view = views[index];
        stride = view.Whole("byteStride") ?? 0;
        // Slice throws on a range outside the buffer, which Damage puts into words as something
        // not in the file.
        return buffers[view.GetProperty("buffer").GetInt32()].Slice(view.Whole("byteOffset") ?? 0, view.Whole("byteLength") ?? 0);
    }

    /// <summary>Data written into the address itself, or a file in or below the scene's own folder.</summary>
    public byte[] Fetch(string uri)
    {
        if (uri.StartsWith("data:", StringComparison.Ordinal))
        {
            return Convert.FromBase64String(uri[(uri.IndexOf(',') + 1)..]);
        }

        string folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        // Escapes are undone before the path is resolved, so "%2E%2E/" counts as a step upwards in
        // the test below. A target on another drive stays rooted.
        string target = Path.GetFullPath(Uri.UnescapeDataString(uri), folder);
        string relative = Path.GetRelativePath(folder, target);
        if (Path.IsPathRooted(relative) || relative.StartsWith("..", StringComparison.Ordinal))
        {
            throw new InvalidDataException($"\"{uri}\" lies outside the scene's folder");
        }

        return File.Exists(target) ? File.ReadAllBytes(target) : throw new InvalidDataException($"\"{uri}\" is missing");
    }

    private static uint NumberAt(ReadOnlyMemory<byte> file, int offset) => BinaryPrimitives.ReadUInt32LittleEndian(file.Span[offset..]);

    private static ReadOnlyMemory<byte> Chunk(ReadOnlyMemory<byte> file, int offset, uint type)
    {
        // The comparison of uint with int is done in long, so a claimed length of 4294967295 does
        // not wrap round. Whatever passes also fits the cast to int below.
        if (file.Length - offset < 8 || NumberAt(file, offset) > file.Length - offset - 8)
        {
            throw new InvalidDataException("the file is cut short");
        }

        return NumberAt(file, offset + 4) == type ? file.Slice(offset + 8, (int)NumberAt(file, offset)) : default;
    }
}
