/*
 * Fills in the links between structures and quickviews: explore views with their icons on the
 * structures, and tracked structures, names and landmark textures on the views. Each job fetches
 * one content type after another, turns each listing into a map or list before the next fetch
 * replaces it, then walks over structures, views or the rows of a CSV table. Nodes are edited in
 * memory and then saved, for structures through SaveExploreView. Some jobs build on others:
 * textures are found by way of explore views already linked, and subviews take over the tracked
 * structures that their parents have.
 */
namespace Orvalis.Authoring;

// Structures get the views that their explore button opens; those views get textures, names and their structure.
public sealed partial class ContentfulUploader
{
    private const string BoneIcon = "subview explore bone";
    private const string DermatomesIcon = "subview dermatomes";
    /// <summary>
    /// Stands in the "Landmark File" column for a bone without a texture. BonesOfTheLinkMap splits
    /// the table into its two sorts of rows by this value.
    /// </summary>
    private const string NoLandmarkFile = "ERROR";

    /// <summary>
    /// Converts nothing itself: it starts the job that links the structures in the skin table to
    /// quickviews that already exist.
    /// </summary>
    public void ConvertLandmarksToQuickviewsButton()
    {
        Log.Info("Convert Landmarks to Quickviews Button");
        StartJob(LinkSkinLandmarkChildren);
    }

    public void AddTrackedStructuresToExploreViews() => StartJob(AddTrackedStructuresToExploreViewsCoroutine);

    public void AddTrackedStructuresToSubviews() => StartJob(AddTrackedStructuresToSubviewsCoroutine);

    /// <summary>
    /// Gives each structure that has exactly one of four older view fields an explore view and an
    /// icon. The landmark views must have been turned into quickviews beforehand, since those are
    /// looked up here under the "qv_" IDs that the conversion gives them.
    /// </summary>
    public IEnumerator ConvertStructureDetailsAndLandmarksToExploreView()
    {
        Log.Info("ConvertStructureDetailsAndLandmarksToExploreView - Begin");
        yield return FetchAll(Names.Structure);
        List<JsonNode> structureList = Listed();
        Log.Info($"Found: {structureList.Count} structures");
        yield return FetchAll(Names.Quickview);
        EntryMap qvDict = PublishedBy("id", Names.Quickview);
        yield return FetchAll(Names.GenericLandmarkView);
        EntryMap genericViews = ListedBySysID();
        yield return FetchAll(Names.BonyLandmarkView);
        EntryMap bonyViews = ListedBySysID();
        yield return FetchAll(Names.DentalLandmarkView);
        EntryMap dentalViews = ListedBySysID();
        yield return FetchAssets();
        EntryMap assetDict = PublishedBy("title", "asset");

        (string Field, string Label, EntryMap? OldViews, string? Icon)[] kinds =
        [
            ("muscleDetailsQuickview", "Muscle Details", null, "subview muscle details"),
            ("landmarkView", "Bony Landmark", bonyViews, BoneIcon),
            ("dentalLandmarkView", "Dental Landmark", dentalViews, "subview dental"),
            ("genericLandmark", "Generic Landmark", genericViews, null),
        ];
        // Structures with none of the four fields drop out here, so they don't reach the error
        // below.
        foreach (JsonNode structure in Each(structureList.Where(structure => kinds.Any(kind => structure.IsSet(kind.Field)))))
        {
            // The pattern matches an array of exactly one element. As the loop lets through only
            // structures with at least one field set, a mismatch means two or more, and no choice
            // is made between them.
            if (Array.FindAll(kinds, kind => structure.IsSet(kind.Field)) is not [var (field, label, oldViews, icon)])
            {
                Log.Error("ERROR. Structure has multiple Explore View Candidates. Structure: " + structure.Compact());
                continue;
            }

            Log.Info($"{label} Structure: {structure.Compact()}");
            JsonNode view = structure.Value(field)!;
            // A kind without old views already refers to a quickview, so its field value is used
            // as it is. Otherwise the link leads to the old view and its ID to the new one:
            // "landmarkview_femur" becomes "qv_landmarkview_femur".
            view = oldViews is null ? view : qvDict["qv_" + oldViews[view.SysID()].ID()];
            // Only the generic kind comes without a fixed icon. Its system was set from the old
            // view's first tag during conversion, so a view tagged neither "brain" nor "dermatome"
            // may have none, and its structure is then skipped.
            icon ??= view.TextOf("system") switch
            {
                "integumentary" => DermatomesIcon,
                "nervous" => "subview cerebral landmarks",
                _ => null,
            };
            if (icon is null)
            {
                Log.Error("ERROR: Could not find file name for icon based on system");
                continue;
            }

            yield return SaveExploreView(structure, view, assetDict[icon], "Edited Structure: ");
        }

        Log.Info("ConvertStructureDetailsAndLandmarksToExploreView - End");
    }

    /// <summary>
    /// Creates a pin view for each bone that the link map lists without a landmark file, and makes
    /// it the bone's explore view. A structure that already has an explore view keeps it, so a
    /// repeated run passes over the bones already linked.
    /// </summary>
    public IEnumerator CreateExploreViewQuickviewsForAttachmentsViews()
    {
        Log.Info("CreateExploreViewQuickviewsForAttachmentsViews - Begin");
        yield return FetchAll(Names.UIText);
        EntryMap uiTextDict = PublishedBy("id", "interface text");
        yield return FetchAssets();
        EntryMap assetDict = PublishedBy("title", "asset");
        yield return FetchAll(Names.Structure);
        EntryMap structureDict = PublishedBy("objectId", Names.Structure);
        foreach ((string reference, _) in BonesOfTheLinkMap(withLandmarkFile: false))
        {
            string boneID = AfterLabel(reference);
            JsonNode structure = structureDict[boneID];
            if (structure.HasField("exploreView"))
            {
                Log.Info("QV already has Explore View: " + structure.Compact());
                continue;
            }

            // The application passes over the first command, and without the second would show pins in mid-air.
            string bone = "{0||isolateViewForStructure|" + boneID + "}{0||e|~" + boneID + "}";
            // For the bone "femur" the timeline starts
            // "{0||isolateViewForStructure|femur}{0||e|~femur}", followed by its pin commands.
            // Icon and text are looked up before the create, so if either lookup throws, no view
            // has been made that no structure opens.
            JsonNode icon = assetDict[BoneIcon], view = EntryJson.Named($"qv_{boneID}_muscle_attachments")
                .Set("timeline", bone + PinCommands(boneID))
                .Set("system", "skeletal")
                .Set("customData", new JsonObject { ["infoBoxTitle"] = "selectedStructureWhenLoaded" })
                .Set("emptySelectionTextLink", MakeEntryLink(uiTextDict["select_pin"]));
            yield return CreateQuickview(view);
            // CreateQuickview leaves the new entry in currentJSON. It has to exist by now, because
            // the structure stores a link to it.
            if (currentJSON is { } created)
            {
                yield return SaveExploreView(structure, created, icon, "Final Structure: ");
            }
            else
            {
                Log.Error("Did not get Muscle Attachments Quickview entry: " + view.ID());
            }
        }

        Log.Info("CreateExploreViewQuickviewsForAttachmentsViews - End");
    }

    /// <summary>
    /// Goes from each bone with a landmark file to its structure, on to the explore view, and gives
    /// that view or its first subview the texture. Bones whose structure has no explore view yet
    /// are logged and passed over, so the jobs that link explore views come first.
    /// </summary>
    public IEnumerator PopulateLandmarksAssets()
    {
        Log.Info("PopulateLandmarksAssets - Begin");
        yield return FetchAll(Names.Quickview);
        // Keyed by system ID, unlike the other maps here, because both explore views and subviews
        // are reached through links.
        EntryMap qvDict = ListedBySysID();
        yield return FetchAll(Names.Structure);
        EntryMap structureDict = PublishedBy("objectId", Names.Structure);
        yield return FetchAssets();
        EntryMap assetDict = PublishedBy("title", "asset");
        foreach ((string reference, string title) in BonesOfTheLinkMap(withLandmarkFile: true))
        {
            if (structureDict[AfterLabel(reference)].Value("exploreView") is not { } link)
            {
                Log.Info("NO EXPLORE QV: " + reference);
                continue;
            }

            JsonNode view = qvDict[link.SysID()];
            Log.Info("ExploreView: " + view.Compact());
            string id = view.ID() ?? "";
            // Lets through parent views such as "qv_landmarkview_femur" but not
            // "qv_landmarkview_femur_bony_landmarks". Subviews get their texture by way of the
            // parent, in GiveLandmarkTexture.
            if (id.Contains("qv_landmarkview") && view.TextOf("system") == "skeletal"
                && !((string[])["qv_dental_view", "_bony_landmarks", "_muscle_attachments"]).Any(id.Contains))
            {
                yield return GiveLandmarkTexture(view, AssetLinks(assetDict, title), qvDict);
            }
            else
            {
                Log.Info("Skipping Non Bone");
            }
        }

        Log.Info("PopulateLandmarksAssets - End");
    }

    /// <summary>
    /// Each row pairs a structure with a quickview by their IDs. The link is set without a look at
    /// the structure's present explore view, so a row replaces whatever was there.
    /// </summary>
    public IEnumerator LinkSkinLandmarkChildren()
    {
        Log.Info("LinkSkinLandmarkChildren - Begin");
        yield return FetchAll(Names.Quickview);
        EntryMap qvDict = PublishedBy("id", Names.Quickview);
        yield return FetchAll(Names.Structure);
        EntryMap structureDict = PublishedBy("objectId", Names.Structure);
        yield return FetchAssets();
        EntryMap assetDict = PublishedBy("title", "asset");
        foreach (CsvRow row in Each(ParseCSV("skinChildLandmarkLink", trim: true)))
        {
            (JsonNode structure, JsonNode view) = (structureDict[row["objId"]], qvDict[row["qvId"]]);
            Log.Info($"Entry - ObjectId: {row["objId"]}, Landmark File: {row["qvId"]}");
            yield return SaveExploreView(structure, view, assetDict[DermatomesIcon], "New Structure: ");
        }

        Log.Info("LinkSkinLandmarkChildren - End");
    }

    public IEnumerator AddNameLinksForLandmarkSubviews()
    {
        Log.Info("AddNameLinksForLandmarkSubviews - Begin");
        yield return FetchAll(Names.UIText);
        EntryMap uiTextDict = PublishedBy("id", "interface text");
        // The callback returns true only where it has set a name, and so tells Rewrite which views
        // have changed.
        yield return Rewrite(Names.Quickview, view =>
        {
            string id = view.ID() ?? "";
            // Gives the first kind, in the order listed, that follows an underscore in the ID.
            // "qv_dental_view_lower_cusps" gives "cusps", which is also the ID of the interface
            // text used as the name.
            string? KindIn(string family, params string[] kinds) =>
                id.Contains(family) ? Array.Find(kinds, kind => id.Contains("_" + kind)) : null;

            string? dental = KindIn("qv_dental_view", "fossae", "surfaces", "standard", "cusps");
            string? bone = KindIn("qv_landmarkview", "bony_landmarks", "muscle_attachments");
            // An ID that fits both families is reported and falls through to false, so the view
            // keeps its name link.
            if (dental is not null && bone is not null)
            {
                Log.Error("ERROR. Quickview is Dental and Bone somehow: " + view.Compact());
            }
            else if ((dental ?? bone) is { } kind)
            {
                view.Set("nameLink", MakeEntryLink(uiTextDict[kind]));
                Log.Info($"New {(dental is null ? "Bone" : "Dental")} Subview: {view.Compact()}");
                return true;
            }

            return false;
        });
        Log.Info("AddNameLinksForLandmarkSubviews - End");
    }

    public IEnumerator AddTrackedStructuresToExploreViewsCoroutine()
    {
        Log.Info("AddTrackedStructuresToExploreViewsCoroutine - Begin");
        yield return FetchAll(Names.Structure);
        // Turns the links round, from structure to view into view to structures. Structures
        // without an explore view gather under the null key, which the loop leaves out.
        ILookup<string?, JsonNode> exploreViewsToStructures =
            Listed().ToLookup(structure => structure.Value("exploreView").SysID());
        yield return FetchAll(Names.Quickview);
        EntryMap views = ListedBySysID();
        List<JsonNode> changed = [];
        foreach (IGrouping<string?, JsonNode> users in exploreViewsToStructures.Where(users => users.Key is not null))
        {
            // A view can track one structure only, so one that several structures open is reported
            // and left as it is.
            if (users.Count() > 1)
            {
                Log.Error($"Quickview {users.Key} has unclear tracked structure.");
            }
            else
            {
                changed.Add(views[users.Key].Set("trackedStructure", MakeEntryLink(users.First())));
            }
        }

        Log.Info("Quickviews to save: " + changed.Count);
        yield return SaveEach(changed);
        Log.Info("AddTrackedStructuresToExploreViewsCoroutine - End");
    }

    public IEnumerator AddTrackedStructuresToSubviewsCoroutine()
    {
        Log.Info("AddTrackedStructuresToSubviewsCoroutine - Start");
        yield return FetchAll(Names.Quickview);
        EntryMap views = ListedBySysID();
        List<JsonNode> changed = [];
        foreach (JsonNode view in Listed())
        {
            // Asked only now: a subview may have got its structure in this very pass, and hands it on.
            if (view.Value("trackedStructure").Has("sys"))
            {
                foreach (JsonNode? link in view.Items("subviews"))
                {
                    // A subview under two parents enters the list twice as the same node, which is
                    // why the count below is taken over distinct ones.
                    changed.Add(views[link.SysID()].Copy(view, "trackedStructure"));
                }
            }
        }

        Log.Info("Quickviews to save: " + changed.Distinct().Count());
        yield return SaveEach(changed);
        Log.Info("AddTrackedStructuresToSubviewsCoroutine - End");
    }

    /// <summary>The rows of one sort, each announced in the log, with the title of the bone's landmark texture.</summary>
    private IEnumerable<(string Reference, string Title)> BonesOfTheLinkMap(bool withLandmarkFile)
    {
        foreach (CsvRow row in Each(ParseCSV("landmarkLinkMap", trim: true)))
        {
            (string reference, string title) = (row["Object ID"], row["Landmark File"].Replace('_', ' '));
            // True asks for rows with a real title, false for those marked ERROR. Underscores have
            // become spaces by now, since the title is matched against asset titles: "femur_map"
            // is looked up as "femur map".
            if (withLandmarkFile == (title != NoLandmarkFile))
            {
                Log.Info($"Entry - ObjectId: {reference}, Landmark File: {title}");
                yield return (reference, title);
            }
        }
    }

    /// <summary>
    /// Sets view and icon together, so that a structure is never saved here with the icon of
    /// another view. The view must already exist on the service, as a link to it is stored; the
    /// label only opens the log line.
    /// </summary>
    private IEnumerator SaveExploreView(JsonNode structure, JsonNode view, JsonNode icon, string label)
    {
        structure.Set("exploreView", MakeEntryLink(view)).Set("exploreViewIcon", MakeAssetLink(icon));
        Log.Info(label + structure.Compact());
        yield return SaveAndKeep(structure);
    }

    private IEnumerator GiveLandmarkTexture(JsonNode view, JsonArray textures, EntryMap views)
    {
        // A view without subviews shows the landmarks itself and takes the texture. Otherwise the
        // first subview is the candidate, which fits ConvertBonyView, where the bony landmarks
        // come before the muscle attachments.
        if (view.ListIn("subviews") is not [var first, ..])
        {
            Log.Info("Add Texture Asset to Current Quickview");
            view.Set("rainbowMaps", textures);
            Log.Info("Final Explore View: " + view.Compact());
            yield return SaveAndKeep(view);
            yield break;
        }

        Log.Info("Add Texture Asset to Subview");
        JsonNode subview = views[first.SysID()];
        // Comparing with true also turns away a subview without an ID, for which the call gives
        // null.
        if (subview.ID()?.Contains("_bony_landmark") != true)
        {
            Log.Info("Incorrect Subview");
            yield break;
        }

        Log.Info("Correct Subview");
        subview.Set("rainbowMaps", textures);
        Log.Info("Final Bony Subview: " + subview.Compact());
        yield return SaveAndKeep(subview);
    }
}
