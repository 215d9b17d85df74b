/*
 * Gives quickviews their link to a settings record, and separately reports timelines whose
 * structure IDs would change under the legacy mapping. For the links, ViewSettingsRule picks a
 * kind for each view and adjusts its custom data, and the kind leads to the record by ID. The
 * report changes and saves nothing.
 */
using Orvalis.Views;

namespace Orvalis.Authoring;

// Every view gets its record of feature flags; a report lists the timelines that name retired structures.
public sealed partial class ContentfulUploader
{
    public void LinkQuickviewsToSettings() => StartJob(LinkQuickviewsToSettingsCoroutine);

    public void UpdateStructureIDsInQuickviewTimelines() => StartJob(UpdateStructureIDsInQuickviewTimelinesCoroutine);

    public IEnumerator LinkQuickviewsToSettingsCoroutine()
    {
        Log.Info("LinkQuickviewsToSettingsCoroutine - Begin");
        yield return FetchAll(Names.Quickview);
        List<JsonNode> qvList = Listed();
        yield return FetchAll(Names.ViewSettings);
        EntryMap settingsDict = ListedBy("id", "record of view settings");
        foreach (JsonNode view in Each(qvList))
        {
            // Apply names the kind and also edits the view's custom data, so this one save stores
            // both. A kind of "landmark" looks up the prefix followed by "landmark", so a record
            // must exist for each kind the rule can answer.
            yield return SaveEntry(
                view.Set("viewSettings", MakeEntryLink(settingsDict[Names.ViewSettingsPrefix + ViewSettingsRule.Apply(view)])));
        }

        Log.Info("LinkQuickviewsToSettingsCoroutine - End");
    }

    /// <summary>Only reports; nothing is sent.</summary>
    public IEnumerator UpdateStructureIDsInQuickviewTimelinesCoroutine()
    {
        Log.Info("UpdateStructureIDsInQuickviewTimelinesCoroutine - Begin");
        yield return FetchAll(Names.Quickview);
        Log.Info($"let's look at {currentJSONList.Count} quickviews");
        StringBuilder summary = new("I'd like to update these views:\n"), detail = new("Affected Entries:\n");
        foreach (JsonNode view in currentJSONList)
        {
            // The pattern "is var after" fits any value and only names the mapped text. A view
            // without a timeline, or with one the mapping leaves alone, is not reported.
            if (view.TextOf("timeline") is { } before
                && LegacyQuickviewConverter.MapUpdatedStructureIDsInTimeline(before) is var after && after != before)
            {
                summary.Append(CultureInfo.InvariantCulture, $"{view.ID()}\n");
                detail.Append(CultureInfo.InvariantCulture, $"Entry: {view.ID()}\nBefore: {before}\nAfter: {after}\n\n");
            }
        }

        Log.Info(summary.ToString());
        Log.Info(detail.ToString());
        Log.Info("UpdateStructureIDsInQuickviewTimelinesCoroutine - End");
    }
}
