namespace Orvalis.Content;

/// <summary>The stored members of <see cref="UITextJSON"/>.</summary>
public sealed class UITextJSONFields : IMapped
{
    public string? id;

    /// <summary>A backslash followed by "n" stands for a line break.</summary>
    public string? text;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("text", ref text);
    }
}
