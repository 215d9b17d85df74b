namespace Orvalis.Anatomy;

/// <summary>Fade and Hide.</summary>
public sealed class VisibilityButtonsFadeAndHideOnlyState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.fadeAndHideOnlyButtonSet);
