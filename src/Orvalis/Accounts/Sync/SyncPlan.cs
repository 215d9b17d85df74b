namespace Orvalis.Accounts;

/// <summary>
/// What a full sync has to do, decided from the library and the server's lists alone. The newer of two copies wins.
/// </summary>
public sealed class SyncPlan
{
    /// <param name="deleted">The IDs of the entries that are marked deleted.</param>
    /// <param name="matchesOlderItems">Until the first sync is through: see <see cref="Twins"/>.</param>
    public SyncPlan(
        IReadOnlyList<ShareableContent> library, IReadOnlyList<ShareableContent> entries, IReadOnlySet<string> deleted,
        bool matchesOlderItems)
    {
        var unaccounted = entries.DistinctBy(entry => entry.GetId()).ToDictionary(entry => entry.GetId());
        foreach (ShareableContent item in library)
        {
            if (unaccounted.Remove(item.GetId(), out ShareableContent? entry))
            {
                Compare(item, entry, deleted.Contains(entry.GetId()));
            }
            else if ((item.IsSample ? item.IsUntouchedSample : matchesOlderItems && item.GetOldId() != "")
                && entries.FirstOrDefault(one => one.GetOldId() == item.GetOldId()) is { } twin)
            {
                Twins.Add((item, deleted.Contains(twin.GetId()) ? null : twin.GetId()));
            }
            else
            {
                Uploads.Add(item);
            }
        }

        Downloads.AddRange(unaccounted.Values.Where(entry => !deleted.Contains(entry.GetId())));
    }

    /// <summary>Items that the server does not know.</summary>
    public List<ShareableContent> Uploads { get; } = [];

    /// <summary>Items that are newer here, with the link of the server's copy.</summary>
    public List<(ShareableContent Item, string Link, bool IsMarkedDeleted)> Changes { get; } = [];

    /// <summary>Entries that are new to the library or newer than its copy.</summary>
    public List<ShareableContent> Downloads { get; } = [];

    /// <summary>Items that were deleted elsewhere after their last change here.</summary>
    public List<ShareableContent> Removals { get; } = [];

    /// <summary>
    /// Items that two devices have each converted from the same older entry. Such an item gives way once the server's is in the
    /// library; there is no ID to wait for when that one was deleted. Every device has the samples: they give way in any
    /// sync, but never once the user has changed them.
    /// </summary>
    public List<(ShareableContent Item, string? ReplacementID)> Twins { get; } = [];

    private void Compare(ShareableContent item, ShareableContent entry, bool isMarkedDeleted)
    {
        if (entry.m_lastModified < item.m_lastModified)
        {
            Changes.Add((item, entry.GetContentLink(), isMarkedDeleted));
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
