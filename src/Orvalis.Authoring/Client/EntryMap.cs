namespace Orvalis.Authoring;

/// <summary>The entries of one listing by some key. The first of a key stays; those without one are left out.</summary>
/// <param name="describes">Completes "There is no …" when a key is missed: "published structure with the object ID".</param>
public sealed class EntryMap(string describes)
{
    private readonly Dictionary<string, JsonNode> entries = [];

    public int Count => entries.Count;

    /// <exception cref="JobStoppedException">There is none.</exception>
    public JsonNode this[string? key] => Find(key) ?? throw new JobStoppedException($"There is no {describes} \"{key}\".");

    public JsonNode? Find(string? key) => key is null ? null : entries.GetValueOrDefault(key);

    public bool TryAdd(string key, JsonNode entry) => entries.TryAdd(key, entry);

    /// <param name="onRepeat">Told the key, the entry that is left out and the one that stays.</param>
    public EntryMap Fill(IEnumerable<JsonNode> list, Func<JsonNode, string?> keyOf,
        Action<string, JsonNode, JsonNode>? onRepeat = null, Action<JsonNode>? onKeyless = null)
    {
        foreach (JsonNode entry in list)
        {
            if (keyOf(entry) is not { } key)
            {
                onKeyless?.Invoke(entry);
            }
            else if (!TryAdd(key, entry))
            {
                onRepeat?.Invoke(key, entry, entries[key]);
            }
        }

        return this;
    }
}
