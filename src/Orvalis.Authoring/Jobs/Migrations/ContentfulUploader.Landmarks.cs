/*
 * Runs the conversions of older landmark data in two stages: the landmarks first, then the views,
 * because a new view links to generic landmarks that must already exist under the old IDs. The
 * bony and dental jobs share ConvertLandmarks and ConvertLandmarkViews, which fetch and loop and
 * take the differing step as a delegate. Views made of several parts end in CreateWithSubviews,
 * which creates the parts, collects their links in the parent and creates the parent last.
 */
using Orvalis.Overlays;

namespace Orvalis.Authoring;

// Bony and dental landmarks become generic ones, and landmark views become quickviews. Nothing here is published.
public sealed partial class ContentfulUploader
{
    private const string BonyViewPrefix = "landmarkview_";

    /// <summary>
    /// The order counts twice: it is the order of the subviews in the parent, and a kind's index
    /// here is also its index among the parts in ConvertDentalView.
    /// </summary>
    private static readonly string[] DentalKinds = ["fossae", "cusps", "surfaces", "standard"];

    public IEnumerator ConvertBonyLandmarksToGenericLandmarks() => ConvertLandmarks(
        nameof(ConvertBonyLandmarksToGenericLandmarks), Names.BonyLandmark, (made, old) => made.CopyWhole(old, "text"));

    public IEnumerator ConvertDentalLandmarksToGenericLandmarks() => ConvertLandmarks(
        nameof(ConvertDentalLandmarksToGenericLandmarks), Names.DentalLandmark,
        (made, old) => made.Copy(old, "type", "definition"));

    public IEnumerator ConvertGenericLandmarkViewsToQuickviews()
    {
        Log.Info("ConvertGenericLandmarkViewsToQuickviews - Begin");
        yield return FetchAll(Names.GenericLandmarkView);
        foreach (JsonNode view in Each(Listed()))
        {
            Log.Info("Landmark View: " + view.Compact());
            JsonNode made = EntryJson.Named("qv_" + view.ID()).Copy(view, "timeline", "scene", "gender");
            // Only the first tag is looked at: "brain" gives "nervous", "dermatome" gives
            // "integumentary". With another tag or none the system stays unset.
            if (view.Items("tags").FirstOrDefault().Text() is var tag and ("dermatome" or "brain"))
            {
                made.Set("system", tag == "brain" ? "nervous" : "integumentary");
            }

            // These nodes already link to generic landmarks, so they carry over as they are; two
            // of the three fields only change their names.
            yield return CreateQuickview(made
                .Set("genericLandmarkNodes", view.Value("nodes"))
                .Set("objectsToReceiveRainbowMap", view.Value("objectsToReceiveMap"))
                .Copy(view, "rainbowMaps"));
        }

        Log.Info("ConvertGenericLandmarkViewsToQuickviews - End");
    }

    public IEnumerator ConvertBonyLandmarkViewsToQuickviews() => ConvertLandmarkViews(
        nameof(ConvertBonyLandmarkViewsToQuickviews), Names.BonyLandmark, Names.BonyLandmarkView, ConvertBonyView);

    public IEnumerator ConvertDentalLandmarkViewsToQuickviews() => ConvertLandmarkViews(
        nameof(ConvertDentalLandmarkViewsToQuickviews), Names.DentalLandmark, Names.DentalLandmarkView, ConvertDentalView);

    /// <summary>
    /// Returns a new object on each call, so that no two views share a node.
    /// </summary>
    private static JsonObject KeepsNotes() => new() { ["preserveNotepadBetweenSubviews"] = "true" };

    /// <summary>
    /// The word must not be empty, as its first character is read; the kinds passed in are
    /// constants.
    /// </summary>
    private static string Capitalised(string word) => char.ToUpperInvariant(word[0]) + word[1..];

    /// <summary>
    /// Leaves the created entry in currentJSON, where the job for muscle attachments picks it up.
    /// </summary>
    private IEnumerator CreateQuickview(JsonNode view)
    {
        Log.Info("New Quickview: " + view.Compact());
        yield return CreateEntry(Names.Quickview, view);
    }

    private IEnumerator ConvertLandmarks(string job, string contentType, Action<JsonNode, JsonNode> copyOwnFields)
    {
        Log.Info(job + " - Begin");
        yield return FetchAll(contentType);
        foreach (JsonNode old in Each(Listed()))
        {
            Log.Info("Landmark: " + old.Compact());
            // The new landmark keeps the old one's ID. LandmarkSources.LinkFor depends on that
            // when the views are converted.
            JsonNode made = EntryJson.Named(old.ID()).CopyWhole(old, "name")
                .Copy(old, "red", "green", "blue", "latinName", "pronunciation");
            copyOwnFields(made, old);
            Log.Info("New Generic Landmark: " + made.Compact());
            yield return CreateEntry(Names.GenericLandmark, made);
        }

        Log.Info(job + " - End");
    }

    private IEnumerator ConvertLandmarkViews(string job, string landmarkType, string viewType,
        Func<JsonNode, LandmarkSources, IEnumerator> convert)
    {
        Log.Info(job + " - Begin");
        yield return FetchAll(Names.GenericLandmark);
        // Two keys are needed: a view refers to its old landmark by system ID, and that landmark's
        // own ID then leads to the generic one.
        EntryMap generic = ListedBy("id", "generic landmark");
        yield return FetchAll(landmarkType);
        EntryMap old = ListedBySysID();
        yield return FetchAssets();
        var sources = new LandmarkSources(generic, old, PublishedBy("title", "asset"));
        yield return FetchAll(viewType);
        foreach (JsonNode view in Each(Listed()))
        {
            yield return convert(view, sources);
        }

        Log.Info(job + " - End");
    }

    private IEnumerator ConvertBonyView(JsonNode view, LandmarkSources sources)
    {
        Log.Info("Bony Landmark View: " + view.Compact());
        string landmarkId = view.ID() ?? "", id = "qv_" + landmarkId;
        // Unpublished views are passed over here, whereas the dental conversion takes them all.
        if (!view.IsPublished())
        {
            Log.Info("Skipping: " + landmarkId);
            yield break;
        }

        // The range below would throw on an ID shorter than the prefix's 13 characters and end the
        // job; this way only the one view is lost.
        if (landmarkId.Length < BonyViewPrefix.Length)
        {
            Log.Error($"The view ID \"{landmarkId}\" names no bone, so the view is skipped.");
            yield break;
        }

        // From "landmarkview_femur" come the bone ID "femur" and the quickview ID
        // "qv_landmarkview_femur". Whether a pin file exists for the bone decides the result: two
        // subviews under a parent, or one plain view that holds the landmarks itself.
        string boneID = landmarkId[BonyViewPrefix.Length..], pins = PinSetJSON.bonePinsPath + boneID;
        bool hasPins = Project.LocateResource(pins) is not null;
        Log.Info($"Pins Path: {Path.Join(Project.ResourceFolder, pins)} exists: {hasPins}");
        JsonArray nodes = EntryJson.ArrayOf(view.Items("nodes").Select(link => sources.LinkFor(sources.Old[link.SysID()])));
        JsonNode parent = EntryJson.Named(id).Set("system", "skeletal");
        if (!hasPins)
        {
            yield return CreateQuickview(parent.Copy(view, "timeline").Set("genericLandmarkNodes", nodes));
            yield break;
        }

        // Both are built before either is created, so that a missing thumbnail leaves no half of a view behind.
        string[] icons = settings.RequireList(ToolSettings.BonyIconIDs);
        (string Label, JsonNode View)[] parts =
        [
            ("Bony Landmark Subview", EntryJson.Named(id + "_bony_landmarks").Copy(view, "timeline")
                .Set("thumbnails", AssetLinks(sources.Assets, "subview bony landmarks up", "subview bony landmarks down"))
                .Set("customData", StateIcons(icons[0], icons[1]))
                .Set("genericLandmarkNodes", nodes)),
            ("Muscle Attachments Subview", EntryJson.Named(id + "_muscle_attachments")
                .Set("timeline", view.TextOf("timeline") + PinCommands(boneID))
                .Set("thumbnails", AssetLinks(sources.Assets, "subview muscle attachments up", "subview muscle attachments down"))
                .Set("customData", StateIcons(icons[2], icons[3]))),
        ];
        // The bony part has to stay first, since GiveLandmarkTexture looks only at a parent's
        // first subview.
        yield return CreateWithSubviews(
            parent.Set("customData", KeepsNotes()).Set("subviewSelectionInterface", "toggle_buttons"), parts);
    }

    private IEnumerator ConvertDentalView(JsonNode view, LandmarkSources sources)
    {
        Log.Info("Dental Landmark View: " + view.Compact());
        string id = "qv_" + view.ID();
        (string Label, JsonNode View)[] parts = [.. DentalKinds.Select(kind =>
        {
            // Cusps and surfaces share one "down" picture: "subview cusps up" goes with "subview
            // cusps surfaces down". The icon names in customData follow the same pattern with
            // underscores.
            string down = kind is "cusps" or "surfaces" ? "cusps surfaces" : kind;
            return (Capitalised(kind), EntryJson.Named($"{id}_{kind}").Copy(view, "timeline", "scene").Set("system", "skeletal")
                .Set("thumbnails", AssetLinks(sources.Assets, $"subview {kind} up", $"subview {down} down"))
                .Set("customData", StateIcons($"subview_{kind}_up", $"subview_{down.Replace(' ', '_')}_down"))
                .Set("genericLandmarkNodes", new JsonArray()));
        })];

        // The parts are already built, each with an empty node list, and are filled in place here.
        // They must be complete before CreateWithSubviews sends them.
        foreach (JsonNode landmark in view.Items("nodes").Select(link => sources.Old[link.SysID()]))
        {
            Log.Info("Dental Landmark: " + landmark.Compact());
            JsonNode link = sources.LinkFor(landmark);
            Log.Info("Landmark Link: " + link.Compact());
            // A missing or unknown type gives -1 and the landmark is only logged. "cusps" gives 1,
            // and so the second part.
            if (Array.IndexOf(DentalKinds, landmark.TextOf("type")) is var kind and >= 0)
            {
                Log.Info("Adding to " + parts[kind].Label);
                parts[kind].View.ListIn("genericLandmarkNodes").Add(link);
            }
            else
            {
                Log.Error("No Type Found for field value: " + landmark.TextOf("type"));
            }
        }

        JsonNode parent = EntryJson.Named(id).Copy(view, "scene").Set("customData", KeepsNotes()).Set("gender", "both")
            .Set("system", "skeletal").Set("subviewSelectionInterface", "big_icons");
        yield return CreateWithSubviews(parent, parts);
    }

    private IEnumerator CreateWithSubviews(JsonNode parent, (string Label, JsonNode View)[] subviews)
    {
        foreach ((string label, JsonNode subview) in subviews)
        {
            Log.Info($"{label} Quickview: {subview.Compact()}");
            // CreateAndLink adds to the parent's own list, so the parent needs no further step
            // before it is created.
            yield return CreateAndLink(
                Names.Quickview, subview, parent.ListIn("subviews"), $"Did not get {label} entry: {subview.ID()}");
        }

        // If 3 of 4 dental parts were made, the parent is not created, while the 3 subviews remain
        // on the service.
        if (IsWhole(parent.ID(), parent.ListIn("subviews"), subviews.Length))
        {
            yield return CreateQuickview(parent);
        }
    }

    /// <summary>Whether all that an entry is to link to has been made. Without that it is not made, and the log says so.</summary>
    private static bool IsWhole(string? id, JsonArray links, int expected)
    {
        if (links.Count < expected)
        {
            Log.Error($"{id} was not made, since only {links.Count} of its {expected} views were.");
        }

        return links.Count >= expected;
    }

    /// <summary>
    /// Holds the maps that all views of one job share: generic landmarks by ID, old ones by system
    /// ID, assets by title.
    /// </summary>
    private sealed record LandmarkSources(EntryMap Generic, EntryMap Old, EntryMap Assets)
    {
        /// <summary>To the generic landmark that has the old one's ID.</summary>
        public JsonNode LinkFor(JsonNode oldLandmark) => MakeEntryLink(Generic[oldLandmark.ID()]);
    }
}
