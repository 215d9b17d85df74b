using System.Text.Json.Nodes;

namespace Orvalis.Accounts;

// The full sync. Nothing leaves the library before what replaces it is on the disk, so it may be cut off at any point.
public sealed partial class ShareableContentDatabaseManager
{
    public void UpdateSyncProgressPercent(float min, float max, float t) =>
        syncUpdateEvent?.Invoke(min + (max - min) * Math.Clamp(t, 0, 1));

    private void Prepared(float completion) => UpdateSyncProgressPercent(0.15f, 0.3f, completion);

    private IEnumerator PerformUserSync(bool startedByUser)
    {
        if (!IsSameAccount())
        {
            yield break;
        }

        bool isDone = false;
        (m_syncError, m_currentlySyncing) = (false, true);
        OweFullSync();
        try
        {
            BorderIndicator.instance?.ShowBorderIndicator();
            Account.UpdateSyncProgress(0);
            syncBeganEvent?.Invoke();
            UpdateSyncProgressPercent(0, 0.1f, 1);
            Prepared(0);
            yield return SyncSteps(startedByUser);
            isDone = !m_syncError;
            if (isDone)
            {
                SetAsCurrentlySynced();
            }
        }
        finally
        {
            m_currentlySyncing = false;
            BorderIndicator.instance?.HideBorderIndicator();
            Library.Sort();
            syncFinishedEvent?.Invoke(isDone);
        }
    }

    private IEnumerator SyncSteps(bool startedByUser)
    {
        List<ShareableContent> entries = [], deletedEntries = [];
        yield return DownloadList("get_all_user_content.php", entries, completion: 0.2f);
        yield return DownloadList("get_deleted_user_content.php", deletedEntries, completion: 0.4f);
        HashSet<string> deleted = [.. deletedEntries.Select(entry => entry.GetId())];
        if (!m_syncError && deleted.Except(entries.Select(entry => entry.GetId())).FirstOrDefault() is { } stray)
        {
            Log.Warning($"ERROR - Deleted content ID: {stray} not found in downloaded user content");
            m_syncError = true;
        }

        if (m_syncError)
        {
            ShowGenericError(isShareLink: false);
            yield break;
        }

        // An item that was deleted between the two lists has its time from the second.
        entries = [.. deletedEntries.Concat(entries).DistinctBy(entry => entry.GetId())];
        var plan = new SyncPlan(Library.GetAllContent(), entries, deleted, matchesOlderItems: !Settings.Has(SYNCED_OLD_CONTENT));
        Prepared(0.6f);
        Remove(plan.Removals);
        Prepared(0.7f);
        yield return SendDeletions(entries, plan);
        if (m_syncError)
        {
            yield break;
        }

        Prepared(0.8f);
        yield return UploadFinalUserEntries(plan);
        if (m_syncError)
        {
            yield break;
        }

        yield return DownloadFinalContentFiles(plan.Downloads);
        UpdateSyncProgressPercent(0.9f, 1, 0);
        Remove(plan.Twins.Where(twin => twin.ReplacementID is null || Library.GetContentWithID(twin.ReplacementID) is not null)
            .Select(twin => twin.Item));
        UpdateSyncProgressPercent(0.9f, 1, 0.5f);
        if (m_syncError && startedByUser)
        {
            ShowGenericError(isShareLink: false);
        }
    }

    private IEnumerator DownloadList(string endpoint, List<ShareableContent> entries, float completion)
    {
        if (m_syncError)
        {
            yield break;
        }

        var request = new ServerRequest(endpoint, ("email", Account.email));
        yield return Require(request);
        if (request.Reply.Message.Member("results") is JsonArray results && !m_syncError)
        {
            entries.AddRange(results.Select(ShareableContent.CreateFromServerEntry).OfType<ShareableContent>()
                .Where(entry =>
                    entry.m_contentType is not (ShareableContent.SHAREABLE_CONTENT_SHAREDVIEW or ShareableContent.SHAREABLE_CONTENT_SHAREDTOUR)));
            Prepared(completion);
        }
        else if (!m_syncError)
        {
            Log.Warning("Error accessing content results JSONArray");
            m_syncError = true;
        }
    }

    private void Remove(IEnumerable<ShareableContent> items)
    {
        List<ShareableContent> going = [.. items];
        foreach (ShareableContent item in going)
        {
            Library.DeleteContentFromSyncDownload(item);
            onDeleteSyncedContent?.Invoke(item);
        }

        // Lists name items by their places, which have moved.
        if (going.Count > 0)
        {
            Library.Sort();
        }
    }

    /// <summary>A deletion is dropped when its item was changed after this device last knew it.</summary>
    private IEnumerator SendDeletions(List<ShareableContent> entries, SyncPlan plan)
    {
        foreach (string id in DeletedIDs.TakeWhile(_ => !m_syncError))
        {
            ShareableContent? entry = entries.Find(one => one.GetId() == id);
            if (entry is null || LastSync < Math.Max(Library.GetContentWithID(id)?.m_lastModified ?? 0, entry.m_lastModified))
            {
                ForgetDeletion(id);
                continue;
            }

            yield return UploadDeletedContent(id);
            plan.Downloads.Remove(entry);
        }
    }

    private IEnumerator UploadFinalUserEntries(SyncPlan plan)
    {
        bool GoesOn<T>(T _) => !m_syncError;
        bool IsKept(ShareableContent item) => Library.GetContentWithID(item.GetId()) == item;

        foreach (ShareableContent item in plan.Uploads.TakeWhile(GoesOn).Where(IsKept))
        {
            // In its file too, or after a restart it would look older than its own copy on the server.
            item.m_lastModified = Math.Max(item.m_lastModified, ShareableContent.WholeSecondsNow);
            m_syncError = !item.Save();
            yield return m_syncError ? null : UploadNewContent(item);
        }

        foreach ((ShareableContent item, string link, bool isMarkedDeleted) in plan.Changes.TakeWhile(GoesOn)
            .Where(one => IsKept(one.Item)))
        {
            item.SetContentLink(link);
            if (isMarkedDeleted)
            {
                yield return Require(new ServerRequest("undo_deleted_content.php", ("contentID", item.GetId())));
            }

            yield return m_syncError ? null : UploadModifiedContent(item);
        }
    }

    /// <summary>One that fails leaves the old copy and does not stop the others, but the sync does not count as done.</summary>
    private IEnumerator DownloadFinalContentFiles(List<ShareableContent> downloads)
    {
        UpdateSyncProgressPercent(0.3f, 0.9f, 0);
        foreach ((int index, ShareableContent entry) in downloads.Index())
        {
            List<(string Path, byte[] Bytes)>? pictures = null;
            yield return IsSameAccount() ? Fetch(entry, withThumbnails: true, files => pictures = files) : null;
            m_syncError |= pictures is null;
            yield return pictures is null ? null : Keep(entry, pictures);
            UpdateSyncProgressPercent(0.3f, 0.9f, (index + 1f) / downloads.Count);
        }

        UpdateSyncProgressPercent(0.3f, 0.9f, 1);
    }

    private IEnumerator Keep(ShareableContent item, List<(string Path, byte[] Bytes)> pictures)
    {
        // The user may have changed or deleted the old copy while this one was on its way.
        ShareableContent? older = Library.GetContentWithID(item.GetId());
        if (older?.m_lastModified > item.m_lastModified || DeletedIDs.Contains(item.GetId()))
        {
            yield break;
        }

        // Nobody else can touch the files of a new item, so another thread waits for the disk.
        Pending<bool>? writing = older is null ? Background.Run(() => WritePictures(pictures) && item.Save()) : null;
        if (writing is not null)
        {
            yield return writing;
        }

        if ((writing?.Result ?? WritePictures(pictures)) && Library.AddContentFromSyncDownload(item, isSaved: older is null))
        {
            onAddSyncedContent?.Invoke(item);
        }
        else
        {
            m_syncError = true;
        }
    }
}
