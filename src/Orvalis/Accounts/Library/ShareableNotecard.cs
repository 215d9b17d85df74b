using System.Text.Json.Nodes;

namespace Orvalis.Accounts;

/// <summary>The content of a notecard: the size of its picture, and the name of that file in the library's folder.</summary>
public sealed class ShareableNotecard : ContentfulEntryJSON
{
    public int fileWidth;
    public int fileHeight;
    public string? targetImagePath = "";

    public static ShareableNotecard GetShareableNotecard(JsonNode? node) => RecordMap.Read<ShareableNotecard>(node);

    public static ShareableNotecard CreateFromJSON(string? json) => GetShareableNotecard(Json.ParseObject(json, "a notecard"));

    /// <summary>None when the file is missing or damaged. The size is the file's, whatever the record claims.</summary>
    public Texture? LoadNotecardImage() => LibraryFiles.ReadPicture(GetTargetImgPath());

    public string GetTargetImgPath(bool fileNameOnly = false)
    {
        string name = LibraryFiles.NameOnly(targetImagePath);
        return fileNameOnly ? name : Path.Combine(ShareableContent.GetFilePath(), name);
    }

    public override void Map(RecordMap map)
    {
        base.Map(map);
        map.Number(nameof(fileWidth), ref fileWidth);
        map.Number(nameof(fileHeight), ref fileHeight);
        map.Text(nameof(targetImagePath), ref targetImagePath);
    }
}
