/*
 * Connects recordings with the structures and landmarks whose names they speak. The main job
 * matches the audio folder's mp3 files to entries through the file name that each entry's
 * pronunciation leads to, uploads recordings that have no asset yet, and saves the changed entries
 * at the end. Two smaller jobs link pronunciation entries to bony landmarks and copy recordings
 * between structures. Fetched lists are shared state, so the jobs take their maps and lists from
 * one fetch before they start the next.
 */
namespace Orvalis.Authoring;

// Recordings and their links. An entry's "pronunciation" leads to an entry that names a file, its "pronunciationFile" to the
// asset.
public sealed partial class ContentfulUploader
{
    private const string RecordingField = "pronunciationFile";

    public void StartUploadPronunciationFilesToContentful() => StartJob(UploadPronunciationFilesToContentful);

    public void StartLinkMicroanatomyEyePronunciations() => StartJob(LinkMicroanatomyEyePronunciations);

    public IEnumerator UploadPronunciationFilesToContentful()
    {
        Log.Info("UploadPronunciationFilesToContentful - Begin");
        yield return FetchAssets();
        EntryMap assets = PublishedBy("title", "asset");
        yield return FetchAll(Names.PronunciationFile);
        EntryMap fileNames = ListedBySysID();
        Log.Info("pronunciationFileDict size: " + fileNames.Count);
        yield return FetchAll(Names.Structure);
        // Kept in a local because the fetch of the landmarks replaces the list; below, Listed()
        // means the landmarks.
        List<JsonNode> structures = Listed();
        yield return FetchAll(Names.GenericLandmark);
        foreach (JsonNode link in Listed().Select(landmark => landmark.Value("pronunciation")).OfType<JsonNode>()
            .Where(link => fileNames.Find(link.SysID()) is null))
        {
            Log.Error("unknown pronunciationLink " + link.Indented());
        }

        // Groups entries by the ID of the pronunciation entry they link to. Those without a known
        // link share the null key, which no audio file asks for. The lookup is built at once, so
        // later requests don't alter it.
        ILookup<string?, JsonNode> byFile =
            structures.Concat(Listed()).ToLookup(entry => fileNames.Find(entry.Value("pronunciation").SysID()).ID());
        List<JsonNode> changed = [];
        List<string> all = [], unmatched = [];
        int uploaded = 0, updated = 0;
        foreach (string path in Each(AuthoringProject.FilesIn(settings.Require(ToolSettings.AudioFolder), "*.mp3")))
        {
            // "left_lung.mp3" gives the key "left_lung" and the title "Pronunciation: left lung".
            // The title decides whether the asset exists already, so changing its form would
            // upload the recordings again.
            string key = Path.GetFileName(path).Replace(".mp3", ""), title = "Pronunciation: " + key.Replace('_', ' ');
            JsonNode? asset = assets.Find(title);
            if (asset is null)
            {
                yield return UploadPronunciation(path, Path.GetFileName(path), title);
                asset = currentJSON;
                // The new asset joins the map, so another file with the same title, such as "left
                // lung.mp3", finds it and isn't uploaded.
                uploaded += asset is not null && assets.TryAdd(title, asset) ? 1 : 0;
            }

            all.Add(key);
            // Entries may name the file with or without its extension. The plain key wins if both
            // occur, and a key that the lookup lacks gives an empty list.
            List<JsonNode> speakers = [.. byFile[byFile.Contains(key) ? key : key + ".mp3"]];
            if (speakers.Count == 0)
            {
                Log.Error("No entries found for audio file: " + key);
                unmatched.Add(key);
            }
            else if (asset is not null)
            {
                // An entry that has the field already keeps its recording, so a second run changes
                // only what is still missing.
                foreach (JsonNode speaker in speakers.Where(speaker => speaker.Field(RecordingField) is null))
                {
                    changed.Add(speaker.Set(RecordingField, MakeAssetLink(asset)));
                }
            }
        }

        Log.Info($"Marked {changed.Count} structures and/or landmarks to update");
        foreach (JsonNode entry in Each(changed))
        {
            Log.Info("Let's update this structure/landmark: " + entry.TextOf("name"));
            yield return SaveEntry(entry);
            // Counts the saves that left a result, so it can be lower than the number marked.
            updated += currentJSON is null ? 0 : 1;
        }

        ReportUnmatchedRecordings(unmatched, [.. all.Except(unmatched)]);
        Log.Info($"Marked {changed.Count} structures and/or landmarks to update");
        Log.Info($"Updated {updated} structures and/or landmarks");
        Log.Info($"Uploaded {uploaded} pronunciation files");
        Log.Info("UploadPronunciationFilesToContentful - End");
    }

    public IEnumerator LinkPronunciationsToLandmarks()
    {
        Log.Info("LinkPronunciationsToLandmarks - Begin");
        yield return FetchAll(Names.PronunciationFile);
        foreach (JsonNode pronunciation in Each(Listed()))
        {
            foreach (string id in Pieces(pronunciation.TextOf("structureIDs")))
            {
                // A piece " 12" is looked up as "landmark_12". An ID without a landmark is passed
                // over, and a landmark named by several pronunciations ends up with the last one.
                yield return Find(Names.BonyLandmark, "landmark_" + id.Trim());
                if (currentJSON is { } landmark)
                {
                    yield return SaveEntry(landmark.Set("pronunciation", MakeEntryLink(pronunciation)));
                }
            }
        }

        Log.Info("LinkPronunciationsToLandmarks - End");
    }

    /// <summary>A structure "@ID" of a close-up model takes the recording of the structure "ID".</summary>
    public IEnumerator LinkMicroanatomyEyePronunciations()
    {
        Log.Info("LinkMicroanatomyEyePronunciations - Start");
        yield return FetchAll(Names.Structure);
        EntryMap sources = PublishedBy("objectId", Names.Structure, ReportDuplicateObjectID);
        foreach (JsonNode copy in Each(Listed().Where(structure => structure.Field(RecordingField) is null)))
        {
            if (copy.TextOf("objectId") is ['@', ..] id
                && sources.Find(id.Replace("@", "")).Field(RecordingField) is { } recording)
            {
                Log.Info($"This will now update for: {copy.TextOf("name")} with objectID: {id}");
                // The field is copied whole, with its values for all locales, and not just one
                // language's link.
                yield return SaveEntry(copy.SetWhole(RecordingField, recording));
            }
        }

        Log.Info("LinkMicroanatomyEyePronunciations - End");
    }

    private static void ReportUnmatchedRecordings(List<string> unmatched, HashSet<string> matched)
    {
        // The twin of "heart_alt" is "heart", and that of "heart" is "heart_alt". An unmatched
        // file whose twin found entries goes to the second list, any other to the first.
        ILookup<bool, string> hasTwin = unmatched.ToLookup(
            key => matched.Contains(key.Contains("_alt") ? key.Replace("_alt", "") : key + "_alt"), key => key + "\n");
        Log.Info("Audio files with no matches:\n" + string.Concat(hasTwin[false]));
        Log.Info("Audio files with no matches, but matching alts:\n" + string.Concat(hasTwin[true]));
    }
}
