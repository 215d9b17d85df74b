namespace Orvalis.Menus;

/// <summary>The ways in which a menu node shows its children.</summary>
public static class MenuTypes
{
    public const string Tabs = "tabs";
    public const string Subsections = "subsections";

    /// <summary>A scrolling list of grids and rows.</summary>
    public const string Results = "asset_container";

    /// <summary>The same in alphabetical order, with a field that narrows it.</summary>
    public const string Searchable = "searchable_container";

    /// <summary>Shows nothing itself; widgets switch between its children.</summary>
    public const string Invisible = "invisible";

    public const string Animations = "animations_container";
    public const string AllUserContent = "all_custom_content";
    public const string Favorites = "favorites";
    public const string Tours = "tours";
    public const string Notes = "notes";
    public const string TourCreator = "tours_creator";
    public const string Grid = "content_grid";
    public const string Row = "content_row";

    /// <summary>Such a node is shown inside its parent's level and never opens one of its own.</summary>
    public static bool IsBlock(string? type) => type is Grid or Row or "content";

    public static bool ListsUserContent(string? type) => type is AllUserContent or Favorites or Tours or Notes;
}
