namespace Orvalis.Content;

/// <summary>The stored members of <see cref="UITextListJSON"/>.</summary>
public sealed class UITextListJSONFields : IMapped
{
    public string? id;
    public UITextJSON[]? uiText;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Records("uiText", ref uiText);
    }
}
