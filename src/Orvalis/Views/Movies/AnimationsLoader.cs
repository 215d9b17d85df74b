/*
 * Builds the lookup tables for movies and answers queries from them. From the first frame
 * LoadAnimations waits for the store and the structures, passes each record to Add and then files
 * the search words. Lookups made before doneLoading is true may miss movies. Add fills the tables
 * and keeps them in step: a movie ID leads to both the record and its AnimationsObject, while an
 * entry ID leads to the movie ID first.
 */
using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.Views;

/// <summary>Reads the list of movies once, and finds a movie by its IDs, its pack or its title.</summary>
public sealed partial class AnimationsLoader : Manager<AnimationsLoader>
{
    /// <summary>
    /// The key in animationsByIAPId for movies without a pack; their own iap stays empty.
    /// </summary>
    private const string NoPack = "free_movies";

    private readonly Dictionary<string, string> animationIDsByContentfulEntryIDs = [];
    private readonly Dictionary<string, List<AnimationsObject>> animationsByIAPId = [];
    private readonly Dictionary<string, AnimationJSON> animationJSONsById = [];

    public List<AnimationsObject> animationsList { get; } = [];

    public Dictionary<string, AnimationsObject> animationsByID { get; } = [];

    public bool doneLoading { get; private set; }

    /// <summary>
    /// Logs a miss, whereas GetAnimationsObjectByID returns null in silence.
    /// </summary>
    public AnimationJSON? GetAnimationByID(string id)
    {
        if (!animationJSONsById.TryGetValue(id, out AnimationJSON? record))
        {
            Log.Error("Cannot find AnimationJSON with ID: " + id);
        }

        return record;
    }

    /// <summary>
    /// The second lookup cannot miss, because Add files an entry ID only after the movie and its
    /// record.
    /// </summary>
    public AnimationJSON? GetAnimationByContentfulID(string entryID) =>
        animationIDsByContentfulEntryIDs.TryGetValue(entryID, out string? id) ? animationJSONsById[id] : null;

    public AnimationsObject? GetAnimationsObjectByContentfulID(string entryID) =>
        animationIDsByContentfulEntryIDs.TryGetValue(entryID, out string? id) ? animationsByID[id] : null;

    public AnimationsObject? GetAnimationsObjectByID(string id) => animationsByID.GetValueOrDefault(id);

    /// <param name="id">A pack's key or its identifier.</param>
    public List<AnimationsObject>? GetAnimationsByIAPID(string id)
    {
        // The ID is tried as a key first, and is converted as an identifier only if that finds
        // nothing.
        List<AnimationsObject>? movies =
            animationsByIAPId.GetValueOrDefault(id)
                ?? animationsByIAPId.GetValueOrDefault(StoreManager.ConvertIdentifierToIAPID(id));
        if (movies is null)
        {
            Log.Error("Cannot find IAP Id: " + id);
        }

        return movies;
    }

    public bool CheckHasAsset(string entryID) => animationIDsByContentfulEntryIDs.ContainsKey(entryID);

    /// <summary>
    /// An unknown entry gives an asset with empty fields instead of null, so callers must look at
    /// its type.
    /// </summary>
    public KestruneAsset GetAsset(string entryID) => GetAnimationsObjectByContentfulID(entryID) is { } movie
        ? new() { type = AssetKind.Animation, system = movie.iap, id = movie.name, matchingWord = "" }
        : new() { type = "", system = "", id = "", matchingWord = "" };

    /// <summary>
    /// Titles are translated at each call, so the search follows the current language. Text and
    /// title are both made plain first, or they could not be compared alike.
    /// </summary>
    public List<KestruneAsset> Search(string text)
    {
        var wanted = new SearchTerm(SearchText.Plain(text));
        return
        [
            .. animationsList
                .Select(movie => new KestruneAsset(AssetKind.Animation, movie.iap, movie.name,
                    AppSearchPriority.OfName(wanted, SearchText.Plain(LocalizationManager.Text(movie.fullName))), ""))
                .Where(hit => hit.priority != AppSearchPriority.None),
        ];
    }

    protected override void OnFirstFrame() => StartRoutine(LoadAnimations());

    /// <summary>
    /// An identifier that the store cannot convert gives an empty key, and Add then files the movie
    /// under NoPack.
    /// </summary>
    private static string PackKeyOf(string identifier)
    {
        string key = StoreManager.ConvertIdentifierToIAPID(identifier);
        if (key == "")
        {
            Log.Error("Unknown IAP value: " + identifier);
        }

        return key;
    }

    private IEnumerator LoadAnimations()
    {
        // Add asks the store which packs are loaded and looks up structures, so both must be ready
        // before the list is read.
        yield return Wait.Until(() => StoreManager.instance.m_hasLoadedIAPAssets && StructureManager.doneLoading);
        try
        {
            ContentPaths.ReadList<AnimationJSON>(ContentPaths.Animations).ForEach(Add);
            // Goes through animationsList, so it must come after the records were added.
            FileWords();
            // A change of language files the words of the new one as well; nothing here takes the
            // former ones out.
            LocalizationManager.instance.languageChangeEvent += FileWords;
        }
        finally
        {
            // Set even if reading throws, so that nobody waits for ever. It tells that loading has
            // ended, not that it succeeded.
            doneLoading = true;
        }
    }

    private void Add(AnimationJSON record)
    {
        // The first pack of the record that is loaded gives the movie its key. If none is, the
        // movie counts as free.
        string? identifier = record.fields.iapAssets?.Find(StoreManager.instance.IsIAPAssetLoaded);
        var movie =
            new AnimationsObject(record.fields, isFree: identifier is null, identifier is null ? "" : PackKeyOf(identifier));
        // The first movie with an ID wins. Leaving before the other tables are touched keeps them
        // free of the second one.
        if (!animationsByID.TryAdd(movie.name, movie))
        {
            Log.Error("Two movies have the ID " + movie.name);
            return;
        }

        animationsList.Add(movie);
        animationJSONsById[movie.name] = record;
        animationIDsByContentfulEntryIDs[record.EntryID ?? ""] = movie.name;
        string pack = movie.iap == "" ? NoPack : movie.iap;
        // Has no effect if the pack already has its list.
        animationsByIAPId.TryAdd(pack, []);
        animationsByIAPId[pack].Add(movie);
        // Without structures the loop is empty, which spares an error for each structure the movie
        // names.
        foreach (string entryID in StructureManager.HasStructures ? record.fields.getAssociatedStructureContentfulEntryIDs() : [])
        {
            if (StructureManager.GetStructureJSONByEntryID(entryID)?.fields.objectId is { } objectID)
            {
                // Files the movie under the structure's own ID, so that a search for the structure
                // can lead to it.
                AppSearchManager.Instance.AddID(objectID, AssetKind.Animation, movie.iap, movie.name);
            }
            else
            {
                Log.Error("Cannot find structure: " + entryID);
            }
        }
    }

    private void FileWords()
    {
        foreach (AnimationsObject movie in animationsList)
        {
            string? words =
                animationJSONsById[movie.name].fields.associatedWords?.ReturnStringForLocale(LocalizationManager.Language);
            foreach (string word in SearchText.WordsIn(words))
            {
                AppSearchManager.Instance.AddWord(word, AssetKind.Animation, movie.iap, movie.name);
            }
        }
    }
}
