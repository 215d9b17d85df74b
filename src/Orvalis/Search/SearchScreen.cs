using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>The screen that searches all content.</summary>
[Placeholder]
public sealed class SearchScreen : AssetViewScreen
{
    public static SearchScreen? instance => null;
}
