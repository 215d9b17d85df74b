namespace Orvalis.Menus;

/// <summary>Holds the state of the main menu.</summary>
[Placeholder]
public sealed class MainMenuManager
{
    public static MainMenuManager Instance { get; } = new();

    public bool m_menuOpenState => false;
}
