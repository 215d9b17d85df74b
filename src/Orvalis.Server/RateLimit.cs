namespace Orvalis.Server;

/// <summary>Counts what each caller does within fixed stretches of time.</summary>
internal sealed class RateLimit(int most, TimeSpan stretch, TimeProvider clock)
{
    private readonly Dictionary<string, int> counts = [];
    private DateTimeOffset end;

    public bool Allows(string caller)
    {
        lock (counts)
        {
            // A clock that was ahead and has been put right must not make the stretch last until it has caught up.
            DateTimeOffset now = clock.GetUtcNow();
            if (now >= end || now < end - stretch)
            {
                counts.Clear();
                end = now + stretch;
            }

            return (counts[caller] = counts.GetValueOrDefault(caller) + 1) <= most;
        }
    }
}
