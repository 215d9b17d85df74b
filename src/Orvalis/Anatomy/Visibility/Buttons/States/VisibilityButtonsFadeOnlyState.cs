namespace Orvalis.Anatomy;

/// <summary>Fade alone.</summary>
public sealed class VisibilityButtonsFadeOnlyState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.fadeOnlyButtonSet);
