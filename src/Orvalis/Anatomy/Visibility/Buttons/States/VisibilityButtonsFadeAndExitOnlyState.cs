namespace Orvalis.Anatomy;

/// <summary>Exit and Fade.</summary>
[Promised]
public sealed class VisibilityButtonsFadeAndExitOnlyState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.fadeAndExitOnlyButtonSet);
