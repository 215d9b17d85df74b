/*
 * Runs the jobs that bring structures, interface texts, landmarks and quick views up to date from
 * CSV files. The void methods hand a coroutine to StartJob. Some coroutines only map columns to
 * fields and leave the work to MakeEntriesFromCSV; the others walk the rows themselves, find the
 * entry and any link targets, change the entry and save it. Find leaves its result in the shared
 * currentJSON, so a result that is needed later is taken into a local variable before the next
 * request. A record that is not found is logged, and the job goes on.
 */
namespace Orvalis.Authoring;

// Structures, interface texts, landmarks, the search words of views and sort keys, from CSV files.
public sealed partial class ContentfulUploader
{
    public void UpdateStructuresButton() => StartJob(UpdateStructures);

    public void UpdateUITextButton() => StartJob(UpdateUIText);

    public void UpdateGenericLandmarkDataButton() => StartJob(UpdateGenericLandmarkData);

    public void UpdateQuickviewAssociatedWordsAndStructuresButton() => StartJob(UpdateQuickviewAssociatedWordsAndStructures);

    public void AddNewBrainStructures() => StartJob(AddNewBrainStructuresCoroutine);

    public void AddNewLandmarks() => StartJob(AddNewLandmarksCoroutine);

    public void UpdateChineseJapaneseSortButton() => StartJob(UpdateChineseJapaneseSort);

    public IEnumerator UpdateStructures()
    {
        // The English name and associated words have columns named unlike the translated ones, so
        // they are listed by hand and left out of Translated.
        Dictionary<string, string> columns = Columns(
        [
            ("OBJECT ID", "objectId"), ("SCENE", "scene"), ("SYSTEM", "systems"), ("Region", "region"),
            ("Subregion", "subregionId"), ("Layer", "layerNotes"), ("LANDMARK", "isLandmark"), ("FBX", "fbxName"),
            ("Button Press Number by Subregion (1 is deepest)", "subregionButtonPress"), ("NOTES", "otherNotes"),
            ("ASSOCIATED WORDS", "associatedWords.en"), ("OBJECT NAME", "name.en"),
            .. Translated("Lnotes_", "localizationNotes", withEnglish: false),
            .. Translated("sortIndex_", "alphabeticalSortIndex", withEnglish: false),
            .. Translated("alphaString_", "alphabeticalString", withEnglish: false),
            .. Translated("AssociatedWords_", "associatedWords", withEnglish: false),
            .. Translated("Name_", "name", withEnglish: false),
        ]);
        Log.Info("UpdateStructures - Begin");
        // Rows for structures that exist are merged into them; blank cells leave the stored values
        // alone.
        yield return MakeEntriesFromCSV("structures", Names.Structure, columns, "objectId", warnIfExists: false, trim: true);
        Log.Info("UpdateStructures - End");
    }

    public IEnumerator UpdateUIText()
    {
        Log.Info("UpdateUIText - Begin");
        // The empty prefix makes each locale code a column name of its own, beside id.
        Dictionary<string, string> columns = Columns([("id", "id"), .. Translated("", "text")]);
        // Texts that exist already are only warned about, not changed, and cells keep their outer
        // spaces.
        yield return MakeEntriesFromCSV("new_ui_text", Names.UIText, columns, "id", warnIfExists: true, trim: false);
        Log.Info("UpdateUIText - End");
    }

    public IEnumerator UpdateGenericLandmarkData()
    {
        Log.Info("UpdateGenericLandmarkData - Begin");
        Log.Info("UpdateGenericLandmark Definitions - Begin");
        foreach ((int index, CsvRow row) in Each(ParseCSV("generic_landmarks_definitions", trim: true).Index()))
        {
            foreach (string id in row["generic_landmark_ID"].Split('|'))
            {
                // The row's position picks the definition: the first row after the header goes
                // with genericLandmark_def_0. Inserting a row therefore changes the definitions of
                // the rows below it.
                yield return LinkLandmarkToDefinition(id, "genericLandmark_def_" + index, (landmark, definition) =>
                {
                    // Runs only when both records were found, just before the save, so names and
                    // link go out together.
                    SetFromRow(landmark, "name", row, "name_");
                    Log.Info("Found definition: " + definition.Compact());
                });
            }
        }

        Log.Info("UpdateGenericLandmark Definitions - End");
        Log.Info("UpdateGenericLandmarkData - End");
    }

    public IEnumerator UpdateQuickviewAssociatedWordsAndStructures()
    {
        Log.Info("UpdateQuickviewAssociatedWordsAndStructures - Begin");
        foreach (CsvRow row in Each(ParseCSV("update_quickviews", trim: true)))
        {
            string id = row["id"];
            // "Heart~obj_1" counts as the ID obj_1, while "Heart~" has nothing after its label and
            // falls into the false group, which is only reported.
            ILookup<bool, string> hasID = Pieces(row["structureIDs"]).ToLookup(piece => AfterLabel(piece).Trim() != "");
            foreach (string piece in hasID[false])
            {
                Log.Error($"Somethin's wrong with this ID: {id} and this structure: {piece}");
            }

            var links = new JsonArray();
            yield return FindLinks(
                Names.Structure, hasID[true].Select(piece => AfterLabel(piece).Trim()), links, "Structure missing: ");
            // Must be checked before the next Find. The links replace the view's whole list, so
            // saving after a broken-off lookup would lose structures.
            if (LastRequestFailed)
            {
                ReportUnsaved(id);
                continue;
            }

            yield return Find(Names.Quickview, id);
            if (currentJSON is not { } view)
            {
                Log.Error("Couldn't find: " + id);
                continue;
            }

            // Both fields are overwritten, not merged: blank word cells clear their locale, and a
            // row without structures empties the list of links.
            SetFromRow(view, "associatedWords", row, "");
            yield return SaveEntry(view.Set("associatedStructures", links));
        }

        Log.Info("UpdateQuickviewAssociatedWordsAndStructures - End");
    }

    public IEnumerator AddNewBrainStructuresCoroutine()
    {
        const string FileName = "cerebral_structure_list";
        Dictionary<string, string> columns = Columns(
        [
            ("objectId", "objectId"), ("scene", "scene"), ("systems", "systems"), ("region", "region"),
            .. Translated("name_", "name"),
        ]);
        Log.Info("AddNewBrainStructures - Begin");
        yield return MakeEntriesFromCSV(FileName, Names.Structure, columns, "objectId", warnIfExists: false, trim: true);
        // This second pass needs the first one to have finished, because it looks up the
        // structures created there.
        foreach (CsvRow row in Each(ParseCSV(FileName, trim: true)))
        {
            // The genericLandmark column may be missing or blank; the row then gets no link.
            if (row.Cells.GetValueOrDefault("genericLandmark", "") is not { Length: > 0 } viewID || row["objectId"] == "")
            {
                continue;
            }

            yield return Find(Names.GenericLandmarkView, viewID);
            if (currentJSON is not { } view)
            {
                Log.Error($"Landmark view with ID: {viewID} could not be found.");
                continue;
            }

            yield return Find(Names.Structure, row["objectId"]);
            if (currentJSON is { } structure)
            {
                yield return SaveEntry(structure.Set("genericLandmark", MakeEntryLink(view)));
            }
            else
            {
                Log.Info("Skipping: " + row["objectId"]);
            }
        }

        Log.Info("AddNewBrainStructures - End");
    }

    public IEnumerator AddNewLandmarksCoroutine()
    {
        Dictionary<string, string> columns = Columns(("Landmark_ID", "id"), ("Name_en", "name.en"), ("Text_en", "text.en"),
            ("R", "red"), ("G", "green"), ("B", "blue"), ("Definition Link Id", "definition"));
        Log.Info("AddNewLandmarks - Begin");
        // The definition cell holds an ID, which the conversion keeps as text, so it can be read
        // back below and looked up.
        yield return ConvertCSVToEntries(
            "new_generic_landmarks", Names.GenericLandmark, columns, false, includeObjectLinkField: true);
        foreach (JsonNode row in Each(currentCSVJSONList))
        {
            Log.Info("newEntry: \n" + row.Indented());
            yield return LinkLandmarkToDefinition(row.ID() ?? "", row.TextOf("definition") ?? "");
        }

        Log.Info("AddNewLandmarks - End");
    }

    public IEnumerator UpdateChineseJapaneseSort() => UpdateSort("japanese_sort", Languages.Japanese);

    public IEnumerator UpdateSort(string fileName, string lang)
    {
        Log.Info($"UpdateSort({fileName}) - Begin");
        foreach (CsvRow row in Each(ParseCSV(fileName, trim: true)))
        {
            (string objectID, string sortCharacter) = (row["id"], row["string"]);
            Log.Info("Meep: " + row["index"]);
            // A bad index stops the job, while an unknown structure is only logged. Rows before it
            // have already been sent. 12 and -3 pass; 1.5 and 1,000 do not.
            if (!int.TryParse(row["index"], NumberStyles.Integer, CultureInfo.InvariantCulture, out int sortIndex))
            {
                throw row.Fault($"\"{row["index"]}\" in the column index is not a whole number.");
            }

            yield return Find(Names.Structure, objectID);
            if (currentJSON is { } structure)
            {
                // Only the given locale is set, so the sort keys of other languages stay.
                yield return SaveEntry(
                    structure.Set("alphabeticalSortIndex", sortIndex, lang).Set("alphabeticalString", sortCharacter, lang));
            }
            else
            {
                Log.Error("Couldn't find structure: " + objectID);
            }
        }

        Log.Info($"UpdateSort({fileName}) - End");
    }

    private static void ReportUnsaved(string id) =>
        Log.Error($"{id} was left as it is: one of its links could not be looked up.");

    /// <summary>In all locales; an empty cell sets the empty text.</summary>
    private static void SetFromRow(JsonNode entry, string field, CsvRow row, string columnPrefix)
    {
        // Unlike Merge, this lets blank cells overwrite stored values.
        foreach (string locale in Languages.All)
        {
            entry.Set(field, row[LocaleColumn(columnPrefix, locale)], locale);
        }
    }

    /// <summary>
    /// Links one landmark to one definition, both of which must exist. If either is missing, that
    /// is logged, nothing is saved and beforeSaving is not called.
    /// </summary>
    private IEnumerator LinkLandmarkToDefinition(
        string landmarkID, string definitionID, Action<JsonNode, JsonNode>? beforeSaving = null)
    {
        yield return Find(Names.GenericLandmark, landmarkID);
        if (currentJSON is not { } landmark)
        {
            Log.Error($"Landmark with ID: {landmarkID} could not be found.");
            yield break;
        }

        yield return Find(Names.Definition, definitionID);
        if (currentJSON is not { } definition)
        {
            Log.Error($"Definition with ID: {definitionID} could not be found.");
            yield break;
        }

        beforeSaving?.Invoke(landmark, definition);
        yield return SaveEntry(landmark.Set("definition", MakeEntryLink(definition)));
    }
}
