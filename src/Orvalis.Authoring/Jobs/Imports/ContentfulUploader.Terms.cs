/*
 * Imports definitions, Latin names and pronunciations in two passes over the same file.
 * CreateTerms first creates or merges the terms; then UpdateTerms, AddBrainTerms or
 * AddLandmarkTerms goes through the rows again, finds each term with FindTerm and has LinkTerm
 * write a link to it into the records that the row names. A TermImport describes one job: its
 * file, kind of term, columns and the way to tell a record's type from its ID. The second pass
 * depends on the first, since it looks the terms up on the service.
 */
namespace Orvalis.Authoring;

// Definitions, Latin names and pronunciations: each job creates its terms, then links the records that the rows name.
public sealed partial class ContentfulUploader
{
    /// <summary>
    /// The file name doubles as the term's ID, so a pronunciation is both created and looked up
    /// under it.
    /// </summary>
    private const string PronunciationColumn = "Pronunciation File Name";

    public void UpdateDefinitionsButton() => StartJob(UpdateDefinitions);

    public void UpdateLatinButton() => StartJob(UpdateLatin);

    public void UpdatePronunciationsButton() => StartJob(UpdatePronunciations);

    public void AddNewBrainDefinitions() => StartJob(AddNewBrainDefinitionsCoroutine);

    public void AddNewBrainLatinTerms() => StartJob(AddNewBrainLatinTermsCoroutine);

    public void AddNewBrainPronunciations() => StartJob(AddNewBrainPronunciationsCoroutine);

    public void AddNewLandmarkLatin() => StartJob(AddNewLandmarkLatinCoroutine);

    public void AddNewLandmarkPronunciations() => StartJob(AddNewLandmarkPronunciationsCoroutine);

    /// <summary>
    /// The Object IDs column plays no part in creating the terms; only the second conversion lets
    /// it through.
    /// </summary>
    public IEnumerator UpdateDefinitions() => UpdateTerms(
        new TermImport("UpdateDefinitions", "definitions", Term.Definition, DentalOrStructure, Columns(
            ("Definition IDs", "id"), ("Object IDs", ObjectLinkField), ("English Definition", "text.en"),
            ("French Definition", "text.fr"), ("German Definition", "text.de"), ("Chinese Definition", "text.zh-Hans"),
            ("Japanese Definition", "text.ja"), ("Spanish Definition", "text.es"), ("Italian Definition", "text.it"))));

    public IEnumerator UpdateLatin() => UpdateTerms(
        new TermImport("UpdateLatin", "latin", Term.Latin, _ => Names.Structure,
            Columns(("objectId", ObjectLinkField), ("Latin Id", "id"), ("Latin", "name"))));

    public IEnumerator UpdatePronunciations() => UpdateTerms(
        new TermImport("UpdatePronunciations", "pronunciations", Term.Pronunciation, LandmarkOrStructure,
            Columns((PronunciationColumn, "id"), ("objectId", ObjectLinkField))));

    public IEnumerator AddNewBrainDefinitionsCoroutine() => AddBrainTerms(
        new TermImport("AddNewBrainDefinitions", "cerebral_definitions", Term.Definition, DentalOrStructure,
            Columns([("objectId", ObjectLinkField), ("Definition ID", "id"), .. Translated("definition_", "text")])));

    public IEnumerator AddNewBrainLatinTermsCoroutine() => AddBrainTerms(
        new TermImport("AddNewBrainLatinTerms", "cerebral_latin", Term.Latin, DentalOrStructure,
            Columns(("Latin ID", "id"), ("Latin", "name"))));

    public IEnumerator AddNewBrainPronunciationsCoroutine() => AddBrainTerms(
        new TermImport("AddNewBrainPronunciations", "cerebral_pronunciations", Term.Pronunciation, DentalOrStructure,
            Columns((PronunciationColumn, "id"))),
        logsEnd: false);

    public IEnumerator AddNewLandmarkLatinCoroutine() => AddLandmarkTerms(
        new TermImport("UpdateLatin", "new_landmark_latin", Term.Latin, _ => Names.GenericLandmark,
            Columns(("Latin_IDs", "id"), ("Latin", "name"))));

    public IEnumerator AddNewLandmarkPronunciationsCoroutine() => AddLandmarkTerms(
        new TermImport("AddNewLandmarkPronunciationsCoroutine", "new_landmark_pronunciations", Term.Pronunciation,
            _ => Names.GenericLandmark, Columns((PronunciationColumn, "id"))));

    private static string DentalOrStructure(string id) => id.Contains("dental_landmark") ? Names.DentalLandmark : Names.Structure;

    /// <summary>
    /// An ID with dental_landmark contains landmark too, so it has to be ruled out first.
    /// femur_landmark_2 gives a bony landmark, molar_dental_landmark_1 a dental one and femur a
    /// structure.
    /// </summary>
    private static string LandmarkOrStructure(string id) =>
        id.Contains("landmark") && !id.Contains("dental_landmark") ? Names.BonyLandmark : DentalOrStructure(id);

    private IEnumerator UpdateTerms(TermImport import)
    {
        yield return CreateTerms(import);
        // Converted again because CreateTerms left the record IDs out of currentCSVJSONList. This
        // refills that list.
        yield return ConvertCSVToEntries(
            import.File, import.Term.ContentType, import.Columns, true, includeObjectLinkField: true);
        if (import.Term != Term.Latin)
        {
            Log.Info(import.LogName + " - Creation complete; linking...");
        }

        foreach (JsonNode row in Each(currentCSVJSONList))
        {
            Log.Info("CSV Entry: " + row.Compact());
            // A row without an ID is allowed: FindTerm logs it and leaves currentJSON null, so the
            // row is passed over.
            yield return FindTerm(import, row.ID());
            if (currentJSON is { } term)
            {
                string label = import.Term.Label, link = MakeEntryLink(term).Compact();
                Log.Info($"{label} entry: {term.Compact()}{(import.Term == Term.Latin ? "" : $"\n{label} Link: {link}")}");
                yield return LinkTerm(import, term, row.TextOf(ObjectLinkField), "objectID", showsRecords: true);
            }
        }

        Log.Info(import.LogName + " - End");
    }

    private IEnumerator AddBrainTerms(TermImport import, bool logsEnd = true)
    {
        yield return CreateTerms(import);
        // Without an objectId column the terms are still created, but nothing is linked.
        foreach (CsvRow row in Each(ParseCSV(import.File, trim: true).Where(row => row.Cells.ContainsKey("objectId"))))
        {
            yield return FindTerm(import, row[import.IDColumn]);
            if (currentJSON is { } term)
            {
                Log.Info("objectIDs: " + row["objectId"]);
                yield return LinkTerm(import, term, row["objectId"], "objectID", showsRecords: false);
            }
        }

        if (logsEnd)
        {
            Log.Info(import.LogName + " - End");
        }
    }

    private IEnumerator AddLandmarkTerms(TermImport import)
    {
        yield return CreateTerms(import);
        foreach (CsvRow row in Each(ParseCSV(import.File, trim: true)))
        {
            Log.Info("Row Entry: " + row[import.IDColumn]);
            yield return FindTerm(import, row[import.IDColumn]);
            if (currentJSON is { } term)
            {
                Log.Info($"{import.Term.Label} entry: {term.Compact()}");
                yield return LinkTerm(import, term, row["Landmark_IDs"], "landmarkID", showsRecords: true);
            }
        }

        Log.Info(import.LogName + " - End");
    }

    private IEnumerator CreateTerms(TermImport import)
    {
        Log.Info(import.LogName + " - Begin");
        // With warnIfExists false, running the job again updates existing terms from the file
        // instead of leaving them.
        yield return MakeEntriesFromCSV(
            import.File, import.Term.ContentType, import.Columns, "id", warnIfExists: false, trim: true);
    }

    private IEnumerator FindTerm(TermImport import, string? id)
    {
        // Cleared because an empty ID sends no request: the result of an earlier one would
        // otherwise pass for the term, and records would get the wrong link.
        currentJSON = null;
        if (!string.IsNullOrEmpty(id))
        {
            yield return Find(import.Term.ContentType, id);
        }

        // Callers test currentJSON too, so a failed lookup, no match and several matches all end
        // in the row being skipped.
        if (currentJSON is null)
        {
            Log.Error($"No single {import.Term.ContentType} \"{id}\" was found, so nothing is linked to it.");
        }
    }

    /// <param name="cell">The IDs of the records, between bars.</param>
    private IEnumerator LinkTerm(TermImport import, JsonNode term, string? cell, string idLabel, bool showsRecords)
    {
        // Affects the log alone. A bar is enough, so "a|" counts as several although Pieces gives
        // one.
        bool hasSeveral = cell?.Contains('|') ?? false;
        foreach (string id in Pieces(cell))
        {
            Log.Info($"{idLabel}{(hasSeveral ? "" : "s")}: {id}");
            // The type is worked out for each ID, so one cell may mix structures and landmarks.
            // This lookup replaces currentJSON, which is why the term comes in as a parameter.
            yield return Find(import.TypeOfRecord(id), id);
            if (currentJSON is not { } record)
            {
                Log.Info("Skipping: " + id);
                continue;
            }

            if (showsRecords && hasSeveral && import.Term == Term.Definition)
            {
                Log.Info("Exisiting:\n" + record.Compact());
            }

            // Replaces the link the record had. If two rows name the same record, the later one
            // wins.
            record.Set(import.Term.LinkField, MakeEntryLink(term));
            if (showsRecords)
            {
                Log.Info("Modifying:\n" + record.Compact());
            }

            yield return SaveEntry(record);
        }
    }

    /// <summary>
    /// ContentType is the term's own type, LinkField the field that points to it from a record, and
    /// Label its name in the log. Being a record, it is compared by value.
    /// </summary>
    private sealed record Term(string ContentType, string LinkField, string Label)
    {
        public static readonly Term Definition = new(Names.Definition, "definition", "Def");
        public static readonly Term Latin = new(Names.LatinName, "latinName", "Latin");
        public static readonly Term Pronunciation = new(Names.PronunciationFile, "pronunciation", "Pronunciation");
    }

    private sealed record TermImport(
        string LogName, string File, Term Term, Func<string, string> TypeOfRecord, Dictionary<string, string> Columns)
    {
        /// <summary>
        /// Turns the column map round: for cerebral_latin it gives Latin ID. First throws if no
        /// column has the target id, so each import needs one.
        /// </summary>
        public string IDColumn => Columns.First(column => column.Value == "id").Key;
    }
}
