namespace Orvalis.Search;

/// <summary>Finds structures by their names.</summary>
[Placeholder]
public sealed class AnatomySearch
{
    public static AnatomySearch Instance { get; } = new();

    public void LanguageChange() { }
}
