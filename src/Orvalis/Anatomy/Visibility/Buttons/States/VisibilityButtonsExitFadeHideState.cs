namespace Orvalis.Anatomy;

/// <summary>Exit, Fade and Hide.</summary>
[Promised]
public sealed class VisibilityButtonsExitFadeHideState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.exitFadeHideButtonSet);
