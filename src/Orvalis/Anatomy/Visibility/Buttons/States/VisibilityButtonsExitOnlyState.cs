namespace Orvalis.Anatomy;

/// <summary>Exit alone.</summary>
public sealed class VisibilityButtonsExitOnlyState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.exitOnlyButtonSet);
