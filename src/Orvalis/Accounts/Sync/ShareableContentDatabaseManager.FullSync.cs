using System.Text.Json.Nodes;

namespace Orvalis.Accounts;

// The full sync. Nothing leaves the library before what replaces it is on the disk, so it may be cut off at any point.
public sealed partial class ShareableContentDatabaseManager
{
    /// <summary>How many items travel at once. Each step of an item costs a frame and a round trip.</summary>
    private const int Lanes = 8;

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
        if (m_syncError)
        {
            yield break;
        }

        Pending<List<ShareableContent>?> reading = Background.Run(() => EntriesIn(request.Reply));
        yield return reading;
        if (reading.Result is { } results)
        {
            entries.AddRange(results);
            Prepared(completion);
        }
        else
        {
            Log.Warning("Error accessing content results JSONArray");
            m_syncError = true;
        }
    }

    private static List<ShareableContent>? EntriesIn(ServerReply reply) => (reply.Message.Member("results") as JsonArray)
        ?.Select(ShareableContent.CreateFromServerEntry).OfType<ShareableContent>()
        .Where(entry => entry.m_contentType is not (ShareableContent.SHAREABLE_CONTENT_SHAREDVIEW
            or ShareableContent.SHAREABLE_CONTENT_SHAREDTOUR))
        .ToList();

    /// <summary>Begins the steps in their order, a few at a time, and ends when all have. Each is asked for only as it begins.</summary>
    private IEnumerator SideBySide(IEnumerable<IEnumerator> steps)
    {
        List<Routine> running = [];
        int CountRunning()
        {
            m_syncError |= running.Exists(step => step.HasFailed);
            running.RemoveAll(step => !step.IsRunning);
            return running.Count;
        }

        foreach (IEnumerator step in steps)
        {
            running.Add(UniversalAppMaster.instance.StartRoutine(step));
            while (CountRunning() >= Lanes)
            {
                yield return null;
            }
        }

        while (CountRunning() > 0)
        {
            yield return null;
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

    /// <summary>None is begun after the first that fails.</summary>
    private IEnumerator UploadFinalUserEntries(SyncPlan plan)
    {
        IEnumerable<(ShareableContent Item, IEnumerator Step)> uploads = plan.Uploads.Select(item => (item, UploadUnknown(item)))
            .Concat(plan.Changes.Select(change => (change.Item, UploadNewer(change.Item, change.Link, change.IsMarkedDeleted))));
        return SideBySide(uploads.TakeWhile(_ => !m_syncError).Where(one => IsInLibrary(one.Item)).Select(one => one.Step));
    }

    private IEnumerator UploadUnknown(ShareableContent item)
    {
        // A sample keeps its time, by which every device tells that nobody has changed it.
        if (!item.IsUntouchedSample)
        {
            // In its file too, or after a restart it would look older than its own copy on the server.
            item.m_lastModified = Math.Max(item.m_lastModified, ShareableContent.WholeSecondsNow);
            Pending<bool> saving = item.SaveInBackground();
            yield return saving;
            m_syncError |= !saving.Result;
        }

        if (!m_syncError)
        {
            yield return UploadNewContent(item);
        }
    }

    private IEnumerator UploadNewer(ShareableContent item, string link, bool isMarkedDeleted)
    {
        item.SetContentLink(link);
        if (isMarkedDeleted)
        {
            yield return Require(new ServerRequest("undo_deleted_content.php", ("contentID", item.GetId())));
        }

        if (!m_syncError)
        {
            yield return UploadModifiedContent(item);
        }
    }

    /// <summary>One that fails leaves the old copy and does not stop the others, but the sync does not count as done.</summary>
    private IEnumerator DownloadFinalContentFiles(List<ShareableContent> downloads)
    {
        int done = 0;
        IEnumerator Download(ShareableContent entry)
        {
            List<(string Path, byte[] Bytes)>? pictures = null;
            if (IsSameAccount())
            {
                yield return DownloadShareableContentWebRequest(entry, withThumbnails: true, files => pictures = files);
            }

            m_syncError |= pictures is null;
            yield return pictures is null ? null : Keep(entry, pictures);
            UpdateSyncProgressPercent(0.3f, 0.9f, ++done / (float)downloads.Count);
        }

        UpdateSyncProgressPercent(0.3f, 0.9f, 0);
        yield return SideBySide(downloads.Select(Download));
        UpdateSyncProgressPercent(0.3f, 0.9f, 1);
    }

    private IEnumerator Keep(ShareableContent item, List<(string Path, byte[] Bytes)> pictures)
    {
        // The user may change or delete the old copy at any moment of this, and that holds.
        ShareableContent? older = Library.GetContentWithID(item.GetId());
        if (older?.m_lastModified > item.m_lastModified || DeletedIDs.Contains(item.GetId()))
        {
            yield break;
        }

        int? changes = older?.FileChanges;
        Pending<bool> writing = (older ?? item).WriteInBackground(() =>
            pictures.TrueForAll(picture => ShareableContent.CreateImageFileFromBytes(picture.Bytes, picture.Path)) && item.Save());
        yield return writing;
        m_syncError |= !writing.Result;
        if (writing.Result && older?.FileChanges == changes && Library.AddContentFromSyncDownload(item, isSaved: true))
        {
            onAddSyncedContent?.Invoke(item);
        }
    }
}
