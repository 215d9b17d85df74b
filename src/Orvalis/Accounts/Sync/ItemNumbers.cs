namespace Orvalis.Accounts;

/// <summary>A number for each of some items, mostly a time in ticks. It is kept in the settings, and so outlasts a kill.</summary>
internal sealed class ItemNumbers(string key)
{
    public Dictionary<string, long> All => Settings.GetText(key).Split('|', StringSplitOptions.RemoveEmptyEntries)
        .Select(entry => entry.Split('=')).Where(pair => pair.Length == 2).DistinctBy(pair => pair[0])
        .ToDictionary(pair => pair[0], pair => long.TryParse(pair[1], Numbers.Culture, out long number) ? number : 0);

    public void Set(string id, long number) => Write(new(All) { [id] = number });

    public void Forget(string id)
    {
        Dictionary<string, long> numbers = All;
        if (numbers.Remove(id))
        {
            Write(numbers);
        }
    }

    public void ForgetAll() => Settings.Delete(key);

    private void Write(Dictionary<string, long> numbers) =>
        Settings.SetText(key, string.Join('|', numbers.Select(one => $"{one.Key}={one.Value.ToString(Numbers.Culture)}")));
}
