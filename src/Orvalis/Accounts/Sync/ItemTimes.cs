namespace Orvalis.Accounts;

/// <summary>A time for each of some items, in ticks. It is kept in the settings, and so outlasts a kill.</summary>
internal sealed class ItemTimes(string key)
{
    public Dictionary<string, long> All => Settings.GetText(key).Split('|', StringSplitOptions.RemoveEmptyEntries)
        .Select(entry => entry.Split('=')).Where(pair => pair.Length == 2).DistinctBy(pair => pair[0])
        .ToDictionary(pair => pair[0], pair => long.TryParse(pair[1], Numbers.Culture, out long ticks) ? ticks : 0);

    public void Set(string id, long ticks) => Write(new(All) { [id] = ticks });

    public void Forget(string id)
    {
        Dictionary<string, long> times = All;
        if (times.Remove(id))
        {
            Write(times);
        }
    }

    public void ForgetAll() => Settings.Delete(key);

    private void Write(Dictionary<string, long> times) =>
        Settings.SetText(key, string.Join('|', times.Select(one => $"{one.Key}={one.Value.ToString(Numbers.Culture)}")));
}
