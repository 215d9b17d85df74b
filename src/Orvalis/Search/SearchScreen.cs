namespace Orvalis.Search;

/// <summary>The screen that searches all content.</summary>
[Placeholder]
public sealed class SearchScreen
{
    public static SearchScreen instance { get; } = new();

    public bool IsOpen() => false;
}
