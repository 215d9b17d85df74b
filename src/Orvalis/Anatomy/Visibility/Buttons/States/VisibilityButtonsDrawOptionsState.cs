namespace Orvalis.Anatomy;

/// <summary>Undo, Redo and Clear, while the user draws.</summary>
public sealed class VisibilityButtonsDrawOptionsState(VisibilityButtonsControl control)
    : VisibilityButtonsState(control, control.drawOptionsButtonSet);
