/*
 * Fills and empties the tables behind the structure lookups. A load first stops the one before it
 * and clears the tables, then waits for the localisation manager, reads the records of its
 * language and files them by object ID and entry ID, passing their associated words to the search.
 * At the start the reading runs in the background; on a language change it runs in the routine
 * itself, and the anatomy search is told once the records are in. Filler records are read apart
 * from this, at the first lookup that needs them.
 */
using Orvalis.Search;

namespace Orvalis.Anatomy;

public static partial class StructureManager
{
    private static readonly OrderedDictionary<string, StructureJSON> structureList = [];
    /// <summary>
    /// Null until first asked for; an empty array means that the table was tried and gave nothing,
    /// so it is not read again.
    /// </summary>
    private static StructureJSON[]? fillers;
    private static readonly Dictionary<string, string> entryIDToObjectID = [];
    private static Routine? loading;

    static StructureManager() => World.Cleared += Forget;

    /// <summary>False from the start, and from every change of language, until that language's records are in.</summary>
    public static bool doneLoading { get; set; }

    /// <summary>Once loading is done, false means that not even the English table could be read.</summary>
    public static bool HasStructures => structureList.Count > 0;

    public static void Initialize()
    {
        Load(fromLanguageChange: false);
        LocalizationManager.instance.languageChangeEvent += LanguageChange;
    }

    public static void LanguageChange() => Load(fromLanguageChange: true);

    public static IEnumerator LoadData(bool fromLanguageChange)
    {
        yield return Wait.Until(() => LocalizationManager.instance is { uiReady: true });

        string language = LocalizationManager.Language;
        if (fromLanguageChange)
        {
            // Within the call: a tap or an undo that met an empty table would lose the other sex's twins.
            File(ReadRecords(language));
        }
        else
        {
            Pending<StructureJSON[]> reading = Background.Run(() => ReadRecords(language));
            yield return reading;
            if (reading.Error is { } error)
            {
                Log.Error("The structure table could not be read", error);
            }

            // A failed read files nothing, yet loading still ends as done, so waiting code goes
            // on.
            File(reading.Result ?? []);
        }

        doneLoading = true;
        if (fromLanguageChange)
        {
            AnatomySearch.Instance.LanguageChange();
        }
    }

    private static void Load(bool fromLanguageChange)
    {
        Forget();
        loading = UniversalAppMaster.instance.StartRoutine(LoadData(fromLanguageChange));
    }

    private static void Forget()
    {
        // Stopped before the clearing, or a load still under way could file the former language's
        // records into the emptied tables.
        loading?.Stop();
        doneLoading = false;
        structureList.Clear();
        fillers = null;
        entryIDToObjectID.Clear();
    }

    /// <summary>The fat, fluid and ventricles of cross sections have names, but no place in the body, its systems or its index.</summary>
    private static StructureJSON? FindFiller(string objectID)
    {
        if (Overlays.CrossSectionController.instance is null)
        {
            return null;
        }

        fillers ??= StructureListJSON.Load(ContentPaths.Fillers(LocalizationManager.Language))?.structures ?? [];
        return Array.Find(fillers, record => record.GetObjectID() == objectID);
    }

    private static StructureJSON[] ReadRecords(string language)
    {
        string path = ContentPaths.Structures(language);
        if (ReadAhead.Take(path, () => StructureListJSON.Load(path))?.structures is { Length: > 0 } records)
        {
            return records;
        }

        Log.Error($"The structure table is missing or damaged: {path}");
        // Falls back once: a missing German table leads to the English one, and if that is missing
        // too, to no records.
        return language == Languages.English ? [] : ReadRecords(Languages.English);
    }

    private static void File(StructureJSON[] records)
    {
        foreach (StructureJSON record in records)
        {
            string objectID = record.GetObjectID();
            // The first record with an object ID wins; a later one is skipped whole, with its
            // entry ID and words.
            if (objectID == "" || !structureList.TryAdd(objectID, record))
            {
                Log.Warning($"The structure record {record.EntryID} is skipped: its object ID \"{objectID}\" is empty or taken.");
                continue;
            }

            // Here the record stays, found by object ID, while the entry ID keeps leading to the
            // earlier one.
            if (record.GetContentfulEntryID() is { } entryID && !entryIDToObjectID.TryAdd(entryID, objectID))
            {
                Log.Warning($"The structure {objectID} cannot be linked to: its entry ID {entryID} is taken.");
            }

            // Must come before the indexing, which would otherwise take "none" for a system.
            if (record.fields.scene == "none")
            {
                record.fields.scene = "";
            }

            IndexWords(record.fields, objectID);
        }
    }

    private static void IndexWords(StructureJSONFields fields, string objectID)
    {
        // Systems "a" and "b" give "a|b"; the scene counts only where systems is null, so an empty
        // list leaves the words unindexed.
        string? system = fields.systems is { } systems ? string.Join('|', systems) : fields.scene;
        if (string.IsNullOrEmpty(system))
        {
            return;
        }

        foreach (string word in SearchText.WordsIn(fields.associatedWords))
        {
            AppSearchManager.Instance.AddWord(word, "structure", system, objectID);
        }
    }
}
