/*
 * Switches the drawing mode and prepares the scene for it. Each change of mode ends in Enter,
 * which notes the mode being left and then raises onDrawModeChange. Placing the plane, moving the
 * body and turning off first stop the drawing in the scene, while editing hands the scene a
 * drawing. The draw button comes through DetermineDrawMode; ReturnToLastMode goes back by mode,
 * ReturnToLastDrawing by drawing.
 */
using Orvalis.InfoPanel;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Drawing;

// From off to placing a plane, to drawing on it, to moving the body, and back.
public sealed partial class DrawManager
{
    private DrawingMode drawMode = DrawingMode.Off;
    /// <summary>
    /// The mode before the latest Enter. BeginAnewIfEmpty sets drawMode to Off beforehand, so that
    /// Off is noted here.
    /// </summary>
    private DrawingMode lastMode = DrawingMode.Off;
    private bool lastMoveBodyModeFromButton;

    public event Action<DrawingMode>? onDrawModeChange;

    public bool IsOff() => drawMode == DrawingMode.Off;

    public bool IsInEditMode() => drawMode == DrawingMode.Edit;

    public bool IsInMoveBodyMode() => drawMode == DrawingMode.MovingBody;

    public bool IsInPositionPlaneMode() => drawMode == DrawingMode.PositionPlane;

    /// <summary>The pointer belongs to the drawing or its plane, and the camera must stand still.</summary>
    public bool IsRestrictingViewEditing() => IsInEditMode() || IsInPositionPlaneMode();

    /// <summary>What the draw button does.</summary>
    public void DetermineDrawMode()
    {
        if (!IsOff())
        {
            TurnAllDrawingOff();
            return;
        }

        // Undone pieces count as data but drawings without pieces do not, so a view with only
        // empty drawings asks for a plane.
        if (IsThereAnyDrawData())
        {
            EnterMoveBodyMode(fromButton: false);
        }
        else
        {
            EnterPositionPlaneMode();
        }

        InfoBoxPositioner.instance?.BringBack();
    }

    public void EnterPositionPlaneMode()
    {
        Scene.StopDrawing();
        Scene.EnablePositioningPlane();
        Instruct("adjust_3d_canvas_instructions");
        Enter(DrawingMode.PositionPlane);
    }

    /// <param name="drawing">None begins a new one on the plane.</param>
    public void EnterEditMode(DrawingData? drawing)
    {
        currentDrawing = drawing ?? new DrawingData();
        if (drawing is null)
        {
            GetCurrentDrawingSeries()?.drawingDataList.Add(currentDrawing);
            Scene.SetCurrentDrawing(currentDrawing);
        }
        else
        {
            Scene.SetCurrentDrawingObject(drawing);
        }

        // Editing starts with a tool that draws: SetDrawingType leaves lastNonEraserTool alone
        // while the eraser is chosen, so it still holds the earlier one.
        if (GetDrawingType() == DrawingType.Eraser)
        {
            SetDrawingType(lastNonEraserTool);
        }

        Enter(DrawingMode.Edit);
    }

    public void EnterMoveBodyMode(bool fromButton)
    {
        Scene.StopDrawing();
        lastMoveBodyModeFromButton = fromButton;
        Instruct(fromButton ? "move_body_mode_instructions_without_drawings" : "move_body_mode_instructions_with_drawings");
        Enter(DrawingMode.MovingBody);
    }

    public void EnterMoveBodyModeButton() => EnterMoveBodyMode(fromButton: true);

    public void TurnAllDrawingOff()
    {
        Scene.StopDrawing();
        if (currentDrawing is { pieces.Count: 0 })
        {
            ClearCurrentDrawing(reset: false);
        }

        Enter(DrawingMode.Off);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    public void ReturnToLastMode()
    {
        // Going back to Edit begins a new drawing and does not reopen the earlier one.
        Action enter = lastMode switch
        {
            DrawingMode.Edit => () => EnterEditMode(null),
            DrawingMode.MovingBody => () => EnterMoveBodyMode(lastMoveBodyModeFromButton),
            DrawingMode.PositionPlane => EnterPositionPlaneMode,
            _ => TurnAllDrawingOff,
        };
        enter();
    }

    public void ReturnToLastDrawing()
    {
        if (GetCurrentDrawingSeries()?.drawingDataList is [.., var last])
        {
            EditFromItsPlace(last);
        }
        else
        {
            Log.Info("Cannot Return to last Drawing");
        }
    }

    internal void EditFromItsPlace(DrawingData drawing)
    {
        // A null isOnBottomFace equals neither bool, so such a drawing never flips the section.
        // With true and IsFlippedBottom() false, true == !false holds and it is flipped.
        if (CrossSectionController.instance is { } section && drawing.isOnBottomFace == !section.IsFlippedBottom())
        {
            section.Flip();
        }

        EnterEditMode(drawing);
        MoveCameraToDrawingDataLocation(drawing);
    }

    private void Enter(DrawingMode mode)
    {
        (lastMode, drawMode) = (drawMode, mode);
        // Raised once both fields are set, so a handler that asks for the mode gets the new one;
        // entering the same mode again raises it too.
        onDrawModeChange?.Invoke(mode);
    }
}
