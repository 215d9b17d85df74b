using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>A record of the usual form, "sys" and "fields". Deriving from it gives a class its readers and its writer.</summary>
public abstract class ContentRecord<TRecord, TFields> : ContentfulEntryJSON
    where TRecord : ContentRecord<TRecord, TFields>, new()
    where TFields : class, IMapped, new()
{
    /// <summary>Never absent: a record stored without fields has all of them at their defaults.</summary>
    public TFields fields = new();

    /// <summary>A broken text gives a log line and a record without content.</summary>
    public static TRecord CreateFromJSON(string? json) => RecordMap.Read<TRecord>(Parse(json, typeof(TRecord).Name));

    /// <summary>The record in a text resource; null when the resource is missing (not logged) or broken (logged).</summary>
    public static TRecord? Load(string path) =>
        ContentPaths.ReadRecord(path) is { } text && Parse(text, path) is { } node ? RecordMap.Read<TRecord>(node) : null;

    public override void Map(RecordMap map)
    {
        base.Map(map);
        TFields? mapped = map.IsReading ? null : fields;
        map.Nested("fields", ref mapped);
        fields = mapped ?? RecordMap.Read<TFields>(null);
    }

    /// <summary>Lets a kind of record change its raw text before it is read.</summary>
    protected virtual string Prepare(string json) => json;

    private static JsonObject? Parse(string? json, string source) => Json.ParseObject(new TRecord().Prepare(json ?? ""), source);
}
