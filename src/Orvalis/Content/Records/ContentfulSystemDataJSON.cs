namespace Orvalis.Content;

/// <summary>The "sys" part of a record or link: the entry ID, an exact text of any length.</summary>
public sealed class ContentfulSystemDataJSON : IMapped
{
    public string? id;

    public void Map(RecordMap map) => map.Text("id", ref id);
}
