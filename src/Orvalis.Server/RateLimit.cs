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
            if (clock.GetUtcNow() >= end)
            {
                counts.Clear();
                end = clock.GetUtcNow() + stretch;
            }

            return (counts[caller] = counts.GetValueOrDefault(caller) + 1) <= most;
        }
    }
}
