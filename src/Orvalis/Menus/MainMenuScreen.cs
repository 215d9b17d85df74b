namespace Orvalis.Menus;

/// <summary>The main menu and the tablet's top bar.</summary>
[Placeholder]
public sealed class MainMenuScreen
{
    public static MainMenuScreen instance { get; } = new();

    public bool IsOpen() => false;

    public bool IsAnimating() => false;

    public void UpdateButtonAvailability() { }

    public void RefreshCurrentMenu() { }

    public void UpdateHistoryButtons() { }

    public void AnimateRefreshButton() { }
}
