/*
 * Handles the drawing buttons, the Exit button and the undo and redo keys for strokes. Button
 * methods report the click and hand the work to the draw manager or to a warning popup; the keys
 * go through the same methods once their own checks pass. What each drawing button offers is read
 * afresh from the draw manager, which holds the state.
 */
using Orvalis.Drawing;
using Orvalis.Menus;
using Orvalis.Overlays;
using Orvalis.Search;

namespace Orvalis.Anatomy;

// The buttons that stand in the row while the user draws or looks at landmarks.
public sealed partial class VisibilityButtonsControl
{
    private const string DrawCategory = "Draw";

    private static DrawManager Pen => DrawManager.Instance;

    /// <summary>The menu lies over a drawing, too.</summary>
    private static bool IsDrawingInSight => Pen.IsInEditMode() && !MainMenuScreen.instance.IsOpen();

    /// <summary>
    /// Clear depends on what can be cleared now, Clear All on whether there is any drawing data at
    /// all, so one can be usable without the other.
    /// </summary>
    public void UpdateDrawButtonStates()
    {
        Offer(undoDraw, Pen.CanUndoDraw());
        Offer(redoDraw, Pen.CanRedoDraw());
        Offer(clearDraw, Pen.CanClearDraw());
        Offer(ClearAllDraw, Pen.IsThereAnyDrawData());
    }

    public void DrawUndoButton()
    {
        KestruneAnalyticsWrapper.doEventHit(DrawCategory, "Draw Undo");
        Pen.UndoDrawAction();
        // Comes after the action, since an undo changes what can be undone and redone next.
        UpdateDrawButtonStates();
    }

    public void DrawRedoButton()
    {
        KestruneAnalyticsWrapper.doEventHit(DrawCategory, "Draw Redo");
        Pen.RedoDrawAction();
        UpdateDrawButtonStates();
    }

    public void DrawConfirmPlacePlaneButton() => Pen.EnterEditMode(null);

    public void DrawCancelPlacePlaneButton()
    {
        Pen.ReturnToLastMode();
        // The last mode may be no drawing at all; the phone's bottom bar then has to let go of its
        // draw button, too.
        if (Pen.IsOff() && !UniversalAppMaster.IsIPad())
        {
            BottomBarIPhone.instance?.TurnOffDrawButton();
        }
    }

    /// <summary>
    /// Clears nothing itself: it only opens the warning.
    /// </summary>
    public void DrawClearDrawingButton()
    {
        KestruneAnalyticsWrapper.doEventHit(DrawCategory, "Clear Drawing");
        OrvalisPopupManager.instance.OpenClearCurrentDrawingWarningPopupWindow();
    }

    public void DrawClearAllDrawingsButton()
    {
        KestruneAnalyticsWrapper.doEventHit(DrawCategory, "Clear All Drawings");
        OrvalisPopupManager.instance.OpenClearAllDrawingsWarningPopupWindow(false);
    }

    /// <summary>
    /// The steps are independent: on a phone the annotate state ends, active landmarks are cleared
    /// and reported, and the region selector is reset in every case where there is one.
    /// </summary>
    public void ExitButton()
    {
        if (UniversalAppMaster.IsIPhone())
        {
            BottomBarIPhone.instance?.ExitAnnotateState();
        }

        if (GenericLandmarkManager.instance.m_isActive)
        {
            KestruneAnalyticsWrapper.doEventHit(Category, "Generic Landmarks usage", "Landmark: Exit");
            ExitGenericLandmarks();
        }

        RegionSelector.instance?.Reset();
    }

    public void ExitGenericLandmarks() => GenericLandmarkManager.instance.ClearCurrentData();

    /// <summary>
    /// A usable button is put in its off state, not its on state, because these buttons act once
    /// and do not stay lit. One that is not active in the hierarchy is changed by force.
    /// </summary>
    private static void Offer(AnimatedButton button, bool isUsable)
    {
        if (isUsable)
        {
            button.TurnOff(force: !button.Owner.IsActiveInHierarchy);
        }
        else
        {
            button.Disable(force: !button.Owner.IsActiveInHierarchy);
        }
    }

    // While one draws, the history of the body rests and leaves the keys to the strokes.
    private void UndoStrokeHandler()
    {
        // A key press does not pass through the button, so it needs its own check; without it an
        // undo with nothing to undo would still be reported.
        if (IsDrawingInSight && Pen.CanUndoDraw())
        {
            DrawUndoButton();
        }
    }

    private void RedoStrokeHandler()
    {
        if (IsDrawingInSight && Pen.CanRedoDraw())
        {
            DrawRedoButton();
        }
    }
}
