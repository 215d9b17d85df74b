/*
 * Rebuilds cross sections on the content service as linked quickviews, and separately renames
 * slices. The first job fetches slices, sections and interface texts, then runs RemakeSection for
 * one section after another. That creates the subviews, then the parents, then the list, because
 * each level stores links to the one before it. A created or found entry is handed on in
 * currentJSON, and the links gather in arrays whose length shows whether a level is complete. A
 * level that falls short ends the work on its section, and the job goes on to the next.
 */
namespace Orvalis.Authoring;

// Each slice of a cross section becomes a subview and a parent that opens on it; each section becomes a list.
public sealed partial class ContentfulUploader
{
    public void RemakeCrossSectionsAsQuickviews() => StartJob(RemakeCrossSectionsAsQuickviewsCoroutine);

    /// <summary>Despite its name, it renames the slices.</summary>
    public void UploadTest() => StartJob(Testthing);

    public IEnumerator RemakeCrossSectionsAsQuickviewsCoroutine()
    {
        Log.Info("RemakeCrossSectionsAsQuickviewsCoroutine - Begin");
        yield return FetchAll(Names.CrossSectionSlice);
        // The map has to be taken before the next fetch, which refills the listing it is built
        // from.
        EntryMap oldSliceDict = ListedBySysID();
        yield return FetchAll(Names.CrossSection);
        List<JsonNode> oldSectionList = Listed();
        yield return FetchAll(Names.UIText);
        EntryMap uiTextDict = ListedBySysID();
        foreach (JsonNode section in Each(oldSectionList))
        {
            Log.Info("Cross section JSON: \n" + section.Indented());
            yield return RemakeSection(
                section, section.Items("slices").ConvertAll(link => oldSliceDict[link.SysID()]), uiTextDict);
        }

        Log.Info("RemakeCrossSectionsAsQuickviewsCoroutine - End");
    }

    /// <summary>Names each slice by the interface text that has its ID.</summary>
    public IEnumerator Testthing()
    {
        yield return FetchAll(Names.CrossSectionSlice);
        foreach (JsonNode slice in Each(Listed()))
        {
            yield return Find(Names.UIText, slice.ID() ?? "");
            // Find leaves its hit in currentJSON, so it is read before another call can replace
            // it. A slice without a text is logged and stays unchanged.
            if (currentJSON is { } text)
            {
                Log.Info("Slice:\n" + slice.SetWhole("name", text.Field("text")).Compact());
                yield return SaveEntry(slice);
            }
            else
            {
                Log.Error("Couldn't find: " + slice.ID());
            }
        }

        Log.Info("Done!");
    }

    private IEnumerator RemakeSection(JsonNode section, List<JsonNode> slices, EntryMap texts)
    {
        string id = section.ID() ?? "";
        JsonNode viewSettings = EntryJson.Link("Entry", settings.Require(ToolSettings.CrossSectionViewSettingsID));
        JsonArray newSubviews = [], newParents = [];
        foreach (JsonNode slice in slices)
        {
            // The axis is cloned because a JsonNode can have only one parent, and this one still
            // belongs to the section. Slice "a1" gets the subview "a1_subview", the ID that
            // firstSubview repeats below.
            yield return PublishSliceView("Subview", newSubviews, ViewOf(slice, "_subview").Set("customData", new JsonObject
            {
                ["axis"] = section.Value("axis")?.DeepClone(),
                ["bottomFlipNameLink"] = LinkedText("bottomFlipNameLink").ID(),
                ["topFlipNameLink"] = LinkedText("topFlipNameLink").ID(),
                ["bottomTimeline"] = slice.TextOf("bottomTimeline"),
                ["topTimeline"] = slice.TextOf("topTimeline"),
                ["limitRotation"] = "true",
                ["sliceViewerImage"] = ScanImage(),
            }).Set("viewSettings", viewSettings));
        }

        // With 5 slices and 4 subviews made, the section ends here and gets neither parents nor
        // list. A section without slices passes both checks and gets a list with no views.
        if (!IsWhole(id, newSubviews, slices.Count))
        {
            yield break;
        }

        foreach (JsonNode slice in slices)
        {
            JsonNode parent = ViewOf(slice, "").CopyWhole(slice, "associatedWords").Copy(slice, "thumbnails");
            // Each parent links to the subviews of all the section's slices; only firstSubview
            // differs with the slice.
            yield return PublishSliceView("Parent view", newParents, parent.Set("customData", new JsonObject
            {
                ["firstSubview"] = slice.ID() + "_subview",
                ["preserveNotepadBetweenSubviews"] = "true",
                ["sliceViewerImage"] = ScanImage(),
            }).Set("subviews", newSubviews).Set("subviewSelectionInterface", "cross_section").Set("viewSettings", viewSettings));
        }

        if (!IsWhole(id, newParents, slices.Count))
        {
            yield break;
        }

        JsonNode list = EntryJson.Named(Names.CrossSectionListPrefix + id)
            .Set("uiText", section.Value("nameLink")).Set("quickviews", newParents);
        Log.Info("New CS List: \n" + list.Indented());
        yield return CreateAndPublish(Names.QuickviewList, list, "Did not get Quickview List entry.");

        // The three texts are looked up while the first subview is being built, so a missing one
        // throws before anything of this section is created.
        JsonNode LinkedText(string field) => texts.Find(section.Value(field).SysID())
            ?? throw new JobStoppedException($"The {field} of the cross section {id} leads to no interface text.");

        // Decided by the English name, case-sensitively: "Knee (Axial)" gives mri_scan, while
        // "Knee (Coronal)" or a missing text gives ct_scan.
        string ScanImage() =>
            LinkedText("nameLink").TextOf("text") is { } name && (name.Contains("(Axial)") || name.Contains("(Sagittal)"))
                ? "mri_scan"
                : "ct_scan";

        // Gender comes from the slice, timeline from the section. The section ID doubles as the
        // scene name, except that an ID such as "pelvis_male_axial" becomes xs_pelvis.
        JsonNode ViewOf(JsonNode slice, string suffix) => EntryJson.Named(slice.ID() + suffix)
            .Copy(slice, "nameLink").CopyWhole(slice, "name").Set("system", "regional")
            .Set("scene", id.Contains("pelvis_male") || id.Contains("pelvis_female") ? "xs_pelvis" : id)
            .Copy(slice, "gender").Copy(section, "timeline").Set("app", settings.Require(ToolSettings.AppName));
    }

    private IEnumerator PublishSliceView(string kind, JsonArray links, JsonNode view)
    {
        Log.Info($"New CS {kind}: \n{view.Indented()}");
        yield return CreateAndLink(Names.Quickview, view, links, "Did not get Cross Section Quickview entry.");
        // A failed create only leaves the array one link short, which the caller finds with
        // IsWhole.
        if (currentJSON is { } created)
        {
            Log.Info($"New CS {kind} Array: \n{links.Indented()}");
            yield return PublishEntry(created);
        }
    }
}
