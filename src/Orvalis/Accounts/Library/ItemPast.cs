using System.Text.Json.Nodes;

namespace Orvalis.Accounts;

/// <summary>The server's copy of an item, as its lists name it.</summary>
internal sealed record ServerCopy(long Modified, string Name);

/// <summary>What an item was before. By this a sync tells which of two changes has seen the other.</summary>
internal sealed record ItemPast
{
    public static readonly ItemPast None = new();

    /// <summary>Far more than anybody saves before his devices meet again.</summary>
    private const int MostContents = 30;

    private const string FromTimeKey = "changed_from", FromNameKey = "changed_from_name", NamedKey = "named",
        ContentsKey = "former_contents";

    /// <summary>What this device last saw on the server; none unless the item has been changed since.</summary>
    public ServerCopy? ChangedFrom { get; init; }

    /// <summary>When the user gave it its name; 0 if it has the one that it was made with.</summary>
    public long Named { get; init; }

    /// <summary>The fingerprints of the contents that its own has taken the place of, oldest first.</summary>
    public IReadOnlyList<string> Contents { get; init; } = [];

    /// <param name="json">An item's file or payload. Those of earlier versions say nothing of all this.</param>
    public static ItemPast Read(JsonNode? json)
    {
        long TimeIn(string key) => long.TryParse(json.Member(key).Text(), Numbers.Culture, out long ticks) ? ticks : 0;
        return new ItemPast
        {
            ChangedFrom = json.Has(FromTimeKey) ? new(TimeIn(FromTimeKey), json.Member(FromNameKey).Text() ?? "") : null,
            Named = TimeIn(NamedKey),
            Contents = Latest((json.Member(ContentsKey).Text() ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)),
        };
    }

    /// <summary>Another content takes the place of this one.</summary>
    public ItemPast With(string content) => this with { Contents = Latest([.. Contents.Except([content]), content]) };

    public void WriteInto(JsonObject json)
    {
        void Write(string key, string? value)
        {
            if (!string.IsNullOrEmpty(value))
            {
                json[key] = value;
            }
        }

        Write(FromTimeKey, ChangedFrom?.Modified.ToString(Numbers.Culture));
        Write(FromNameKey, ChangedFrom?.Name);
        Write(NamedKey, Named == 0 ? null : Named.ToString(Numbers.Culture));
        Write(ContentsKey, string.Join(' ', Contents));
    }

    private static string[] Latest(string[] contents) => contents[^Math.Min(contents.Length, MostContents)..];
}
