namespace Stage.Canvas;

/// <summary>Keeps what was used lately: at least the last <paramref name="capacity"/> entries, at most twice as many.</summary>
internal sealed class RecentCache<TKey, TValue>(int capacity)
    where TKey : notnull
{
    private readonly Lock gate = new();
    private Dictionary<TKey, TValue> young = [];
    private Dictionary<TKey, TValue> old = [];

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

        if (young.Count >= capacity)
        {
            old = young;
            young = [];
        }

        return young[key] = value;
    }
}
