namespace Orvalis.Server;

/// <summary>
/// Bounds the bytes of forms and replies that are in memory at once. Rates alone would let a few slow connections with large
/// items fill it; and one caller gets only a part, so that he cannot shut out the others.
/// </summary>
internal sealed class TransitLimit(long most)
{
    private const int Shares = 4;

    private readonly Dictionary<string, long> held = [];
    private long total;

    /// <summary>None when there is no room now. Disposing gives the room back.</summary>
    public IDisposable? Take(string caller, long bytes)
    {
        lock (held)
        {
            return total + bytes > most || held.GetValueOrDefault(caller) + bytes > most / Shares ? null : new Room(this, caller, bytes);
        }
    }

    private void Add(string caller, long bytes)
    {
        lock (held)
        {
            total += bytes;
            if ((held[caller] = held.GetValueOrDefault(caller) + bytes) == 0)
            {
                held.Remove(caller);
            }
        }
    }

    private sealed class Room : IDisposable
    {
        private readonly Action release;

        public Room(TransitLimit limit, string caller, long bytes)
        {
            limit.Add(caller, bytes);
            release = () => limit.Add(caller, -bytes);
        }

        public void Dispose() => release();
    }
}
