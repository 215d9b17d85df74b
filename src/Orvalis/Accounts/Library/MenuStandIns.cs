using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>What the library asks of the main menu, until the menu has members of these names.</summary>
[Placeholder]
internal static class MenuStandIns
{
    public static void AnimateIn(this MainMenuScreen menu) { }

    public static bool MenuSelectionFromNodeName(this MainMenuScreen menu, string name) => false;

    public static void TourBackButton(this MainMenuScreen menu) { }

    public static void SetNewTourName(this MainMenuScreen menu, string name) { }

    public static void SetFavoritesInstructionsArea(this OrvalisFilterInstructionsDisplayButton button) { }
}
