/*
 * Map pairs each field with its stored member name and passes it by ref, so that the RecordMap can
 * assign it.
 */
namespace Orvalis.Content;

/// <summary>The stored members of <see cref="BonyLandmarkJSON"/>.</summary>
public sealed class BonyLandmarkJSONFields : IMapped
{
    public string? id;
    public string? name;
    public string? latinName;
    public string? text;
    public int red;
    /// <summary>
    /// Blue stands before green here, while Color.FromBytes takes green before blue; pass them by
    /// name.
    /// </summary>
    public int blue;
    public int green;
    public string? pronunciation;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("name", ref name);
        map.Text("latinName", ref latinName);
        map.Text("text", ref text);
        map.Number("red", ref red);
        map.Number("blue", ref blue);
        map.Number("green", ref green);
        map.Text("pronunciation", ref pronunciation);
    }
}
