namespace Orvalis.Anatomy;

/// <summary>Exit, Fade and Hide.</summary>
public sealed class VisibilityButtonsExitFadeHideState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.exitFadeHideButtonSet);
