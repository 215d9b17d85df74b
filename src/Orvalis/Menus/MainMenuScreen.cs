namespace Orvalis.Menus;

/// <summary>The main menu and the tablet's top bar.</summary>
[Placeholder]
public sealed class MainMenuScreen
{
    public static MainMenuScreen instance { get; } = new();

    public event Action<bool>? onFinishAnimateInOrOut { add { } remove { } }

    public bool IsOpen() => false;

    public bool IsAnimating() => false;

    /// <summary>The height of the tablet's top bar, in canvas units. Panels hang below it.</summary>
    public float GetBottomBarHeight() => 0;

    public void UpdateButtonAvailability() { }

    public void RefreshCurrentMenu() { }

    /// <summary>Whether the bars offer undo, redo and refresh.</summary>
    public bool HasHistoryButtons => false;

    public void UpdateHistoryButtons() { }

    public void AnimateRefreshButton() { }

    public AnimatedButton? hideMenusButton => null;

    public void HideMenusButton(bool fromDeepLink = false) => UIBarManager.instance?.FullScreenButton(fromDeepLink);

    public void MoveOutForHideMenus() { }

    public void MoveInForHideMenus() { }

    public void MenuButton(bool skipWait = false) { }
}
