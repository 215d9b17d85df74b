/*
 * Moves muscle content into quickviews through separate jobs, each a coroutine that fetches
 * listings, builds lookup maps and then sends entries one by one. The jobs build on each other
 * through IDs: action quickviews must exist before muscle details can link to them, and those
 * links are then copied into the details quickviews, which keep the ID of their source. Structures
 * are pointed at the details quickviews last, once these are published. Another job rewrites
 * finger bone commands in the timelines of muscle details and quizzes.
 */
namespace Orvalis.Authoring;

// Muscle actions and muscle details become quickviews, linked to each other and to their structures.
public sealed partial class ContentfulUploader
{
    private const string MuscleViewPrefix = "qv_muscle_";

    /// <summary>
    /// The order matters: MuscleSubviews reads these fields by position, 0 for attachments, 1 for
    /// blood supply, 2 for innervation and 3 for details.
    /// </summary>
    private static readonly string[] MuscleTimelines =
        ["attachmentsTimeline", "bloodSupplyTimeline", "innervationTimeline", "detailsTimeline"];

    /// <summary>The two groups of finger bones, and the five fingers that take the place of each.</summary>
    private static readonly (string Group, string[] Fingers)[] FingerBones =
    [
        ("000810", ["000822", "000826", "000818", "000814", "000811"]),
        ("000760", ["000776", "000772", "000768", "000764", "000761"]),
    ];

    public void CreateMuscleActionQuickviewsButton() => StartJob(CreateMuscleActionQuickviews);

    public void LinkMuscleDetailsToMuscleActionQuickviewsButton() => StartJob(LinkMuscleDetailsToMuscleActionQuickviews);

    /// <summary>Despite its name, it creates nothing.</summary>
    public void CreateMuscleDetailsQuickviewsButton() => StartJob(UpdateMuscleDetailsQuickviewsThumbnailCustomData);

    public void FixFingerBones() => StartJob(FixFingerBonesCoroutine);

    /// <summary>
    /// The new ID is "qv_" plus the ID of the action. LinkMuscleDetailsToMuscleActionQuickviews
    /// builds the same key to find the view again, so the two must change together.
    /// </summary>
    public IEnumerator CreateMuscleActionQuickviews()
    {
        Log.Info("CreateMuscleActionQuickviews - Begin");
        yield return FetchAll(Names.MuscleAction);
        foreach (JsonNode action in Each(Listed()))
        {
            yield return CreateEntry(Names.Quickview, EntryJson.Named("qv_" + action.ID())
                .Copy(action, "nameLink").CopyWhole(action, "name").Copy(action, "timeline", "infoLink")
                .CopyWhole(action, "associatedWords").Copy(action, "associatedStructures", "thumbnails")
                .Set("gender", "both").Set("system", "muscular"));
        }

        Log.Info("CreateMuscleActionQuickviews - End");
    }

    /// <summary>
    /// Run this after CreateMuscleActionQuickviews, because it finds the action views by the IDs
    /// given there, and before CreateMuscleDetailsQuickviews, which copies the relatedActionViews
    /// field filled here.
    /// </summary>
    public IEnumerator LinkMuscleDetailsToMuscleActionQuickviews()
    {
        Log.Info("LinkMuscleDetailsToMuscleActionQuickviews - Begin");
        yield return FetchAll(Names.MuscleDetailsView);
        // Listed reads the latest listing, so the result is kept here before the next FetchAll
        // replaces it.
        List<JsonNode> details = Listed();
        yield return FetchAll(Names.Quickview);
        EntryMap views = ListedBy("id", Names.Quickview);
        yield return FetchAll(Names.MuscleAction);
        EntryMap actions = ListedBySysID();
        foreach (JsonNode muscle in Each(details))
        {
            // Each link is followed in three steps: its system ID gives the action, the action's
            // ID gets "qv_" in front, and that key gives the quickview. An action without a
            // quickview yields null, which OfType drops, so three actions with one view missing
            // give two links.
            JsonArray links = EntryJson.ArrayOf(muscle.Items("relatedMuscleActions")
                .Select(link => views.Find("qv_" + actions.Find(link.SysID()).ID())).OfType<JsonNode>().Select(MakeEntryLink));
            // With no link found the muscle is not saved, and its stored relatedActionViews stay
            // as they are.
            if (links.Count > 0)
            {
                yield return SaveEntry(muscle.Set("relatedActionViews", links));
            }
        }

        Log.Info("LinkMuscleDetailsToMuscleActionQuickviews - End");
    }

    /// <summary>
    /// Builds one main quickview with four subviews for each muscle details view. The subviews go
    /// first, because the main view holds links to them and a link needs an entry that exists.
    /// </summary>
    public IEnumerator CreateMuscleDetailsQuickviews()
    {
        Log.Info("CreateMuscleDetailsQuickviews - Begin");
        yield return FetchAll(Names.MuscleDetailsView);
        List<JsonNode> details = Listed();
        yield return FetchAll(Names.UIText);
        EntryMap texts = PublishedBy("id", "interface text");
        yield return FetchAssets();
        EntryMap assets = PublishedBy("title", "asset");
        foreach (JsonNode muscle in Each(details))
        {
            // The main quickview takes over this ID unchanged, and CopyStructureMuscleDetailsToQv
            // relies on that to get from a details view to its quickview.
            string id = muscle.RequireText("id");
            Log.Info("Creating Quickview for Muscle Details View: " + id);
            JsonNode main = EntryJson.Named(id)
                .Set("relatedContentQuickviews", muscle.Value("relatedActionViews"))
                .Set("customData", new JsonObject
                {
                    ["infoBoxTitle"] = "selectedStructureWhenLoaded",
                    ["preserveNotepadBetweenSubviews"] = "true",
                })
                .Set("gender", "both").Set("system", "muscular").Set("subviewSelectionInterface", "big_icons");
            (string Label, JsonNode View)[] subviews = [.. MuscleSubviews(muscle, id, texts, assets)];
            foreach ((string label, JsonNode subview) in subviews)
            {
                Log.Info($"{label} Entry: {subview.Compact()}");
                // The list handed over belongs to the main view itself, so links added to it
                // become part of the entry that is sent later.
                yield return CreateAndLink(
                    Names.Quickview, subview, main.ListIn("subviews"), $"Did not get {label} subview entry: {subview.ID()}");
            }

            // The links are checked against the number of subviews, four, before the main view is
            // sent. If one could not be created, the muscle gets no main view, while subviews
            // created before that remain.
            if (IsWhole(id, main.ListIn("subviews"), subviews.Length))
            {
                Log.Info("Created MD Entry: " + main.Compact());
                yield return CreateEntry(Names.Quickview, main);
            }
        }

        Log.Info("CreateMuscleDetailsQuickviews - End");
    }

    public IEnumerator UpdateMuscleDetailsQuickviewsThumbnailCustomData()
    {
        Log.Info("UpdateMuscleDetailsQuickviewsThumbnailCustomData - Begin");
        // The first ID is used for the up state and the second for the down state, so the setting
        // needs at least two entries.
        string[] icons = settings.RequireList(ToolSettings.DetailsIconIDs);
        yield return Rewrite(Names.Quickview, view =>
        {
            // Comparing with true also skips a view without an ID, where the result is null.
            // "qv_muscle_x_details" passes, while the main view "qv_muscle_x" does not.
            if (view.ID()?.Contains("_details") != true)
            {
                return false;
            }

            Log.Info("Quickview: " + view.Compact());
            (view.CustomData()["thumbUpStateIcon"], view.CustomData()["thumbDownStateIcon"]) = (icons[0], icons[1]);
            Log.Info("Edited QV: " + view.Compact());
            return true;
        });
        Log.Info("UpdateMuscleDetailsQuickviewsThumbnailCustomData - End");
    }

    /// <summary>
    /// Gives each structure that has a muscle details view a link to the quickview with the same
    /// ID. The quickviews are looked up among published entries, so they must be created and
    /// published beforehand.
    /// </summary>
    public IEnumerator CopyStructureMuscleDetailsToQv()
    {
        Log.Info("CopyStructureMuscleDetailsToQv - Begin");
        yield return FetchAll(Names.Quickview);
        EntryMap views = PublishedBy("id", Names.Quickview);
        yield return FetchAll(Names.MuscleDetailsView);
        EntryMap details = ListedBySysID();
        yield return Rewrite(Names.Structure, structure =>
        {
            // A reference can also be stored as the text "null", which counts as no reference.
            if (!structure.IsSet("muscleDetailsView") || structure.TextOf("muscleDetailsView") == "null")
            {
                return false;
            }

            Log.Info("Updating Structure: " + structure.TextOf("objectId"));
            // The structure's link gives a system ID, that gives the details view, and the ID of
            // the details view is the key of the quickview.
            structure.Set(
                "muscleDetailsQuickview", MakeEntryLink(views[details[structure.Value("muscleDetailsView").SysID()].ID()]));
            return true;
        });
        Log.Info("CopyStructureMuscleDetailsToQv - End");
    }

    public IEnumerator FixFingerBonesCoroutine()
    {
        Log.Info("FixFingerBonesCoroutine - Begin");
        Log.Info("FixFingerBonesCoroutine - Muscle Details - Begin");
        // The function given to Rewrite changes the entry in place and answers whether it needs
        // saving, so entries without a group command are left alone.
        yield return Rewrite(Names.MuscleDetailsView, view =>
            NameEachFinger(view, MuscleTimelines, "Updating Muscle Details View: "));
        Log.Info("FixFingerBonesCoroutine - Muscle Details - End");
        Log.Info("FixFingerBonesCoroutine - Quizzes - Begin");
        yield return Rewrite(Names.Quiz, quiz => NameEachFinger(quiz, ["timeline"], "Updating Quiz: "));
        Log.Info("FixFingerBonesCoroutine - Quizzes - End");
        Log.Info("FixFingerBonesCoroutine - End");
    }

    /// <summary>
    /// Replaces commands for a whole group of finger bones by one command for each finger, in the
    /// English text of the given fields. Answers whether any field changed.
    /// </summary>
    private static bool NameEachFinger(JsonNode entry, string[] timelineFields, string label)
    {
        static string Fix(string timeline)
        {
            foreach (string command in (string[])["{0||e|~", "{0||t|~"])
            {
                // The closing brace is part of the match, so only a command that ends right after
                // the group ID is replaced. For the first group, "{0||e|~000810}" becomes
                // "{0||e|~000822}{0||e|~000826}" and so on, through to "{0||e|~000811}".
                string Naming(params string[] ids) => string.Concat(ids.Select(id => command + id + "}"));
                timeline = FingerBones.Aggregate(
                    timeline, (text, bones) => text.Replace(Naming(bones.Group), Naming(bones.Fingers)));
            }

            return timeline;
        }

        bool hasChanged = false;
        foreach (string field in timelineFields)
        {
            // The operator |= calls ChangeText for each field even after an earlier one has
            // changed, whereas || would stop at the first change.
            hasChanged |= ChangeText(entry, field, Languages.English, Fix);
        }

        if (hasChanged)
        {
            Log.Info(label + entry.ID());
        }

        return hasChanged;
    }

    /// <summary>
    /// Builds the four subviews in the order in which the main view will list them. Nothing is sent
    /// here; the caller creates them.
    /// </summary>
    private static (string Label, JsonNode View)[] MuscleSubviews(JsonNode muscle, string id, EntryMap texts, EntryMap assets)
    {
        // Cuts off the ten characters of the prefix, so "qv_muscle_x" gives "x". The result is
        // used in the pin commands and not in the IDs of the subviews.
        string objectID = id.Contains(MuscleViewPrefix) ? id[MuscleViewPrefix.Length..] : "ID ERROR";
        Log.Info("Obj ID for Pins and Paint: " + objectID);
        // A missing timeline is null here. Joined with the pin commands it counts as empty text,
        // so attachments and details still get their pins, while blood supply and innervation pass
        // the null on.
        string?[] timelines = [.. MuscleTimelines.Select(field => muscle.TextOf(field))];
        return
        [
            ("Attachments",
                Subview("attachments", timelines[0] + PinCommands(objectID), Tinted("infobox_icons"), "subview attachments")),
            ("Blood Supply", Subview("blood_supply", timelines[1], Tinted("blood_supply"), "subview blood supply")),
            ("Innervation", Subview("innervation", timelines[2], Tinted("innervation"), "subview innervation")),
            ("Details", Subview("details", timelines[3] + PinCommands(objectID),
                StateIcons("subview_details_up", "subview_details_down"), "subview details up", "subview details down")),
        ];

        static JsonObject Tinted(string colorID) => new() { ["thumbUpStateColor"] = colorID, ["thumbDownStateColor"] = "white" };

        // The kind serves two purposes: as a suffix of the ID, and without underscores as the key
        // of the label, so "blood_supply" looks up "bloodsupply". ViewSettingsRule recognises
        // these subviews by the same suffixes, so a renamed kind must be changed there too.
        JsonNode Subview(string kind, string? timeline, JsonObject customData, params string[] thumbnails) =>
            EntryJson.Named($"{id}_{kind}").Set("nameLink", MakeEntryLink(texts[kind.Replace("_", "")])).Set("system", "muscular")
                .Set("timeline", timeline).Set("thumbnails", AssetLinks(assets, thumbnails)).Set("customData", customData);
    }
}
