/*
 * Ranks matches by powers of two, so one higher flag outweighs all lower ones together: a name
 * beginning is 512, while everything below it adds up to 511. The three methods hand
 * SearchTerm.Rank the flags for their kind of text.
 */
namespace Orvalis.Search;

/// <summary>How a hit of the content search matches. The flags of all its sources are joined; more ranks higher.</summary>
public static class AppSearchPriority
{
    public const int None = 0;
    public const int Landmark = 1;
    public const int MuscleDetail = 2;
    public const int IDMatching = 4;
    public const int LatinSomewhere = 8;
    public const int LatinBeginning = 16;
    public const int WordSomewhere = 32;
    public const int AssetNameSomewhere = 64;
    public const int WordBeginning = 128;
    public const int WordMatching = 256;
    public const int AssetNameBeginning = 512;
    public const int AssetNameMatching = 1024;

    public static int OfName(SearchTerm query, string? name) =>
        query.Rank(name, AssetNameMatching, AssetNameBeginning, AssetNameSomewhere);

    public static int OfWord(SearchTerm query, string? word) =>
        query.Rank(word, WordMatching, WordBeginning, WordSomewhere);

    /// <summary>
    /// A full Latin match has no flag of its own and counts as a beginning.
    /// </summary>
    public static int OfLatin(SearchTerm query, string? latin) =>
        query.Rank(latin, LatinBeginning, LatinBeginning, LatinSomewhere);
}
