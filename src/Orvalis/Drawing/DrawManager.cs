namespace Orvalis.Drawing;

/// <summary>Drawing on the model.</summary>
[Placeholder]
public sealed class DrawManager
{
    public static DrawManager Instance { get; } = new();

    public event Action<DrawingMode>? onDrawModeChange { add { } remove { } }

    public bool IsOff() => true;

    public bool IsInEditMode() => false;

    public bool IsInMoveBodyMode() => false;

    public bool IsRestrictingViewEditing() => false;

    public bool DoesViewHaveDefaultDrawing() => false;

    public void ClearAllDrawingsInCurrentView(bool shouldClearOriginalDrawing) { }

    public bool IsInPositionPlaneMode() => false;

    public bool CanUndoDraw() => false;

    public bool CanRedoDraw() => false;

    public bool CanClearDraw() => false;

    public void UndoDrawAction() { }

    public void RedoDrawAction() { }

    public void ReturnToLastMode() { }

    public void EnterEditMode(object? drawing) { }
}
