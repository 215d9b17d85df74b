namespace Orvalis.Search;

/// <summary>The endings by which singular and plural differ. Those of one group stand for each other.</summary>
internal static class WordEndings
{
    // Some endings are only met while a longer one is being typed.
    private static readonly string[][] Latin =
    [
        ["us", "i"], ["a", "ae"], ["um", "a"], ["on", "a"], ["is", "es"], ["x", "ges", "ge"], ["ex", "ices", "ice"],
        ["en", "ina"], ["ur", "ora"], ["us", "ora"],
    ];

    private static readonly Dictionary<string, string[][]> Groups = new()
    {
        [Languages.English] = [["", "s", "es"], ["y", "ies", "ie"], ["f", "ves", "ve"], .. Latin],
        [Languages.German] = [["", "e", "er", "es", "en", "n", "s"], ["us", "on", "um", "en"], ["us", "", "ien"], .. Latin],
        ["es"] = [["", "s", "es"], ["o", "a", "os", "as"], ["z", "ces", "ce"], .. Latin],
        ["fr"] = [["", "s", "x"], ["", "e", "es"], ["al", "aux", "au"], .. Latin],
        ["it"] = [["o", "a", "i", "e"], ["co", "ca", "chi", "che"], ["go", "ga", "ghi", "ghe"], ["io", "i"], .. Latin],
    };

    /// <summary>Latin names are searched in every language.</summary>
    public static string[][] Of(string language) => Groups.GetValueOrDefault(language, Latin);
}
