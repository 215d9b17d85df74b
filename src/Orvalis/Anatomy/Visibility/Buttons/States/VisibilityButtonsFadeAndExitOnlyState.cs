namespace Orvalis.Anatomy;

/// <summary>Exit and Fade.</summary>
public sealed class VisibilityButtonsFadeAndExitOnlyState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.fadeAndExitOnlyButtonSet);
