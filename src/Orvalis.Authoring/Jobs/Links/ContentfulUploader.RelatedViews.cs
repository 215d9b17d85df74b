/*
 * Fetches structures, quickviews and animations, maps the published ones by system ID, and adds to
 * structures the links back to the quickviews that name them. Lists shipped in the project's
 * resources decide which quickviews and structures take part. A first pass changes structures in
 * memory and collects those that gained a link; a second has Regroup rebuild each one's list by
 * kind and ID, then saves it. AddLink and the field name relatedContent also serve the imports
 * from the project's files.
 */
namespace Orvalis.Authoring;

// Each view that the application ships becomes related content of the structures that it names.
public sealed partial class ContentfulUploader
{
    private const string RelatedContent = "relatedContent";
    private const float SecondsAfterEachStructure = 0.5f;

    /// <summary>Linking logs whole entries; after so many the window gets a frame.</summary>
    private const int LinksInOneFrame = 100;

    /// <summary>In the order of a muscle's list. Other structures have the first two the other way round.</summary>
    private enum RelatedKind
    {
        /// <summary>
        /// Regroup sorts by the numeric values, so moving a member changes the order of the lists
        /// that are saved.
        /// </summary>
        MuscleAction,
        Microanatomy,
        AnatomyView,
        CrossSection,
        Animation,
    }

    public void UI_LinkStructureRelatedContentFromQuickviewsButton() => StartJob(LinkStructureRelatedContentFromQuickviews);

    public IEnumerator LinkStructureRelatedContentFromQuickviews()
    {
        // Reads currentJSONList as the last FetchAll left it, so it has to be called before the
        // next fetch.
        EntryMap Published(string what) =>
            new EntryMap($"published {what} with the ID").Fill(currentJSONList.Where(EntryJson.IsPublished), EntryJson.SysID);

        Log.Info("LinkStructureRelatedContentFromQuickviews - Start");
        yield return FetchAll(Names.Structure);
        EntryMap structureDict = Published(Names.Structure);
        // This fetch is used twice: the list is walked for links to structures, and the map of
        // published views lets Regroup tell views from animations.
        yield return FetchAll(Names.Quickview);
        (List<JsonNode> qvList, EntryMap qvDict) = (Listed(), Published(Names.Quickview));
        yield return FetchAll(Names.Animation);
        EntryMap animDict = Published(Names.Animation);

        List<JsonNode?> shippedViews = [.. ReadShippedList(ContentPaths.Quickviews, "QV", list => list)];
        Log.Info("Number of Menu QVs: " + shippedViews.Count);
        HashSet<string?> appQuickviewIDs = [.. shippedViews.Select(EntryJson.SysID)];
        Log.Info("Total Number of App Qvs: " + appQuickviewIDs.Count);
        HashSet<string?> appStructureIDs =
        [
            .. ReadShippedList(ContentPaths.Structures(Languages.English), "Structures", list => list.Member("structures"))
                .Select(EntryJson.SysID),
        ];
        Log.Info("Total Number of App Structures: " + appStructureIDs.Count);

        List<JsonNode> gainers = [];
        foreach ((int index, (JsonNode view, JsonNode? link)) in Each(qvList)
            .SelectMany(view => StructureLinksOf(view, appQuickviewIDs), (view, link) => (view, link)).Index())
        {
            // The lookup comes before the test for shipped structures, because the skipped ones
            // are logged in full too.
            JsonNode structure = structureDict[link.SysID()];
            if (!appStructureIDs.Contains(link.SysID()))
            {
                Log.Info("SKIPPING OUT OF APP STRUCTURE: " + structure.Indented());
            }
            else if (AddRelatedView(structure, view))
            {
                gainers.Add(structure);
            }

            // The index counts links and not views, and skipped links count as well: the frames
            // come after links 100, 200 and so on.
            if ((index + 1) % LinksInOneFrame == 0)
            {
                yield return null;
            }
        }

        // A structure that several views name is in the list once for each new link. The
        // references come from one map, so Distinct leaves a single save for each structure.
        List<JsonNode> structuresToUpdate = [.. gainers.Distinct()];
        Log.Info("Number of Structures to Update: " + structuresToUpdate.Count);
        foreach (JsonNode structure in Each(structuresToUpdate))
        {
            Log.Info("Updating Structure: " + structure.Indented());
            // Regroup throws on a link that it can't place. The job then stops between two saves,
            // and the structures handled before stay saved.
            Regroup(structure, qvDict, animDict);
            Log.Info("FINAL Updated Structure: " + structure.Indented());
            yield return SaveEntry(structure);
            yield return Wait.Seconds(SecondsAfterEachStructure);
        }

        Log.Info("LinkStructureRelatedContentFromQuickviews - End");
    }

    private static List<JsonNode?> StructureLinksOf(JsonNode view, HashSet<string?> shipped)
    {
        // A view that isn't shipped, or that is a quiz, gives no links. KindOf depends on quizzes
        // staying out of the lists, and throws when it meets one.
        if (!shipped.Contains(view.SysID()) || view.HasField("quizQuestions"))
        {
            Log.Info($"SKIPPING {(shipped.Contains(view.SysID()) ? "QUIZ" : "OUT OF APP QV")}: {view.Indented()}");
            return [];
        }

        List<JsonNode?> links = view.Items("associatedStructures");
        if (view.HasField("associatedStructures"))
        {
            Log.Info("Found QV Associated Structures: " + view.Indented());
            Log.Info("Num of Associated Structures: " + links.Count);
        }

        return links;
    }

    private static bool AddRelatedView(JsonNode structure, JsonNode view)
    {
        Log.Info("Checking Structure: " + structure.Indented());
        if (!structure.HasField(RelatedContent))
        {
            Log.Info("Making new related content field");
        }

        Log.Info("Checking for existing qv: " + view.SysID());
        // AddLink does both the test and the change; the lines around it only log. A structure
        // that gains nothing is not regrouped either, so its list keeps the order it had.
        bool isNew = AddLink(structure, RelatedContent, view);
        Log.Info(isNew ? "UPDATED Structure: " + structure.Indented() : "Already contains related content: " + view.SysID());
        return isNew;
    }

    /// <summary>Unless the list has it already.</summary>
    private static bool AddLink(JsonNode entry, string field, JsonNode target)
    {
        // Because of this test a second run over the same data adds nothing, and the result says
        // whether the entry needs saving.
        bool isNew = !entry.Items(field).LinksTo(target);
        if (isNew)
        {
            entry.ListIn(field).Add(MakeEntryLink(target));
        }

        return isNew;
    }

    /// <summary>
    /// Rebuilds the list from the entries behind its links. Each link ends up in one group or stops
    /// the job, so the new list is as long as the old one. Views are sorted by ID within their
    /// kind, while animations keep the order of the old list.
    /// </summary>
    private static void Regroup(JsonNode structure, EntryMap views, EntryMap animations)
    {
        List<JsonNode?> links = structure.Items(RelatedContent);
        Log.Info("SORT RELATED CONTENT");
        Log.Info("Number of Related Content Links: " + links.Count);
        Dictionary<RelatedKind, List<JsonNode>> groups =
            Enum.GetValues<RelatedKind>().ToDictionary(kind => kind, _ => new List<JsonNode>());
        foreach (string? id in links.Select(EntryJson.SysID))
        {
            // An ID that is not a published view has to be a published animation. A link to an
            // unpublished entry therefore stops the job as well.
            if (views.Find(id) is { } view)
            {
                Log.Info("Quickview Related Content: " + view.Indented());
                InsertByID(groups[KindOf(view)], view);
            }
            else
            {
                groups[RelatedKind.Animation]
                    .Add(animations.Find(id) ?? throw new JobStoppedException("Unexpected Content Type: " + id));
                Log.Info("Animation Related Content");
            }
        }

        Log.Info("Expected Number of Related Content Links: " + links.Count);
        Log.Info("Num Muscle Actions: " + groups[RelatedKind.MuscleAction].Count);
        Log.Info("Num Cross Sections: " + groups[RelatedKind.CrossSection].Count);
        Log.Info("Num Microanatomy: " + groups[RelatedKind.Microanatomy].Count);
        Log.Info("Num Anatomy Views: " + groups[RelatedKind.AnatomyView].Count);
        Log.Info("Num Animations: " + groups[RelatedKind.Animation].Count);
        // This searches the field's whole JSON text for the substring, with case, so any value
        // that contains "muscular" makes the structure a muscle.
        bool isMuscle = structure.Value("systems").Compact().Contains("muscular");
        Log.Info(isMuscle ? "IS MUSCLE" : "NOT MUSCLE");
        // A muscle keeps the enum order 0 to 4. For other structures Microanatomy counts as -1
        // instead of 1 and so comes before MuscleAction at 0; the remaining kinds stay in place.
        structure.Set(RelatedContent, EntryJson.ArrayOf(groups
            .OrderBy(group => !isMuscle && group.Key == RelatedKind.Microanatomy ? -1 : (int)group.Key)
            .SelectMany(group => group.Value).Select(MakeEntryLink)));
    }

    /// <summary>
    /// The first matching arm wins, so a scene with both "action_" and "xs_" is a muscle action. A
    /// view without a scene is treated as "" and becomes an anatomy view; any scene not matched
    /// before counts as microanatomy.
    /// </summary>
    private static RelatedKind KindOf(JsonNode view) => (view.TextOf("scene") ?? "") switch
    {
        _ when view.HasField("quizQuestions") => throw new JobStoppedException("QUIZ FOUND"),
        var scene when scene.Contains("action_") => RelatedKind.MuscleAction,
        var scene when scene.Contains("xs_") => RelatedKind.CrossSection,
        "" or "none" or "full_body" => RelatedKind.AnatomyView,
        _ => RelatedKind.Microanatomy,
    };

    /// <summary>
    /// Keeps the list sorted, ignoring case, by inserting before the first ID that is greater. Into
    /// a, c the ID b goes at place 1; with no greater ID the view goes to the end, so equal IDs
    /// stay in order of arrival. The comparison follows the current culture, so the order can
    /// depend on the machine's settings.
    /// </summary>
    private static void InsertByID(List<JsonNode> views, JsonNode view)
    {
        int place = views.FindIndex(other =>
        {
            Log.Info($"Val1: {view.ID()}, Val2: {other.ID()}");
            int order = Math.Sign(
                string.Compare(view.ID()?.ToLowerInvariant(), other.ID()?.ToLowerInvariant(), StringComparison.CurrentCulture));
            Log.Info("Comparison: " + order);
            return order < 0;
        });
        views.Insert(place < 0 ? views.Count : place, view);
    }

    /// <summary>A ".json" will do too, so that the project's resource folder may take the files of a content pack.</summary>
    private JsonArray ReadShippedList(string path, string label, Func<JsonNode?, JsonNode?> listIn)
    {
        string file = Project.LocateResource(path, ".txt", ".json")
            ?? throw new JobStoppedException($"Cannot find {label} File: {Path.Join(Project.ResourceFolder, path)}.txt");
        // listIn picks the list out of the parsed file: the root itself for quickviews, the member
        // "structures" for structures. Anything but an array stops the job, which happens before
        // the first link is added.
        return listIn(Json.Parse(File.ReadAllText(file), file)) as JsonArray
            ?? throw JobStoppedException.At(file, "it holds no list of records.");
    }
}
