using Orvalis.Menus;

namespace Orvalis.InfoPanel;

/// <summary>What the bars and the unsafe strips take of the screen, as far as the info box cares. All in canvas units.</summary>
public static class InfoBoxMargins
{
    public static float Top =>
        UniversalAppMaster.IsIPad() ? MainMenuScreen.instance.GetBottomBarHeight() : SetCanvasBounds.instance.Top();

    public static float Bottom =>
        SetCanvasBounds.instance.Bottom()
        + (UniversalAppMaster.IsIPad() ? Sizes.ToolBarHeight : IsBarAtRight ? 0 : BottomBarIPhone.Thickness);

    /// <summary>A phone on its side has its bar at the right edge.</summary>
    public static float Right => IsBarAtRight ? BottomBarIPhone.Thickness + SetCanvasBounds.instance.Right() : 0;

    public static float FreeHeight => ScalingManager.ScaledScreenHeight - Top - Bottom;

    private static bool IsBarAtRight => UniversalAppMaster.IsIPhone() && OrientationManager.IsLandscape;
}
