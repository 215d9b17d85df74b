using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.Accounts;

/// <summary>
/// The user's library. Every change is on the disk before anyone hears of it, and one that the disk refuses is not made.
/// </summary>
public sealed partial class ShareableContentManager
{
    [Promised] public const string VIEW_SORT_PREFERENCE = "_viewsSortPreference";
    public const string USER_CONTENT_SORT_KEY = "user_content_sort";
    public const string USER_CONTENT_SORT_DATE_ASCENDING = "date_ascending";
    public const string USER_CONTENT_SORT_DATE_DESCENDING = "date_descending";
    public const string USER_CONTENT_SORT_NAME_ASCENDING = "name_ascending";
    public const string USER_CONTENT_SORT_NAME_DESCENDING = "name_descending";

    private static ShareableContentManager? m_instance;

    private Lazy<List<ShareableContent>>? items;

    static ShareableContentManager() => World.Cleared += () => m_instance = null;

    /// <summary>Everything that is not the model hides from here until <see cref="onEndScreenshot"/>.</summary>
    public event Action? onBeginScreenshot;

    public event Action? onEndScreenshot;

    /// <summary>It is on the disk. <see cref="onAddContent"/> or <see cref="onModifyContent"/> follows with its picture.</summary>
    public event Action<ShareableContent>? onWriteContent;

    public event Action<ShareableContent>? onAddContent;

    public event Action<ShareableContent>? onModifyContent;

    /// <summary>The item's files are still there.</summary>
    public event Action<ShareableContent>? onDeleteContent;

    /// <summary>The disk has refused what <see cref="onDeleteContent"/> announced.</summary>
    public event Action<ShareableContent>? onKeepContent;

    /// <summary>The places of the items have changed.</summary>
    public event Action? onSortContent;

    public static ShareableContentManager instance => m_instance ??= new ShareableContentManager();

    /// <summary>The folder has been read, so that asking for items does not wait.</summary>
    public bool IsLoaded => Items.IsValueCreated;

    private static string SortChoice => Settings.GetText(USER_CONTENT_SORT_KEY, USER_CONTENT_SORT_DATE_ASCENDING);

    private List<ShareableContent> m_shareableContentList => Items.Value;

    private Lazy<List<ShareableContent>> Items => items ??= Loading(ShareableContent.GetFilePath());

    /// <summary>Starts reading the folder on other threads. Whoever asks before that is done waits for the rest.</summary>
    public void Initialize()
    {
        Lazy<List<ShareableContent>> list = Items;
        Background.Run(() => list.Value);
    }

    public int NumContent() => m_shareableContentList.Count;

    public IReadOnlyList<ShareableContent> GetAllContent() => m_shareableContentList;

    public ShareableContent? GetShareableContentByIndex(int index)
    {
        if (index >= 0 && index < NumContent())
        {
            return m_shareableContentList[index];
        }

        Log.Error("Cannot retrieve ShareableContent. Index out of Range");
        return null;
    }

    /// <param name="index">The ID of an asset reference.</param>
    public ShareableContent? GetShareableContentByIndex(string? index) =>
        GetShareableContentByIndex(Numbers.ParseIntOr(index, -1));

    public ShareableContent? GetContentWithID(string? id) => m_shareableContentList.Find(item => item.m_contentID == id);

    public ShareableContent? GetElementNamed(string? name) => m_shareableContentList.Find(item => item.m_contentName == name);

    public int GetShareableContentCountByType(string type) => m_shareableContentList.Count(item => item.m_contentType == type);

    public List<KestruneAsset> GetShareableContentViewAssetsByType(string type, string assetType) =>
    [
        .. m_shareableContentList.Index().Where(one => one.Item.m_contentType == type)
            .Select(one => Reference(assetType, one.Index, 0)),
    ];

    public List<ShareableNotecard> GetAllNotecards() =>
    [
        .. m_shareableContentList.Where(item => item.m_contentType == ShareableContent.SHAREABLE_CONTENT_NOTECARD)
            .Select(item => item.m_content).OfType<ShareableNotecard>(),
    ];

    [Promised]
    public long GetLatestModifiedDate(ShareableContent? ignore = null) =>
        m_shareableContentList.Where(item => item != ignore).Select(item => item.m_lastModified).DefaultIfEmpty().Max();

    public string GetNextAvailableName(string baseName)
    {
        HashSet<string> taken = [.. m_shareableContentList.Select(item => item.m_contentName)];
        return Enumerable.Range(1, taken.Count).Select(number => $"{baseName} {number}").Prepend(baseName)
            .First(name => !taken.Contains(name));
    }

    /// <summary>For a second item of that name: beside "Knee" and "Knee 1" that is "Knee 2".</summary>
    public string GetNameBeside(string name)
    {
        string start = name.TrimEnd([.. "0123456789"]);
        return GetNextAvailableName(start.EndsWith(' ') && GetElementNamed(start[..^1]) is not null ? start[..^1] : name);
    }

    /// <summary>In the order of the list; the caller ranks them by priority.</summary>
    public List<KestruneAsset> Search(string text) =>
        Find(new SearchTerm(SearchText.Plain(text))).ConvertAll(hit => hit.AsAsset());

    /// <inheritdoc cref="Search"/>
    public List<SearchHit> Find(SearchTerm wanted)
    {
        List<SearchHit> hits = [];
        foreach ((int index, ShareableContent item) in m_shareableContentList.Index())
        {
            if (AppSearchPriority.OfName(wanted, item.SearchName) is > 0 and var priority)
            {
                hits.Add(new SearchHit(new SearchContent(AssetKind.UserItem, "", Numbers.Format(index))) { Priority = priority });
            }
        }

        return hits;
    }

    public void Sort(bool manualSort = false)
    {
        Order(m_shareableContentList, SortChoice);
        if (manualSort)
        {
            KestruneAnalyticsWrapper.doEventHit("Sort User Content", SortChoice);
        }

        Raise(onSortContent);
    }

    public void SortByCreationOrder(bool ascending) =>
        Order(m_shareableContentList, ascending ? USER_CONTENT_SORT_DATE_ASCENDING : USER_CONTENT_SORT_DATE_DESCENDING);

    [Promised]
    public void SortByName(bool ascending) =>
        Order(m_shareableContentList, ascending ? USER_CONTENT_SORT_NAME_ASCENDING : USER_CONTENT_SORT_NAME_DESCENDING);

    /// <summary>False when it is there already or could not be written; in the second case its pictures are removed.</summary>
    public bool AddContentFromUserInputOrConversion(ShareableContent item, bool shouldSort, bool triggerEvent)
    {
        if (m_shareableContentList.Contains(item))
        {
            Log.Info($"Shareable Content: {item.m_contentName} already added");
            return false;
        }

        if (!item.Save())
        {
            item.Delete();
            return false;
        }

        List(item, shouldSort, triggerEvent);
        return true;
    }

    /// <summary>
    /// The user is told when it fails. An item that has left the library meanwhile is not brought back; of one that a sync has
    /// replaced, the newer copy is meant.
    /// </summary>
    public void ModifyContentName(ShareableContent chosen, string name)
    {
        if (GetContentWithID(chosen.m_contentID) is not { } item)
        {
            return;
        }

        (string before, ItemPast past) = (item.m_contentName, item.Past);
        item.RenameByUser(name);
        if (FinalizeModifiedContent(item))
        {
            Sort();
            return;
        }

        item.Rename(before);
        item.Past = past;
        ReportFailure();
    }

    public bool FinalizeModifiedContent(ShareableContent item)
    {
        long before = item.m_lastModified;
        item.SetLastModifiedDateToNow();
        if (!item.Save())
        {
            item.m_lastModified = before;
            return false;
        }

        onModifyContent?.Invoke(item);
        return true;
    }

    /// <summary>The user is told when it fails.</summary>
    public void DeleteElement(ShareableContent chosen)
    {
        if (GetContentWithID(chosen.m_contentID) is not { } item)
        {
            return;
        }

        m_shareableContentList.Remove(item);
        onDeleteContent?.Invoke(item);
        if (!item.Delete())
        {
            m_shareableContentList.Add(item);
            onKeepContent?.Invoke(item);
            ReportFailure("user_accounts_sharing_unknown_error");
        }

        Sort();
    }

    /// <summary>Raises no event and does not sort. An item with the same ID is replaced, once the new file is written.</summary>
    /// <returns>Whether the item is in the library now.</returns>
    public bool AddContentFromSyncDownload(ShareableContent item, bool isSaved = false)
    {
        if (m_shareableContentList.Contains(item) || !(isSaved || item.Save()))
        {
            return m_shareableContentList.Contains(item);
        }

        // In its place, since lists that are open name items by their places.
        if (m_shareableContentList.FindIndex(older => older.m_contentID == item.m_contentID) is >= 0 and var place)
        {
            m_shareableContentList[place] = item;
        }
        else
        {
            m_shareableContentList.Add(item);
        }

        return true;
    }

    /// <summary>Raises no event and does not sort.</summary>
    public void DeleteContentFromSyncDownload(ShareableContent item)
    {
        if (m_shareableContentList.Remove(item))
        {
            item.Delete();
        }
    }

    /// <summary>For a change of account: raises no delete events.</summary>
    public void DeleteAllLocalContent()
    {
        if (NumContent() > 0)
        {
            m_shareableContentList.RemoveAll(item => item.Delete());
            Sort();
        }
    }

    private static KestruneAsset Reference(string assetType, int index, int priority) =>
        new() { type = assetType, system = "", id = Numbers.Format(index), priority = priority, matchingWord = "" };

    private static Lazy<List<ShareableContent>> Loading(string folder) => new(() => LoadContent(folder));

    /// <summary>Leaves alone what cannot be read.</summary>
    private static List<ShareableContent> LoadContent(string folder)
    {
        SafeFile.RemoveDrafts(folder);
        SafeFile.RemoveDrafts(DataFolder.Location);
        List<ShareableContent> list =
        [
            .. LibraryFiles.List(folder)
                .Where(path => !Path.GetFileName(path).StartsWith('.') && Path.GetExtension(path) is not (".png" or ".tmp"))
                .Select(ShareableContent.CreateFromFile)
                .OfType<ShareableContent>(),
        ];
        Order(list, SortChoice);
        return list;
    }

    private void List(ShareableContent item, bool shouldSort, bool triggerEvent)
    {
        m_shareableContentList.Add(item);
        if (triggerEvent)
        {
            onAddContent?.Invoke(item);
        }

        if (shouldSort)
        {
            Sort();
        }
    }

    private static void Order(List<ShareableContent> list, string choice)
    {
        // Dates are whole seconds; within one, the ID tells which came first.
        static int ByDate(ShareableContent one, ShareableContent other) => one.m_creationDate == other.m_creationDate
            ? string.CompareOrdinal(one.m_contentID, other.m_contentID)
            : one.m_creationDate.CompareTo(other.m_creationDate);
        static int ByName(ShareableContent one, ShareableContent other) =>
            StringComparer.InvariantCultureIgnoreCase.Compare(one.m_contentName, other.m_contentName) is not 0 and var order
                ? order
                : ByDate(one, other);

        Comparison<ShareableContent>? comparison = choice switch
        {
            USER_CONTENT_SORT_DATE_ASCENDING => ByDate,
            USER_CONTENT_SORT_DATE_DESCENDING => (one, other) => ByDate(other, one),
            USER_CONTENT_SORT_NAME_ASCENDING => ByName,
            USER_CONTENT_SORT_NAME_DESCENDING => (one, other) => ByName(other, one),
            _ => null,
        };
        if (comparison is not null)
        {
            list.Sort(comparison);
        }
    }

    /// <summary>A listener that fails must not keep the others hidden, or the item from being saved.</summary>
    private static void Raise(Action? listeners)
    {
        foreach (Action listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener();
            }
            catch (Exception error)
            {
                Log.Error("A listener of the library failed", error);
            }
        }
    }
}
