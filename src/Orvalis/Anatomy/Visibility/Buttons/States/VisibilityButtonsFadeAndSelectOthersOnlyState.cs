namespace Orvalis.Anatomy;

/// <summary>Fade and Others.</summary>
public sealed class VisibilityButtonsFadeAndSelectOthersOnlyState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.fadeAndSelectOthersOnlyButtonSet);
