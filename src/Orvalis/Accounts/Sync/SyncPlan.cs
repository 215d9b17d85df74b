namespace Orvalis.Accounts;

/// <summary>
/// What a full sync has to do, decided from the library, the server's lists and the device's memory alone. The later act wins.
/// An act is always later than what it was done to, so a clock that is wrong decides only between two that did not know of
/// each other.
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
            bool isThere = unaccounted.TryGetValue(id, out ShareableContent? entry) && !deleted.Contains(id);
            if (isThere && entry!.m_lastModified < time)
            {
                unaccounted.Remove(id);
                Deletions.Add(id);
            }
            else
            {
                SettledDeletions.Add(id);
            }
        }

        foreach (ShareableContent item in library)
        {
            if (memory.Deletions.TryGetValue(item.GetId(), out long time) && item.m_lastModified < time)
            {
                // The program was killed before the files were gone.
                Removals.Add(item);
            }
            else if (unaccounted.Remove(item.GetId(), out ShareableContent? entry))
            {
                Compare(item, entry, deleted.Contains(entry.GetId()));
            }
            else if ((item.IsSample ? item.IsUntouchedSample : memory.IsFirstSync && item.GetOldId() != "")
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

    /// <summary>Items that are newer here, with the server's entry.</summary>
    public List<(ShareableContent Item, ShareableContent Entry, bool IsMarkedDeleted)> Changes { get; } = [];

    /// <summary>Entries that are new to the library or newer than its copy.</summary>
    public List<ShareableContent> Downloads { get; } = [];

    /// <summary>Items that were deleted elsewhere after their last change here.</summary>
    public List<ShareableContent> Removals { get; } = [];

    /// <summary>The IDs of items that were deleted here after their last change elsewhere.</summary>
    public List<string> Deletions { get; } = [];

    /// <summary>The IDs of deletions that the server need not hear of: it has no such item, or one that was changed later.</summary>
    public List<string> SettledDeletions { get; } = [];

    /// <summary>
    /// Items that two devices have each converted from the same older entry. Such an item gives way once the server's is in the
    /// library; there is no ID to wait for when that one was deleted. Every device has the samples: they give way in any
    /// sync, but never once the user has changed them. Nor does one that has been changed since the plan was made.
    /// </summary>
    public List<(ShareableContent Item, long Modified, string? ReplacementID)> Twins { get; } = [];

    /// <summary>Whether there is nothing to do, or only items to be sent that these are.</summary>
    public bool IsDoneBut(Func<string, bool> isOnItsWay) => Downloads.Count + Removals.Count + Twins.Count == 0
        && Uploads.Concat(Changes.Select(change => change.Item)).Select(item => item.GetId()).Concat(Deletions)
            .All(isOnItsWay);

    private void Compare(ShareableContent item, ShareableContent entry, bool isMarkedDeleted)
    {
        // Of the same second, what this device has yet to send is another change than the server's.
        if (entry.m_lastModified < item.m_lastModified
            || (entry.m_lastModified == item.m_lastModified && memory.HasUnsentChange(item)))
        {
            if (!memory.IsTooLarge(item))
            {
                Changes.Add((item, entry, isMarkedDeleted));
            }
        }
        else if (isMarkedDeleted)
        {
            Removals.Add(item);
        }
        else if (entry.m_lastModified > item.m_lastModified)
        {
            Downloads.Add(entry);
        }
    }
}
