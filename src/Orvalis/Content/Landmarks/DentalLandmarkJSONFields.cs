/*
 * Map binds a tooth landmark's fields to their stored names, by ref so that the RecordMap can
 * assign them.
 */
namespace Orvalis.Content;

/// <summary>The stored members of <see cref="DentalLandmarkJSON"/>.</summary>
public sealed class DentalLandmarkJSONFields : IMapped
{
    public string? id;
    public string? name;
    public int red;
    public int blue;
    public int green;
    public string? type;
    public string? pronunciation;
    public string? latinName;
    /// <summary>
    /// Held as a link to a definition, not as its text, which is why Map reads it with Link; null
    /// until assigned.
    /// </summary>
    public ContentfulReferenceLinkJSON? definition;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("name", ref name);
        map.Number("red", ref red);
        map.Number("blue", ref blue);
        map.Number("green", ref green);
        map.Text("type", ref type);
        map.Text("pronunciation", ref pronunciation);
        map.Text("latinName", ref latinName);
        map.Link("definition", ref definition);
    }
}
