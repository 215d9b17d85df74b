namespace Orvalis.Drawing;

/// <summary>Drawing on the model.</summary>
[Placeholder]
public sealed class DrawManager
{
    private DrawingMode mode = DrawingMode.Off;

    static DrawManager() => World.Cleared += () => Instance = new();

    public static DrawManager Instance { get; private set; } = new();

    public event Action<DrawingMode>? onDrawModeChange;

    public bool IsOff() => mode == DrawingMode.Off;

    public bool IsInEditMode() => false;

    public bool IsInMoveBodyMode() => false;

    public bool IsRestrictingViewEditing() => false;

    public bool DoesViewHaveDefaultDrawing() => false;

    public void ClearAllDrawingsInCurrentView(bool shouldClearOriginalDrawing) { }

    public bool IsInPositionPlaneMode() => mode == DrawingMode.PositionPlane;

    public bool CanUndoDraw() => false;

    public bool CanRedoDraw() => false;

    public bool CanClearDraw() => false;

    public void UndoDrawAction() { }

    public void RedoDrawAction() { }

    public void ReturnToLastMode() { }

    public void EnterEditMode(object? drawing) { }

    /// <summary>Only the mode changes, so that the interface can be seen to follow it. Nothing can be drawn.</summary>
    public void DetermineDrawMode()
    {
        mode = IsOff() ? DrawingMode.PositionPlane : DrawingMode.Off;
        onDrawModeChange?.Invoke(mode);
    }

    public bool IsThereAnyDrawData() => false;

    public string? ConvertToJSON() => null;
}
