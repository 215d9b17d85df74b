/*
 * Map binds the view's members by name; unlike the bony view it has a scene, and its nodes are
 * DentalLandmarkJSON records.
 */
namespace Orvalis.Content;

/// <summary>The stored members of <see cref="DentalLandmarkViewJSON"/>.</summary>
public sealed class DentalLandmarkViewJSONFields : IMapped
{
    public string? id;
    public string? timeline;
    public string? scene;
    public DentalLandmarkJSON[]? nodes;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("timeline", ref timeline);
        map.Text("scene", ref scene);
        map.Records("nodes", ref nodes);
    }
}
