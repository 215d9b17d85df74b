using System.Collections.Concurrent;
using System.Text;
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Pack;

/// <summary>Everything that the pack is to hold, gathered before a single file of it is touched. Any thread may add.</summary>
public sealed class PackFiles
{
    public const string RecordExtension = ".json";

    private readonly ConcurrentDictionary<string, byte[]> contents = new(StringComparer.OrdinalIgnoreCase);
    private readonly ConcurrentDictionary<string, string> copies = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>By their paths in the pack, with slashes and extensions.</summary>
    public IReadOnlyDictionary<string, byte[]> Contents => contents;

    /// <summary>Files that lie ready elsewhere and are too large or too many to read at every build.</summary>
    public IReadOnlyDictionary<string, string> Copies => copies;

    public bool Contains(string path) => contents.ContainsKey(path) || copies.ContainsKey(path);

    public void AddRecord(string resource, ContentfulEntryJSON record) => AddText(resource + RecordExtension, record.ToFileText());

    public void AddRecord(string resource, JsonNode record) => AddText(resource + RecordExtension, record.ToText());

    public void AddText(string path, string text)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        if (!contents.GetOrAdd(path, bytes).AsSpan().SequenceEqual(bytes))
        {
            throw new InvalidOperationException($"Two different files are to be written to {path}.");
        }
    }

    public void AddCopy(string path, string file) => copies[path] = file;
}
