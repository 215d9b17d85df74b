/*
 * Map binds the view's texts and its nodes, which are whole BonyLandmarkJSON records; nodes is
 * null until it is assigned.
 */
namespace Orvalis.Content;

/// <summary>The stored members of <see cref="BonyLandmarkViewJSON"/>.</summary>
public sealed class BonyLandmarkViewJSONFields : IMapped
{
    public string? id;
    public string? timeline;
    public BonyLandmarkJSON[]? nodes;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("timeline", ref timeline);
        map.Records("nodes", ref nodes);
    }
}
