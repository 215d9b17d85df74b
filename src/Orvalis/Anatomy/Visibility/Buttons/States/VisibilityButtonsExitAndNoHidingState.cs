namespace Orvalis.Anatomy;

/// <summary>Exit, Fade and Others.</summary>
[Promised]
public sealed class VisibilityButtonsExitAndNoHidingState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.exitAndNoHidingButtonSet);
