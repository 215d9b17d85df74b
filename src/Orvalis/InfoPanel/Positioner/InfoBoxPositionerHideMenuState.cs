namespace Orvalis.InfoPanel;

/// <summary>The box stays off screen while the menus are hidden or a screenshot is taken.</summary>
public sealed class InfoBoxPositionerHideMenuState(InfoBoxPositioner positioner) : InfoBoxPositionerState(positioner);
