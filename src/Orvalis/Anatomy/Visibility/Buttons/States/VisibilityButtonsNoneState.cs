namespace Orvalis.Anatomy;

/// <summary>No buttons: nothing is selected, or the view allows no fading.</summary>
public sealed class VisibilityButtonsNoneState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.noneButtonSet);
