/*
 * Names the quickviews behind the muscle index, maintains their thumbnails, and writes the index
 * rows to a local file. The main job and the one for flipped thumbnails both read index.xml, where
 * the first structure ID of an item is the leading one: its name is the fallback for the title,
 * and its picture serves the others. The flag under FlipKey ties the thumbnail steps together:
 * LinkExploreViewThumbnail sets it when a view borrows another structure's picture, and
 * ReplaceMirroredThumbnail works only on flagged views and takes it off again.
 */
namespace Orvalis.Authoring;

// The muscle index: one row for each group of muscles in the project's index file, and its thumbnails.
public sealed partial class ContentfulUploader
{
    private const string IndexThumbSuffix = "_muscle_index_thumb";
    private const string FlipKey = "flipThumbnailsOverYAxis";

    private static readonly string[] GenderSuffixes = ["#male", "#female", "#dummy"];

    /// <summary>
    /// A side is listed with and without a closing "#", and the bare "#" comes last. So "Biceps,
    /// L#" loses ", L#" and becomes "Biceps", while "Deltoid#" loses only the "#".
    /// </summary>
    private static readonly string[] SideSuffixes =
    [
        ", L", ", R", ", S", ", D", ", G", ", I", ", L#", ", R#", ", S#", ", D#", ", G#", ", I#",
        "、左", "、左#", "、右", "、右#", "，右侧", "，右侧#", "，左侧", "，左侧#", "#",
    ];

    /// <summary>Without its gender and its side. A suffix that also occurs earlier in the name does not count.</summary>
    public static string FormatStructureNameForMuscleIndexTitle(string name)
    {
        // The test for 0 or more is needed: a 3-letter text and a 4-letter suffix that it lacks
        // would otherwise compare -1 with 3 - 4, and the cut would throw.
        static string Without(string text, IEnumerable<string> suffixes) =>
            suffixes.FirstOrDefault(suffix => text.IndexOf(suffix, StringComparison.Ordinal) is >= 0 and var at
                && at == text.Length - suffix.Length) is { } found ? text[..^found.Length] : text;

        // The gender has to go first, since it stands after the side: "Biceps, L#male" becomes
        // "Biceps, L" and then "Biceps". Names under five characters are returned untouched, and a
        // gender suffix must be shorter than the name, so it can't use the name up.
        return name.Length < 5
            ? name
            : Without(Without(name, GenderSuffixes.Where(suffix => suffix.Length < name.Length)), SideSuffixes);
    }

    /// <summary>
    /// Cuts at the first "#" and keeps the side, unlike the title: "Biceps, L#male" gives "Biceps,
    /// L".
    /// </summary>
    public static string FormatStructureNameForMuscleIndexQuickviewEntry(string name) => name.Split('#')[0];

    public void StartCreateAndUploadMuscleIndex() => StartJob(CreateAndUploadMuscleIndex);

    /// <summary>Names the muscles' views on the service. The rows themselves go only to a local file.</summary>
    public IEnumerator CreateAndUploadMuscleIndex()
    {
        Log.Info("CreateAndUploadMuscleIndex - Begin");
        string output = Path.Join(settings.Require(ToolSettings.MuscleIndexFolder), "muscleIndexContentBucket.txt");
        yield return FetchAll(Names.Quickview);
        ReportAllWithoutID(Names.Quickview);
        EntryMap views = ListedBySysID();
        yield return FetchAll(Names.Structure);
        EntryMap structures = ListedStructures();
        yield return FetchAll(Names.UIText);
        // Keyed by the English text, not the ID, because titles are searched for by the wording of
        // a name.
        EntryMap texts = ListedBy("text", "interface text", ReportBoth("Hey I found a duplicate UI Text Entry in English: "),
            text => Log.Error("Hey this uiText has no English Text: " + text.SysID()));

        var report = new StringBuilder();
        var rows = new JsonArray();
        foreach ((string? name, string[] structureIDs) in Each(ReadMuscleIndex()))
        {
            JsonNode row = new JsonObject().Set("containerType", "content_row");
            // A row without a title is still added, so the file keeps one row for each index item.
            // The leading ID exists in any case, as Split returns at least one element.
            rows.Add(IndexTitle(name, structureIDs[0], structures, texts, report) is { } title
                ? row.Set("titleLink", MakeEntryLink(title))
                : row);
            foreach (string id in structureIDs)
            {
                yield return NameExploreView(id, structures, views, texts);
            }
        }

        Log.Info($"I found {rows.Count} asset containers for the Muscle Index");
        // Written after the loop, so a job that stops partway leaves the file from an earlier run
        // alone, though views already named stay named.
        SafeFile.Write(output, Encoding.UTF8.GetBytes(new JsonObject().Set("content", rows).Indented() + "\n"));
        Log.Info("DEBUG STRING:\n" + report);
        Log.Info("CreateAndUploadMuscleIndex - End");
    }

    /// <summary>Gives a view its structure's index thumbnail, or else that of the other structure, marked as mirrored.</summary>
    public IEnumerator LinkExploreViewThumbnail(JsonNode exploreViewJSON, string structureId, EntryMap allAssetsDict,
        string overrideStructureId)
    {
        JsonNode? own = allAssetsDict.Find(IndexThumbTitle(structureId));
        // ListIn gives the view's own array, so the asset added below needs no second Set. If no
        // picture is found, the method leaves without saving, and the emptied list exists only in
        // memory.
        JsonArray thumbnails = exploreViewJSON.Set("thumbnails", new JsonArray()).ListIn("thumbnails");
        if ((own ?? allAssetsDict.Find(IndexThumbTitle(overrideStructureId))) is not { } asset)
        {
            Log.Error("SHOULDN'T NEED THIS ANY MORE");
            yield break;
        }

        thumbnails.Add(MakeAssetLink(asset));
        if (own is null)
        {
            exploreViewJSON.CustomData()[FlipKey] = "true";
        }

        Log.Info("updating a quickview...");
        yield return SaveEntry(exploreViewJSON);
    }

    /// <summary>Uploads a JPEG copy of the first index thumbnail, and of that one only.</summary>
    public IEnumerator UploadMuscleIndexThumbnails()
    {
        yield return FetchAll(Names.Quickview);
        ReportAllWithoutID(Names.Quickview);
        yield return FetchAssets(announce: false);
        // Takes the first asset whose title has both the media prefix and the thumbnail suffix,
        // and ends without a message if there is none.
        if (currentJSONList.Find(asset => asset.TextOf("title") is { } title
            && title.Contains(Names.MediaPrefix) && title.Contains(IndexThumbSuffix)) is not { } first)
        {
            yield break;
        }

        // Undoes IndexThumbTitle: with prefix and suffix removed, the structure ID is left, and it
        // names the local picture.
        string id = first.RequireText("title").Replace(Names.MediaPrefix, "").Replace(IndexThumbSuffix, "");
        string path = $"{Names.IndexFolder}/thumbnails/muscle_detail_{id}";
        Log.Info("Loading picture: " + path);
        if (Project.LoadPicture(path) is not { } picture)
        {
            Log.Error("I'M NULL");
            yield break;
        }

        string fileName = first.Value("file").Member("fileName").Text()
            ?? throw new JobStoppedException($"The asset {first.SysID()} has no English file.");
        // The picture is encoded anew as JPEG, so the name has to follow: "biceps.png" is uploaded
        // as "biceps" with the file name "biceps.jpg".
        yield return UploadAndPublish(picture.EncodeJpeg(JpegQuality), fileName.Replace(".png", "").Replace(".jpg", ""),
            "image/jpeg", fileName.Replace("png", "jpg"), "Help?");
    }

    public IEnumerator UploadFlippedMuscleIndexThumbnails()
    {
        yield return FetchAll(Names.Quickview);
        EntryMap views = ListedBy("id", Names.Quickview, onKeyless: ReportWithoutID(Names.Quickview));
        yield return FetchAssets(announce: false);
        // Built only for its check: Fill reports titles that occur twice, and the map itself is
        // not kept.
        new EntryMap("asset").Fill(currentJSONList.Where(asset => asset.IsSet("title")), asset => asset.TextOf("title"),
            (title, _, _) => Log.Error("Hey two assets have the same title: " + title));
        foreach ((_, string[] structureIDs) in Each(ReadMuscleIndex()))
        {
            // The leading structure is left out, because the flipped pictures are made from its
            // own and meant for the others.
            foreach (string id in structureIDs.Where(id => id != structureIDs[0]))
            {
                yield return ReplaceMirroredThumbnail(views, id, leadID: structureIDs[0]);
            }
        }
    }

    private static string IndexThumbTitle(string structureID) => Names.MediaPrefix + structureID + IndexThumbSuffix;

    /// <summary>
    /// Tries the item's own name first, then that of its leading structure, both without gender and
    /// side. Each fallback is noted in the report as "given --&gt; derived". Null means that
    /// neither wording has a text, and the row then goes without a title.
    /// </summary>
    private static JsonNode? IndexTitle(string? name, string leadID, EntryMap structures, EntryMap texts, StringBuilder report)
    {
        if (name is null)
        {
            Log.Error("No name for an Index Item!");
            return null;
        }

        string given = FormatStructureNameForMuscleIndexTitle(name);
        if (texts.Find(given) is { } known)
        {
            return known;
        }

        if (structures.Find(leadID) is not { } lead)
        {
            Log.Error($"No structure found for ID {leadID}. Cannot create title for Muscle Index asset container");
            return null;
        }

        string derived = FormatStructureNameForMuscleIndexTitle(lead.RequireText("name"));
        report.Append(CultureInfo.InvariantCulture, $"{given} --> {derived}\n");
        if (texts.Find(derived) is null)
        {
            Log.Info("This shouldn't be happening any more!");
        }

        return texts.Find(derived);
    }

    private List<(string? Name, string[] StructureIDs)> ReadMuscleIndex()
    {
        string file = Path.Join(Project.ResourceFolder, Names.IndexFolder, "index.xml");
        // A value of "a|b|c" gives three IDs with "a" leading. An item may lack a name, which is
        // passed on as null for IndexTitle to report, but structureIDs is required.
        return [.. AuthoringProject.ReadXml(file).DescendantsAndSelf("IndexItem").Select(item =>
            (item.Attribute("name")?.Value, AuthoringProject.RequireAttribute(file, item, "structureIDs").Split('|')))];
    }

    /// <summary>
    /// Follows the chain from ID to structure, explore view and text; a gap is logged and ends the
    /// work for this structure only. A view that already has a name link is left alone without a
    /// message, so existing names are never replaced here.
    /// </summary>
    private IEnumerator NameExploreView(string id, EntryMap structures, EntryMap views, EntryMap texts)
    {
        if (structures.Find(id) is not { } structure)
        {
            Log.Error("No structure for ID " + id);
        }
        else if (structure.Value("exploreView").SysID() is not { } viewID)
        {
            Log.Error($"Structure {id} does not have an explore view");
        }
        else if (views.Find(viewID) is not { } view)
        {
            Log.Info("What is this sys id: " + viewID);
        }
        else if (!view.IsSet("nameLink"))
        {
            Log.Info("I'm updating a title link for structure " + id);
            if (texts.Find(FormatStructureNameForMuscleIndexQuickviewEntry(structure.RequireText("name"))) is not { } text)
            {
                Log.Error("how?");
                yield break;
            }

            Log.Info($"Naming {view.ID()} by {text.ID()}");
            yield return SaveEntry(view.Set("nameLink", MakeEntryLink(text)));
        }
    }

    private IEnumerator ReplaceMirroredThumbnail(EntryMap views, string id, string leadID)
    {
        if (views.Find(MuscleViewPrefix + id) is not { } view)
        {
            Log.Error("Couldn't find quickview: " + MuscleViewPrefix + id);
            yield break;
        }

        // The flag marks a view that still shows a borrowed picture. Once replaced, the view no
        // longer has it, so a second run reports the view and leaves it.
        if (view.Value("customData").Member(FlipKey).Text() != "true")
        {
            Log.Error("Is this the right quickview? " + view.SysID());
            yield break;
        }

        // Removed in memory only; it reaches the service together with the new thumbnail. If the
        // upload fails, nothing is saved, and the flag still stored there lets a later run try
        // again.
        view.CustomData().Remove(FlipKey);
        Log.Info($"I need to replace the thumbnail {view.Value("thumbnails").Compact()} in quickview {view.ID()}");
        // The file is named after the leading structure, but the asset gets the title of this one,
        // so that a search by IndexThumbTitle finds it as the structure's own.
        yield return UploadImageFileToContentful(
            $"{Names.IndexFolder}/thumbnails_flipped/muscle_detail_{leadID}", IndexThumbTitle(id), ".jpg");
        if (currentJSON is { } asset)
        {
            yield return SaveAndKeep(view.Set("thumbnails", new JsonArray(MakeAssetLink(asset))));
        }
        else
        {
            Log.Error("Failed to upload new image");
        }
    }
}
