namespace Orvalis.Accounts;

/// <summary>
/// What a full sync has to do, decided from the library, the server's lists and the device's memory alone. No clock decides: what
/// counts is whether the server's copy is the one that this device last saw. If not, the contents of both have to tell.
/// </summary>
public sealed class SyncPlan
{
    private readonly SyncMemory memory;

    /// <param name="deleted">The IDs of the entries that are marked deleted.</param>
    public SyncPlan(IReadOnlyList<ShareableContent> library, IReadOnlyList<ShareableContent> entries,
        IReadOnlySet<string> deleted, SyncMemory memory)
    {
        this.memory = memory;
        var unaccounted = entries.DistinctBy(entry => entry.GetId()).ToDictionary(entry => entry.GetId());
        foreach ((string id, long time) in memory.Deletions)
        {
            if (!deleted.Contains(id) && unaccounted.TryGetValue(id, out ShareableContent? entry)
                && (memory.HasSeen(entry, time) || memory.MayHaveSent(entry)))
            {
                unaccounted.Remove(id);
                Deletions.Add(entry);
            }
            else
            {
                SettledDeletions.Add(id);
            }
        }

        foreach (ShareableContent item in library)
        {
            if (memory.HasDeleted(item))
            {
                // The program was killed before the files were gone.
                Removals.Add(item);
            }
            else if (unaccounted.Remove(item.GetId(), out ShareableContent? entry))
            {
                Compare(item, entry, deleted.Contains(entry.GetId()));
            }
            else if (item.GetOldId() != "" && item.IsUntouched && (item.IsSample || memory.IsFirstSync)
                && entries.FirstOrDefault(one => one.GetOldId() == item.GetOldId()) is { } twin)
            {
                Twins.Add((item, item.m_lastModified, deleted.Contains(twin.GetId()) ? null : twin.GetId()));
            }
            else if (!memory.IsTooLarge(item))
            {
                Uploads.Add(item);
            }
        }

        Downloads.AddRange(unaccounted.Values.Where(entry => !deleted.Contains(entry.GetId())));
    }

    /// <summary>Items that the server does not know.</summary>
    public List<ShareableContent> Uploads { get; } = [];

    /// <summary>Items that were changed here alone, with the server's entry.</summary>
    public List<(ShareableContent Item, ShareableContent Entry, bool IsMarkedDeleted)> Changes { get; } = [];

    /// <summary>Entries that are new to the library, or were changed elsewhere, and perhaps here too.</summary>
    public List<ShareableContent> Downloads { get; } = [];

    /// <summary>Items that were deleted elsewhere and not changed here.</summary>
    public List<ShareableContent> Removals { get; } = [];

    /// <summary>Items of which another copy than the one here was deleted elsewhere, with that copy's entry.</summary>
    public List<(ShareableContent Item, ShareableContent Entry)> Doubts { get; } = [];

    /// <summary>
    /// The entries of items that were deleted here, and not changed elsewhere before this device knew. One with the time of a copy that
    /// was sent, and never confirmed, is that copy or another's.
    /// </summary>
    public List<ShareableContent> Deletions { get; } = [];

    /// <summary>The IDs of deletions that the server need not hear of: it has no such item, or one with unseen changes.</summary>
    public List<string> SettledDeletions { get; } = [];

    /// <summary>
    /// Items that two devices have each converted from the same older entry. Such an item gives way once the server's is in the
    /// library; there is no ID to wait for when that one was deleted. Every device has the samples: they give way in any
    /// sync. Neither does once the user has changed it, also since the plan was made.
    /// </summary>
    public List<(ShareableContent Item, long Modified, string? ReplacementID)> Twins { get; } = [];

    /// <summary>Whether there is nothing to do, or only items to be sent that these are.</summary>
    public bool IsDoneBut(Func<string, bool> isOnItsWay) => Downloads.Count + Removals.Count + Doubts.Count + Twins.Count == 0
        && Uploads.Concat(Changes.Select(change => change.Item)).Concat(Deletions)
            .All(item => isOnItsWay(item.GetId()));

    private void Compare(ShareableContent item, ShareableContent entry, bool isMarkedDeleted)
    {
        ServerCopy listed = entry.LastSeen, seen = item.LastSeen;
        bool isChangedHere = item.Past.ChangedFrom is not null || memory.HasUnsentChange(item), isTooLarge = memory.IsTooLarge(item);
        if (isMarkedDeleted && !isChangedHere)
        {
            // A deletion has the time after the copy that it was done to.
            bool isThis = listed.Content != "" ? listed.Content == seen.Content
                : listed.Modified - seen.Modified is 0 or TimeSpan.TicksPerSecond;
            if (isThis)
            {
                Removals.Add(item);
            }
            else
            {
                Doubts.Add((item, entry));
            }
        }
        else if (!isMarkedDeleted && !seen.Is(listed) && !(isTooLarge && seen.Modified > listed.Modified))
        {
            Downloads.Add(entry);
        }
        else if (isChangedHere && !isTooLarge)
        {
            Changes.Add((item, entry, isMarkedDeleted));
        }
    }
}
