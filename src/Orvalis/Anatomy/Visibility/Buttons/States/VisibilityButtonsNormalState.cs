namespace Orvalis.Anatomy;

/// <summary>Fade, Hide and Others.</summary>
public sealed class VisibilityButtonsNormalState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.normalButtonSet);
