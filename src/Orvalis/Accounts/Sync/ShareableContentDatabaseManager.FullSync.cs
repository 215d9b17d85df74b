namespace Orvalis.Accounts;

// The full sync. Nothing leaves the library before what replaces it is on the disk, so it may be cut off at any point.
public sealed partial class ShareableContentDatabaseManager
{
    /// <summary>How many items travel at once. Each step of an item costs a frame and a round trip.</summary>
    private const int Lanes = 8;

    /// <summary>How often it begins again because another device was quicker.</summary>
    private const int MostRounds = 4;

    /// <summary>What was listed has changed on the server meanwhile.</summary>
    private bool isOvertaken;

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
        (m_syncError, m_currentlySyncing, isAskedFor) = (false, true, startedByUser);
        OweFullSync();
        try
        {
            BorderIndicator.instance?.ShowBorderIndicator();
            Account.UpdateSyncProgress(0);
            syncBeganEvent?.Invoke();
            UpdateSyncProgressPercent(0, 0.1f, 1);
            Prepared(0);
            for (int round = 0; round == 0 || (isOvertaken && !m_syncError && round < MostRounds); round++)
            {
                isOvertaken = false;
                yield return SyncSteps(startedByUser);
            }

            isDone = !m_syncError && !isOvertaken;
            if (isDone)
            {
                SetAsCurrentlySynced();
            }
        }
        finally
        {
            m_currentlySyncing = isAskedFor = false;
            BorderIndicator.instance?.HideBorderIndicator();
            Library.Sort();
            syncFinishedEvent?.Invoke(isDone);
        }
    }

    private IEnumerator SyncSteps(bool startedByUser)
    {
        ServerRequest lastChange = LastChangeRequest();
        yield return lastChange.Send();
        if (!IsSameAccount())
        {
            Log.Warning($"{lastChange.Endpoint}: {lastChange.Reply.Trouble}");
            m_syncError = true;
        }

        yield return MakePlan(lastChange.Reply, Prepared);
        if (plan is not { } steps)
        {
            ShowGenericError(isShareLink: false);
            yield break;
        }

        Prepared(0.6f);
        Remove(steps.Removals);
        yield return SideBySide(steps.Doubts.Select(doubt => RemoveIfSeen(doubt.Item, doubt.Entry)));
        Prepared(0.7f);
        steps.SettledDeletions.ForEach(ForgetDeletion);
        yield return SideBySide(steps.Deletions.TakeWhile(_ => !m_syncError).Select(DeleteThere));
        if (m_syncError)
        {
            yield break;
        }

        Prepared(0.8f);
        yield return UploadFinalUserEntries(steps);
        if (m_syncError)
        {
            yield break;
        }

        yield return DownloadFinalContentFiles(steps.Downloads);
        TellApart(steps.Uploads);
        UpdateSyncProgressPercent(0.9f, 1, 0);
        Remove(steps.Twins.Where(twin => twin.Item.m_lastModified == twin.Modified
            && (twin.ReplacementID is null || Library.GetContentWithID(twin.ReplacementID) is not null)).Select(twin => twin.Item));
        UpdateSyncProgressPercent(0.9f, 1, 0.5f);
        if (m_syncError && startedByUser)
        {
            ShowGenericError(isShareLink: false);
        }
    }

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
            ForgetChange(item.GetId());
            Library.DeleteContentFromSyncDownload(item);
            onDeleteSyncedContent?.Invoke(item);
        }

        // Lists name items by their places, which have moved.
        if (going.Count > 0)
        {
            Library.Sort();
        }
    }

    /// <summary>None is begun after the first that fails.</summary>
    private IEnumerator UploadFinalUserEntries(SyncPlan steps)
    {
        IEnumerable<(ShareableContent Item, IEnumerator Step)> uploads = steps.Uploads.Select(item => (item, UploadNewContent(item)))
            .Concat(steps.Changes.Select(change => (change.Item, UploadNewer(change.Item, change.Entry, change.IsMarkedDeleted))));
        return SideBySide(uploads.TakeWhile(_ => !m_syncError).Where(one => IsInLibrary(one.Item)).Select(one => one.Step));
    }

    private IEnumerator UploadNewer(ShareableContent item, ShareableContent entry, bool isMarkedDeleted)
    {
        item.SetContentLink(entry.GetContentLink());
        item.Past = item.Past with { ChangedFrom = entry.LastSeen };
        if (isMarkedDeleted)
        {
            yield return Require(new ServerRequest("undo_deleted_content.php", ("contentID", item.GetId())));
        }

        if (!m_syncError)
        {
            yield return UploadModifiedContent(item, earliest: entry.NextSecond);
        }
    }

    /// <summary>One that fails leaves the old copy and does not stop the others, but the sync does not count as done.</summary>
    private IEnumerator DownloadFinalContentFiles(List<ShareableContent> downloads)
    {
        int done = 0;
        IEnumerator Download(ShareableContent entry)
        {
            yield return IsSameAccount() ? Fetch(entry) : null;
            UpdateSyncProgressPercent(0.3f, 0.9f, ++done / (float)downloads.Count);
        }

        UpdateSyncProgressPercent(0.3f, 0.9f, 0);

        // New ones first: what has to go on as a second item gets a name that none of them has.
        ILookup<bool, ShareableContent> areNew = downloads.ToLookup(entry => Library.GetContentWithID(entry.GetId()) is null);
        yield return SideBySide(areNew[true].Select(Download));
        yield return SideBySide(areNew[false].Select(Download));
        UpdateSyncProgressPercent(0.3f, 0.9f, 1);
    }

    /// <summary>
    /// Another device may have converted the same older item, or have the same sample, and the user has changed this. Both may also have
    /// saved something beside the same item.
    /// </summary>
    private static void TellApart(List<ShareableContent> uploads)
    {
        static bool AreOfOne(ShareableContent item, ShareableContent other) =>
            (item.GetOldId() != "" && other.GetOldId() == item.GetOldId()) || item.Past.Contents.Intersect(other.Past.Contents).Any();

        foreach (ShareableContent item in uploads.Where(item => Library.GetAllContent().Any(other =>
            other != item && other.GetName() == item.GetName() && AreOfOne(item, other))))
        {
            Library.ModifyContentName(item, Library.GetNameBeside(item.GetName()));
        }
    }
}
