/*
 * Opens the windows that ask before drawings are cleared or a note is closed. The three drawing
 * questions go through Warn, which gives them the same look and a no and a yes; the note has its
 * own window with a cancel answer. Nothing is lost on opening, since the work sits in the action
 * behind the confirming answer.
 */
using Orvalis.Anatomy;
using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Drawing;

/// <summary>The questions that are asked before a drawing or a note is lost.</summary>
public static class DrawingPopups
{
    public static void OpenDeleteDrawingWarningPopupWindow(this OrvalisPopupManager popups, Action delete) =>
        popups.Warn(PopupID.DeleteDrawingWarning, "delete_drawing_title", "delete_drawing_text", delete);

    public static void OpenClearCurrentDrawingWarningPopupWindow(this OrvalisPopupManager popups) =>
        popups.Warn(PopupID.ClearCurrentDrawingWarning, "clear_current_drawing_title", "clear_current_drawing_text", () =>
        {
            DrawManager.Instance.ClearCurrentDrawing(reset: true);
            // Comes after the clearing, so that the buttons are updated for a drawing that is
            // already empty.
            VisibilityButtonsControl.instance?.UpdateDrawButtonStates();
        });

    /// <param name="shouldRefresh">Also puts the view back as it was opened, with the drawings that it had then.</param>
    public static void OpenClearAllDrawingsWarningPopupWindow(this OrvalisPopupManager popups, bool shouldRefresh) =>
        popups.Warn(PopupID.ClearAllDrawingsWarning, "clear_all_drawings_title", "clear_all_drawings_text", () =>
        {
            // The flag is turned round: with shouldRefresh true, the original drawings are not
            // cleared for good but loaded again from the manager's backup, before the view itself
            // is refreshed.
            DrawManager.Instance.ClearAllDrawingsInCurrentView(!shouldRefresh);
            if (shouldRefresh)
            {
                HistoryManager.instance.Refresh();
            }

            InfoBox.instance?.DetermineActiveState(force: true);
        });

    public static void OpenNotepadClosingViewOptionsPopupWindow(this OrvalisPopupManager popups, NotepadBox note) =>
        popups.Open(PopupID.NotepadClosingNotepad, "notepad", window =>
        {
            window.LeaveWithView();
            window.AddTextElement("notepad_closing_notepad");
            window.AddSpacerElement(5);
            // The note is checked when the answer is given, not when the window opens, as it may
            // have gone in between.
            return [PopupAnswer.Cancel, new("notepad_close", () => note.OrNull()?.CloseNotepad())];
        });

    private static void Warn(this OrvalisPopupManager popups, PopupID id, string titleID, string textID, Action yes) =>
        popups.Open(id, titleID, window =>
        {
            window.LeaveWithView();
            window.SetBackground(
                OrvalisPopupManager.VeilColorID, interactable: true, UniversalAppMaster.IsIPhone() ? LightAnnotateButton : null);
            window.AddTextElement(textID);
            // Only yes carries an action, so no leaves the drawings as they are.
            return [new("no"), new("yes", yes)];
        });

    private static void LightAnnotateButton() => BottomBarIPhone.instance.ShouldSavePromptResponseCancel();
}
