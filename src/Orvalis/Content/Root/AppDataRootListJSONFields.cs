/*
 * Maps two texts and an array of root records, which are nested whole instead of linked.
 */
namespace Orvalis.Content;

/// <summary>The stored members of <see cref="AppDataRootListJSON"/>.</summary>
public sealed class AppDataRootListJSONFields : IMapped
{
    public string? id;
    public string? uiText;
    public AppDataRootJSON[]? quickviews;

    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("uiText", ref uiText);
        map.Records("quickviews", ref quickviews);
        // Only reading turns null into an empty array.
        if (map.IsReading)
        {
            quickviews ??= [];
        }
    }
}
