using System.Collections.Concurrent;
using System.Text;
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Pack;

/// <summary>Everything that the pack is to hold, gathered before a single file of it is touched. Any thread may add.</summary>
public sealed class PackFiles
{
    public const string RecordExtension = ".json";

    private readonly ConcurrentDictionary<string, byte[]> contents = new();

    /// <summary>By their paths in the pack, with slashes and extensions.</summary>
    public IReadOnlyDictionary<string, byte[]> Contents => contents;

    public void AddRecord(string resource, ContentfulEntryJSON record) =>
        AddText(resource + RecordExtension, record.ToFileText());

    public void AddRecord(string resource, JsonNode record) => AddText(resource + RecordExtension, record.ToText());

    public void AddText(string path, string text) => Add(path, Encoding.UTF8.GetBytes(text));

    public void Add(string path, byte[] bytes)
    {
        if (!contents.GetOrAdd(path, bytes).AsSpan().SequenceEqual(bytes))
        {
            throw new InvalidOperationException($"Two different files are to be written to {path}.");
        }
    }
}
