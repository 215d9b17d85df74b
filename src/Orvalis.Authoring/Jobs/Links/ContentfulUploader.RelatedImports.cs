/*
 * Turns project files into links between content entries, which are held as JSON nodes. The two
 * CSV jobs read the table "related_content" in different layouts: one replaces a structure's list
 * and saves it row by row, the other links structures and quickviews to each other and saves at
 * the end. The third job reads animations.xml and hands each animation to LinkRelatedContent for
 * the structures and views it names. The jobs are coroutines that receive fetched data through
 * shared state such as currentJSON, so a result has to be taken before the next request replaces
 * it.
 */
namespace Orvalis.Authoring;

// Related content from the project's files: a CSV list in two layouts, and the list of animations.
public sealed partial class ContentfulUploader
{
    private const string RelatedViews = "relatedContentQuickviews";

    /// <summary>Adds a link to a structure's or a view's related content, unless it is there. Saves nothing.</summary>
    public static bool LinkRelatedContent(JsonNode receivingEntry, JsonNode relatedContentToAdd)
    {
        // An entry with an array in relatedContentQuickviews is judged by that list, any other by
        // relatedContent. The list examined can differ from the one that receives the link: a
        // quickview without that array is checked against relatedContent but gets its link in
        // relatedContentQuickviews. AddLink therefore tests the receiving list again.
        string examined = receivingEntry.Value(RelatedViews) is JsonArray ? RelatedViews : RelatedContent;
        if (receivingEntry.Items(examined).LinksTo(relatedContentToAdd))
        {
            Log.Info($"Entry {receivingEntry.SysID()} already contains related content {relatedContentToAdd.SysID()}");
            return false;
        }

        if (receivingEntry.ContentType() is not (Names.Quickview or Names.Structure))
        {
            Log.Error("How?" + receivingEntry.Indented());
            return false;
        }

        string target = receivingEntry.ContentType() == Names.Quickview ? RelatedViews : RelatedContent;
        // True means that the list grew, which tells the caller that the entry has to be saved.
        return AddLink(receivingEntry, target, relatedContentToAdd);
    }

    public void LinkStructuresToRelatedContentButton() => StartJob(LinkStructuresToRelatedContent);

    public void UpdateRelatedContentButton() => StartJob(UpdateRelatedContentCoroutine);

    public void StartUploadRelatedContentHalvessen() => StartJob(UploadHalvessenRelatedContentAnimations);

    /// <summary>Replaces the list of each structure in the file.</summary>
    public IEnumerator LinkStructuresToRelatedContent()
    {
        Log.Info("LinkStructuresToRelatedContent - Begin");
        foreach (CsvRow row in Each(ParseCSV("related_content", trim: true)))
        {
            (string objectID, string[] viewIDs) = (row["objectId"], row["ids"].Split('|'));
            yield return Find(Names.Structure, objectID);
            if (currentJSON is not { } structure)
            {
                Log.Error("Couldn't find structure: " + objectID);
                continue;
            }

            // The list starts empty and not from the old one, so links that the row doesn't name
            // are gone after the save.
            var links = new JsonArray();
            yield return FindLinks(Names.Quickview, viewIDs, links, "Couldn't find quickview: ");
            // After a failed request the list may be too short, and saving it would drop links
            // that the file asks for. The structure is skipped and the job goes on with the next
            // row.
            if (LastRequestFailed)
            {
                ReportUnsaved(objectID);
                continue;
            }

            yield return SaveEntry(structure.Set(RelatedContent, links));
        }

        Log.Info("LinkStructuresToRelatedContent - End");
    }

    /// <summary>Links both ways, and saves only if everything that the file names exists.</summary>
    public IEnumerator UpdateRelatedContentCoroutine()
    {
        Log.Info("UpdateRelatedContentCoroutine - Start");
        var structuresToQVs = new OrderedDictionary<string, string[]>();
        foreach (CsvRow row in ParseCSV("related_content", trim: true))
        {
            // A repeated object ID stops the job here, before anything is fetched or changed.
            if (!structuresToQVs.TryAdd(row["ObjectID"], row["QVs"].Split('|')))
            {
                throw row.Fault($"the object ID {row["ObjectID"]} has a row already.");
            }
        }

        // One pair for each link. The rows S1 with "A|B" and S2 with "A" give (S1, A), (S1, B) and
        // (S2, A). Grouped by structure that is S1 to A and B, S2 to A; grouped by view it is A to
        // S1 and S2, B to S1.
        var pairs = structuresToQVs.SelectMany(row => row.Value, (row, viewID) => (ObjectID: row.Key, ViewID: viewID)).ToList();
        yield return FetchAll(Names.Structure);
        var structures =
            (Map: PublishedBy("objectId", Names.Structure, ReportDuplicateObjectID), Noun: "structure with object ID");
        // The structure map has to exist by now, since this fetch replaces the fetched list.
        yield return FetchAll(Names.Quickview);
        var views = (Map: PublishedBy("id", Names.Quickview, ReportDuplicateObjectID), Noun: "quickview with ID");

        bool hasFailed = false;
        List<JsonNode> changed = [];
        // Both passes run in full before anything is saved. They report through the captured
        // hasFailed and changed.
        LinkAll(pairs.ToLookup(pair => pair.ObjectID, pair => pair.ViewID), structures, RelatedContent, views);
        LinkAll(pairs.Distinct().ToLookup(pair => pair.ViewID, pair => pair.ObjectID), views, "associatedStructures", structures);
        // Links were added in memory even if some ID was missing, but a single missing ID empties
        // the list to save, so none of the file's changes are sent.
        yield return SaveEach(hasFailed ? [] : changed);
        Log.Info("UpdateRelatedContentCoroutine - End");

        JsonNode? Named((EntryMap Map, string Noun) among, string id)
        {
            if (among.Map.Find(id) is null)
            {
                Log.Error($"The {among.Noun} {id} does not exist!");
                hasFailed = true;
            }

            return among.Map.Find(id);
        }

        void LinkAll(ILookup<string, string> wanted, (EntryMap, string) owners, string field, (EntryMap, string) targets)
        {
            foreach (IGrouping<string, string> ids in wanted)
            {
                if (Named(owners, ids.Key) is { } owner)
                {
                    // Named returns null for a missing target and OfType drops it, so the
                    // remaining IDs are still checked and logged in the same run.
                    ids.Select(id => Named(targets, id)).OfType<JsonNode>().ToList()
                        .ForEach(target => AddLink(owner, field, target));
                    // The owner is listed even if it had all its links already, and is then saved
                    // without a change.
                    changed.Add(owner);
                }
            }
        }
    }

    public IEnumerator UploadHalvessenRelatedContentAnimations()
    {
        // Links are placed by ID here, so an ID shared by two entries would leave the receiver
        // uncertain and stops the job. Entries without an ID go to the ReportWithoutID handler
        // instead.
        EntryMap Unique(string contentType) => ListedBy("id", contentType, onKeyless: ReportWithoutID(contentType),
            onRepeat: (id, _, _) => throw new JobStoppedException($"Two {contentType} entries have the ID {id}."));

        yield return FetchAll(Names.Quickview);
        EntryMap quickviewsByFieldID = Unique(Names.Quickview);
        yield return FetchAll(Names.Animation);
        EntryMap animationsByFieldID = Unique(Names.Animation);
        yield return FetchAll(Names.Structure);
        EntryMap structures = ListedStructures();

        List<JsonNode> changed = [];
        string file = Path.Join(Project.DataFolder, Names.IndexFolder, "animations.xml");
        foreach (System.Xml.Linq.XElement movie in AuthoringProject.ReadXml(file).DescendantsAndSelf("movie"))
        {
            string? name = movie.Attribute("short")?.Value;
            if (animationsByFieldID.Find($"{Names.MediaPrefix}{name}_animation") is not { } animation)
            {
                Log.Error("Cannot find animation entry " + name);
                continue;
            }

            Log.Info("Found animation " + name);
            // An empty attribute still gives one empty item: actions="" leads to a search for
            // "qv_", and structures="" to an empty ID, which LinkAll reports as not found.
            string[] Listing(string attribute) => AuthoringProject.RequireAttribute(file, movie, attribute).Split('|');
            LinkAll(structures, Listing("structures").Select((item, index) => ObjectIDIn(item, animation, index)),
                "structure entry with ID");
            LinkAll(quickviewsByFieldID, Listing("actions").Select(action => "qv_" + action),
                "Muscle Action Quickview entry with name");
            LinkAll(quickviewsByFieldID, Listing("pathologies").Select(id => $"{Names.MediaPrefix}{id}_pathology_stop"),
                "Pathology Quickview entry with name");

            void LinkAll(EntryMap among, IEnumerable<string> ids, string noun)
            {
                foreach (string id in ids)
                {
                    if (id == "" || among.Find(id) is not { } receiver)
                    {
                        Log.Error($"Cannot find {noun} {id}");
                    }
                    else if (LinkRelatedContent(receiver, animation))
                    {
                        // A receiver is added once for each animation that it gained, so it can
                        // stand here several times. The saving loop takes distinct references and
                        // sends it once, with all its new links.
                        changed.Add(receiver);
                    }
                }
            }
        }

        Log.Info($"Successfully marked {changed.Count} entries to be updated");
        foreach (JsonNode entry in Each(changed.Distinct()))
        {
            Log.Info("Saving entry " + entry.SysID());
            yield return SaveEntry(entry);
        }
    }

    /// <summary>Of "label~ID". An item of any other form is reported, and tried as it stands.</summary>
    private static string ObjectIDIn(string item, JsonNode animation, int index)
    {
        // "Heart~12" gives "12". "Heart", "Heart~" and "Heart~1~2" are logged and come back whole,
        // so the caller's lookup decides what becomes of them. The index is the item's place in
        // the attribute, counted from 0.
        switch (item.Split('~'))
        {
            case [_]:
                Log.Error("Bad structure name: " + item);
                Log.Error($"Animation: {animation.ID()}, index: {index}");
                return item;
            case [_, ""]:
                Log.Error("Again, what is this structure name? " + item);
                return item;
            case [_, var id]:
                return id;
            default:
                Log.Error("What is this structure name? " + item);
                return item;
        }
    }
}
