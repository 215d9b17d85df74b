namespace Orvalis.Anatomy;

/// <summary>Exit alone.</summary>
[Promised]
public sealed class VisibilityButtonsExitOnlyState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.exitOnlyButtonSet);
