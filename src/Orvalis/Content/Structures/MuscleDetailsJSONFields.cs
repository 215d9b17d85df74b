/*
 * Maps a muscle's four timelines as plain text, beside its related actions and views.
 */
namespace Orvalis.Content;

/// <summary>The stored members of <see cref="MuscleDetailsJSON"/>.</summary>
public sealed class MuscleDetailsJSONFields : IMapped
{
    public string? id;
    public string? attachmentsTimeline;
    public string? bloodSupplyTimeline;
    public string? innervationTimeline;
    public string? detailsTimeline;
    /// <summary>
    /// These are links, to be resolved by entry ID, whereas relatedActionViews below holds bare
    /// strings.
    /// </summary>
    public ContentfulReferenceLinkJSON[]? relatedMuscleActions;
    public List<string>? relatedActionViews;

    /// <summary>
    /// Each key must match the stored name; a field without a call here would not be mapped.
    /// </summary>
    public void Map(RecordMap map)
    {
        map.Text("id", ref id);
        map.Text("attachmentsTimeline", ref attachmentsTimeline);
        map.Text("bloodSupplyTimeline", ref bloodSupplyTimeline);
        map.Text("innervationTimeline", ref innervationTimeline);
        map.Text("detailsTimeline", ref detailsTimeline);
        map.Links("relatedMuscleActions", ref relatedMuscleActions);
        map.Texts("relatedActionViews", ref relatedActionViews);
    }
}
