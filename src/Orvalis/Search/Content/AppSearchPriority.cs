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

    /// <summary>Both texts in lower case, as in the two below.</summary>
    public static int OfName(string query, string? name) =>
        SearchText.Rank(query, name, AssetNameMatching, AssetNameBeginning, AssetNameSomewhere);

    public static int OfWord(string query, string? word) =>
        SearchText.Rank(query, word, WordMatching, WordBeginning, WordSomewhere);

    public static int OfLatin(string query, string? latin) =>
        SearchText.Rank(query, latin, LatinBeginning, LatinBeginning, LatinSomewhere);
}
