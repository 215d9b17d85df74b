namespace Orvalis.Accounts;

// The one conversion of the older library. It can be cut short at any moment and goes on at the next start.
public sealed partial class ShareableContentManager
{
    public const string CONTENT_CONVERTED = "savedContentConverted";
    public const string OLD_CONTENT_DELETED = "oldSavedContentDeleted";

    private const int Done = -1;
    private const int NothingDeleted = -2;

    private static FavoritesManager OlderLibrary => FavoritesManager.Instance;

    public bool HasConvertedSavedContent() => GetLastConvertedSavedContent() == Done;

    public bool HasDeletedOldSavedContent() => GetLastDeletedOldSavedContent() == Done;

    public int GetLastConvertedSavedContent() => Settings.GetInt(CONTENT_CONVERTED);

    public int GetLastDeletedOldSavedContent() => Settings.GetInt(OLD_CONTENT_DELETED, NothingDeleted);

    [Promised]
    public void ResetConvertedSavedContentIndex() => Settings.SetInt(CONTENT_CONVERTED, 0);

    [Promised]
    public void ResetDeletedOldSavedContentIndex() => Settings.SetInt(OLD_CONTENT_DELETED, NothingDeleted);

    /// <summary>What a full disk has kept from being converted stays, and is tried again at the next start.</summary>
    public IEnumerator ConvertSavedContent(bool triggerAddContentEvent, bool force)
    {
        if (HasConvertedSavedContent() && !force)
        {
            yield break;
        }

        yield return Wait.Until(() => OlderLibrary.startupFinished);
        if (OlderLibrary.entryList.Count == 0)
        {
            yield break;
        }

        // From the first entry, whatever the marker says: the items themselves tell which entries are done.
        OlderLibrary.SortByCreationOrder();
        foreach ((int index, LibraryEntry entry) in OlderLibrary.entryList.Index().Where(one => !IsConverted(one.Item)).ToArray())
        {
            // Each has pictures to write, and the user may be looking at the body by now.
            yield return null;
            Settings.SetInt(CONTENT_CONVERTED, index);
            if (new ShareableContent(entry) is { m_content: not null } item)
            {
                AddContentFromUserInputOrConversion(item, shouldSort: false, triggerAddContentEvent);
            }
        }

        bool isComplete = OlderLibrary.entryList.TrueForAll(IsConverted);
        yield return DeleteOldSavedContent();
        if (isComplete)
        {
            Settings.SetInt(CONTENT_CONVERTED, Done);
        }
    }

    /// <summary>Deletes only the entries that have become items.</summary>
    public IEnumerator DeleteOldSavedContent()
    {
        if (HasDeletedOldSavedContent())
        {
            yield break;
        }

        yield return Wait.Until(() => OlderLibrary.startupFinished);
        List<LibraryEntry> entries = OlderLibrary.entryList;
        if (entries.Count == 0)
        {
            yield break;
        }

        OlderLibrary.SortByCreationOrder();
        bool areAllGone = true;
        for (int index = entries.Count - 1; index >= 0; index--)
        {
            Settings.SetInt(OLD_CONTENT_DELETED, index);
            areAllGone &= IsConverted(entries[index]) && entries[index].Delete();
        }

        OlderLibrary.UnloadLibrary();
        if (areAllGone)
        {
            Settings.SetInt(OLD_CONTENT_DELETED, Done);
        }
    }

    private bool IsConverted(LibraryEntry entry) => m_shareableContentList.Exists(item => item.m_oldID == entry.fileID);
}
