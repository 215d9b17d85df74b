namespace Orvalis.Server;

/// <summary>
/// Bounds the bytes of forms and replies that are in memory at once. Rates alone would let a few slow connections with large
/// items fill it; and one caller gets only a part, so that he cannot shut out the others. Nor can he with many accounts: a network
/// address gets no more than three parts, which leaves one for all others.
/// </summary>
internal sealed class TransitLimit(long most)
{
    private const int Shares = 4, SharesOfAddress = 3;

    private readonly Dictionary<string, long> held = [];
    private long total;

    /// <summary>None when there is no room now. Disposing gives the room back.</summary>
    public IDisposable? Take(string caller, string address, long bytes)
    {
        lock (held)
        {
            bool Fits(string holder, long bound) => held.GetValueOrDefault(holder) + bytes <= bound;
            string network = "all of " + address;
            return total + bytes <= most && Fits(caller, most / Shares) && Fits(network, most / Shares * SharesOfAddress)
                ? new Room(this, [caller, network], bytes)
                : null;
        }
    }

    private void Add(string[] holders, long bytes)
    {
        lock (held)
        {
            total += bytes;
            foreach (string holder in holders)
            {
                if ((held[holder] = held.GetValueOrDefault(holder) + bytes) == 0)
                {
                    held.Remove(holder);
                }
            }
        }
    }

    private sealed class Room : IDisposable
    {
        private readonly Action release;

        public Room(TransitLimit limit, string[] holders, long bytes)
        {
            limit.Add(holders, bytes);
            release = () => limit.Add(holders, -bytes);
        }

        public void Dispose() => release();
    }
}
