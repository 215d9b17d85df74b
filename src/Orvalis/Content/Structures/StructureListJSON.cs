namespace Orvalis.Content;

/// <summary>All structure records of one language. Their array stands beside "sys", not under "fields".</summary>
public sealed class StructureListJSON : ContentfulEntryJSON
{
    public StructureJSON[]? structures;

    public static StructureListJSON CreateFromJSON(string? json) =>
        RecordMap.Read<StructureListJSON>(Json.ParseObject(json, nameof(StructureListJSON)));

    /// <summary>Null when the resource is missing (not logged) or broken (logged). May run on any thread.</summary>
    public static StructureListJSON? Load(string path) => RecordMap.Load<StructureListJSON>(path);

    public override void Map(RecordMap map)
    {
        base.Map(map);
        map.Records("structures", ref structures);
    }
}
