namespace Orvalis.Anatomy;

/// <summary>Cancel and Confirm, while the user places the plane to draw on.</summary>
public sealed class VisibilityButtonsDrawPlacePlaneState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.drawPlacePlaneButtonSet);
