namespace Orvalis.Anatomy;

/// <summary>Exit, Fade and Others.</summary>
public sealed class VisibilityButtonsExitAndNoHidingState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.exitAndNoHidingButtonSet);
