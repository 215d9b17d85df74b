namespace Stage.Canvas;

/// <summary>Keeps what was used lately: at least the last <paramref name="capacity"/> entries, at most twice as many.</summary>
/// <param name="weigh">How many entries one counts for; without it, all count the same.</param>
internal sealed class RecentCache<TKey, TValue>(int capacity, Func<TKey, int>? weigh = null)
    where TKey : notnull
{
    private readonly Lock gate = new();
    private Dictionary<TKey, TValue> young = [];
    private Dictionary<TKey, TValue> old = [];
    private int weight;

    public TValue Get(TKey key, Func<TKey, TValue> make)
    {
        using Lock.Scope held = gate.EnterScope();
        if (young.TryGetValue(key, out TValue? value))
        {
            return value;
        }

        if (!old.TryGetValue(key, out value))
        {
            value = make(key);
        }

        if (weight >= capacity)
        {
            (old, young, weight) = (young, [], 0);
        }

        weight += weigh?.Invoke(key) ?? 1;
        return young[key] = value;
    }
}
