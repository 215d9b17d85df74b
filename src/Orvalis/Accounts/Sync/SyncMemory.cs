namespace Orvalis.Accounts;

/// <summary>What a device remembers between two syncs, by the items' IDs.</summary>
public sealed record SyncMemory
{
    private static readonly Dictionary<string, long> nothing = [];

    /// <summary>When an item was deleted here that the server may still have.</summary>
    public IReadOnlyDictionary<string, long> Deletions { get; init; } = nothing;

    /// <summary>The modification time of changes that the server has not confirmed.</summary>
    public IReadOnlyDictionary<string, long> Changes { get; init; } = nothing;

    /// <summary>The modification time of items that no server will take before they are changed.</summary>
    public IReadOnlyDictionary<string, long> TooLarge { get; init; } = nothing;

    public bool IsFirstSync { get; init; }

    internal bool HasUnsentChange(ShareableContent item) => Holds(Changes, item);

    internal bool IsTooLarge(ShareableContent item) => Holds(TooLarge, item);

    private static bool Holds(IReadOnlyDictionary<string, long> times, ShareableContent item) =>
        times.TryGetValue(item.GetId(), out long time) && time == item.m_lastModified;
}
