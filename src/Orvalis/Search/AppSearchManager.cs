namespace Orvalis.Search;

/// <summary>Finds content by the words that others file here.</summary>
[Placeholder]
public sealed class AppSearchManager
{
    public static AppSearchManager Instance { get; } = new();

    public void AddWord(string word, string type, string system, string id) { }
}
