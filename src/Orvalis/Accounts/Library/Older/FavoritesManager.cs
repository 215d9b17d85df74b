/*
 * Loads the older library's entries into a list, adds sample tours and a notecard on the first
 * start, and then sets startupFinished. The conversion in ShareableContentManager waits for that
 * flag, walks entryList, deletes the converted entries' files and empties the list through
 * UnloadLibrary. New entries are numbered by lastOrderingValue, which LoadLibrary must raise
 * first.
 */
namespace Orvalis.Accounts;

/// <summary>Reads the library of earlier versions and has it converted. The samples reach the library the same way.</summary>
public sealed class FavoritesManager : Manager<FavoritesManager>
{
    public const string SamplesMadeKey = "hasMadeSampleTours";

    /// <summary>
    /// Starts at -1 so that the first entry added to an empty library gets 0.
    /// </summary>
    private int lastOrderingValue = -1;

    public static FavoritesManager Instance => instance;

    public List<LibraryEntry> entryList { get; } = [];

    public bool startupFinished { get; private set; }

    public void LoadLibrary()
    {
        if (!Directory.Exists(LibraryEntry.Folder))
        {
            LibraryEntry.CreateFolders();
            return;
        }

        entryList.AddRange(LibraryFiles.List(LibraryEntry.Folder)
            .Where(path => !Path.GetFileName(path).Contains(".DS_Store"))
            .Select(LibraryEntry.Read)
            .OfType<LibraryEntry>());
        // Appending the present value gives Max something to work on when no entry was read, and
        // keeps the counter from falling. Entries numbered 0 and 4 make it 4, so the next one gets
        // 5.
        lastOrderingValue = entryList.Select(entry => entry.creationOrder).Append(lastOrderingValue).Max();
        SortByCreationOrder();
    }

    public void SortByCreationOrder() => entryList.Sort((one, other) => one.creationOrder.CompareTo(other.creationOrder));

    /// <summary>False when its file could not be written; it is not in the list then.</summary>
    public bool AddElement(LibraryEntry entry, bool shouldSort = true)
    {
        // Numbered before saving because the number is written to the file; a failed save leaves a
        // gap, which sorting tolerates.
        entry.creationOrder = ++lastOrderingValue;
        if (!entry.Save())
        {
            return false;
        }

        entryList.Add(entry);
        if (shouldSort)
        {
            SortByCreationOrder();
        }

        return true;
    }

    public void UnloadLibrary() => entryList.Clear();

    public IEnumerator MakeSampleTours(bool forceMakeTours = false)
    {
        if (Settings.GetInt(SamplesMadeKey) != 0 && !forceMakeTours)
        {
            yield break;
        }

        yield return Wait.Until(() => LocalizationManager.instance.uiReady);

        // A first start that was cut short may have left some of them.
        bool areAllMade = LibrarySamples.Tours()
            .Where(tour => forceMakeTours || !entryList.OfType<TourLibraryEntry>().Any(known => known.sample == tour.sample))
            .All(tour => AddElement(tour, shouldSort: false));
        // All stops at the first tour that cannot be saved. The marker then stays unset, so the
        // next start tries again.
        if (!areAllMade)
        {
            yield break;
        }

        if (!entryList.Exists(entry => entry is NotecardLibraryEntry) && LibrarySamples.Notecard() is { } notecard)
        {
            AddElement(notecard, shouldSort: false);
        }

        Settings.SetInt(SamplesMadeKey, 1);
        Settings.Save();
    }

    protected override void OnCreate()
    {
        StartRoutine(WaitTilStartup());
        StartRoutine(ShareableContentManager.instance.ConvertSavedContent(triggerAddContentEvent: true, force: false));
    }

    private IEnumerator WaitTilStartup()
    {
        // The order matters: MakeSampleTours checks entryList for samples that exist already, and
        // startupFinished releases the conversion, which needs the full list.
        yield return SystemLoader.UntilBodyIsInSight;
        LoadLibrary();
        yield return Wait.Settled(StartRoutine(MakeSampleTours()));
        startupFinished = true;
    }
}
