namespace Orvalis.Anatomy;

/// <summary>Clearing all drawings, while the user turns a body that has been drawn on.</summary>
public sealed class VisibilityButtonsDrawClearAllState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.drawClearAllButtonSet);
