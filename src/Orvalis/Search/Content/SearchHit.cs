using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>What speaks for a piece of content in one search.</summary>
public sealed class SearchHit(SearchContent content)
{
    public SearchContent Content => content;

    /// <summary>Flags of <see cref="AppSearchPriority"/>.</summary>
    public int Priority { get; set; }

    public string Word { get; set; } = "";

    internal long Rank { get; set; }

    internal int Number { get; set; }

    public KestruneAsset AsAsset() => new()
    {
        type = content.Type,
        system = content.System,
        id = content.ID,
        priority = Priority,
        sortName = content.SortName,
        matchingWord = Word,
    };
}
