/*
 * Exports the diseases' names and texts in all languages to a table, and works out which Japanese
 * belongs to which disease. Both jobs first fetch the diseases into the shared currentJSONList and
 * then read from it, so the fetch has to finish before anything else runs. The correction goes
 * through Corrected once per disease, steered by a CSV that pairs a disease with the one that
 * holds its Japanese. Its results end up in the log.
 */
namespace Orvalis.Authoring;

// The export of the disease texts, and the trial of a correction of their Japanese.
public sealed partial class ContentfulUploader
{
    public void DownloadNIHAndPutIntoCSVButton() => StartJob(DownloadNIHAndPutIntoCSVCoroutine);

    /// <summary>Starts nothing. The screen starts <see cref="FixJapaneseNIHData"/> itself.</summary>
    [Promised]
    public void FixJapaneseNIHDataButton() { }

    /// <summary>
    /// Shows each disease with the Japanese that was stored on another one. It sends nothing: saved, a second run would take
    /// the corrected entries for its sources.
    /// </summary>
    public IEnumerator FixJapaneseNIHData()
    {
        Log.Info("FixJapaneseNIHData - Begin");
        List<CsvRow> collection = ParseCSV("medline_nih_japanese_correx", trim: true);
        yield return FetchAll(Names.Disease);
        Log.Info("READ IN diseases.Count: " + currentJSONList.Count);
        EntryMap diseases = ListedBy("name", "disease");
        // Corrected writes into the node it is given, so it gets a deep clone. Without that, a
        // disease corrected early could pass its new Japanese on to a later one that names it as
        // source. Diseases for which it returns null drop out through OfType.
        List<JsonNode> fixedDiseases =
            [.. Listed().Select(disease => Corrected(disease.DeepClone(), collection, diseases)).OfType<JsonNode>()];
        Log.Info("UPLOADING fixedDiseases.Count: " + fixedDiseases.Count);
        fixedDiseases.ForEach(disease => Log.Info("Uploading JSON: \n" + disease.Compact()));
        Log.Info("FixJapaneseNIHData - End");
    }

    /// <summary>
    /// If a row has A as the correct term and B as the incorrect one, disease A receives the
    /// Japanese name, text and reading now stored on B. The first row that matches the name counts.
    /// </summary>
    private static JsonNode? Corrected(JsonNode disease, List<CsvRow> corrections, EntryMap diseases)
    {
        string? name = disease.TextOf("name");
        Log.Info("Now fixing: " + name);
        Log.Info("Starting JSON: \n" + disease.Compact());
        CsvRow? row = corrections.Find(row => row["CORRECT Medline Disease Term"] == name);
        string holder = row?["INCORRECT Medline Disease Term CURRENTLY IN CONTENTFUL"] ?? "";
        var given = (Term: row?["Japanese Disease Term"], Text: row?["Japanese Explanation"], Reading: row?["Japanese Hiragana"]);
        if (row is not null)
        {
            Log.Info($"Found: {name} in CSV. It's data was put into: {holder}");
        }

        // Empty both when no row matches and when the row leaves that column blank. Past this
        // point row is therefore not null, and given holds the cells of a real row.
        if (holder == "")
        {
            Log.Error($"Couldn't find an entry that {name}'s data went into!");
            return null;
        }

        Log.Info($"Now looking for: {holder} in Contentful data...");
        JsonNode? source = diseases.Find(holder);
        (string? term, string? text, string? reading) =
            (source.TextOf("name", Languages.Japanese), source.TextOf("text", Languages.Japanese), source.TextOf("hiraganaText"));
        if (source is not null)
        {
            Log.Info($"Found info for: {name} in: {holder}");
            Log.Info("japaneseName: " + term);
            Log.Info("japaneseText: " + text);
            Log.Info("hiraganaName: " + reading);
        }

        // The Japanese name decides for all three values: without it, text and reading come from
        // the CSV too, so the two sources are not mixed. If the CSV has no name either, the
        // disease is left out.
        if (string.IsNullOrEmpty(term))
        {
            Log.Error($"Couldn't find {holder} in the current Contentful data!");
            if (given.Term == "")
            {
                return null;
            }

            Log.Info("Using data in the CSV instead!");
            (term, text, reading) = given;
        }

        // A missing text or reading is written as an empty string, so that the wrong Japanese
        // already on this disease does not stay beside the new name.
        disease.Set("name", term, Languages.Japanese).Set("text", text ?? "", Languages.Japanese)
            .Set("hiraganaText", reading ?? "");
        Log.Info("Fixed JSON: \n" + disease.Compact());
        return disease;
    }

    private IEnumerator DownloadNIHAndPutIntoCSVCoroutine()
    {
        // Strings are written with JSON escapes, so a line break inside a text becomes \n and the
        // row stays on one line. Values of other kinds go out as compact JSON.
        static string Cell(JsonNode? value) =>
            value?.GetValueKind() == System.Text.Json.JsonValueKind.String ? TextRules.Quoted(value.Text()!) : value.Compact();

        Log.Info("DownloadNIHAndPutIntoCSVCoroutine - Begin");
        yield return FetchAll(Names.Disease);
        // Two columns per language, name before text, in the order of Languages.All. The cells
        // below follow the same order, so a change to one needs the same change to the other.
        string header = "ID"
            + string.Concat(Languages.All.Select(Languages.EnglishName).Select(name => $",{name} Name,{name} Text"));
        SaveTable(Names.DiseaseExportFile, header, disease =>
        [
            disease.ID() ?? "",
            .. Languages.All.SelectMany(locale =>
                new[] { Cell(disease.Value("name", locale)), Cell(disease.Value("text", locale)) }),
        ]);
        Log.Info("DownloadNIHAndPutIntoCSVCoroutine - end");
    }
}
