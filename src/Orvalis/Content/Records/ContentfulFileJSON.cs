namespace Orvalis.Content;

/// <summary>The file behind an asset entry.</summary>
public sealed class ContentfulFileJSON : IMapped
{
    /// <summary>With its extension.</summary>
    public string? fileName;

    public string? contentType;

    public void Map(RecordMap map)
    {
        map.Text("fileName", ref fileName);
        map.Text("contentType", ref contentType);
    }
}
