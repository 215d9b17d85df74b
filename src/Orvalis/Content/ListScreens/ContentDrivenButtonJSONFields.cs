namespace Orvalis.Content;

/// <summary>The stored members of <see cref="ContentDrivenButtonJSON"/>.</summary>
public sealed class ContentDrivenButtonJSONFields : IMapped
{
    public string? id;
    public string? title;
    public string? backgroundColorId;
    public string? titleColorId;
    public string? buttonCallback;
    public string? enabledPlayerPref;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("title", ref title);
        map.Text("backgroundColorId", ref backgroundColorId);
        map.Text("titleColorId", ref titleColorId);
        map.Text("buttonCallback", ref buttonCallback);
        map.Text("enabledPlayerPref", ref enabledPlayerPref);
    }
}
