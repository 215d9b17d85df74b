using System.Text.Json.Nodes;

namespace Orvalis.Overlays;

/// <summary>The labels of one view, as the text that its record carries.</summary>
public sealed class StructureTagDataList(int size = 0)
{
    public StructureTagData[]? structureTagList { get; private init; } =
        size > 0 ? [.. Enumerable.Repeat(new StructureTagData(), size)] : null;

    /// <summary>The text may be a stranger's: what cannot be read of it is left out.</summary>
    public static StructureTagDataList CreateFromJSON(string? text) =>
        Json.ParseObject(text, "the labels of a view").Member(nameof(structureTagList)) is JsonArray entries
            ? new() { structureTagList = [.. entries.Select(StructureTagData.Read).OfType<StructureTagData>()] }
            : new();

    [Promised]
    public static void TestCreateFromJSON(string? text)
    {
        StructureTagData[] entries = CreateFromJSON(text).structureTagList ?? [];
        Log.Info($"{entries.Length} labels\n{string.Join('\n', entries.AsEnumerable())}");
    }

    public void SetListData(int listIndex, StructureTagData entry)
    {
        if (structureTagList is null)
        {
            Log.Error("StructureTagDataList - SetListData: structureTagList is null");
        }
        else if (listIndex < 0 || listIndex >= structureTagList.Length)
        {
            Log.Error($"StructureTagDataList - SetListData: listIndex [{listIndex}] is invalid");
        }
        else
        {
            structureTagList[listIndex] = entry;
        }
    }

    public string ConvertToJSON() => new JsonObject
    {
        [nameof(structureTagList)] = new JsonArray([.. (structureTagList ?? []).Select(entry => entry.ToNode())]),
    }.ToText();
}
