/*
 * Keeps a slot for each named binding and puts m_actionEvents in the order in which actions are
 * offered a frame's input. SortActions ranks by LongestChord first and by place in a fixed list
 * second, then refills the same list object. It reads slots and commands at the moment it runs, so
 * both have to be set up before it is called. Undoes and ServesTextFields compare an action with
 * the same slots to tell whether it belongs to their group.
 */
using Quorvane.EventSystem.Events.Actions;

namespace Quorvane.EventSystem.Controls;

// The bindings by name, and the order in which they are offered a frame's input.
public partial class Controls
{
    /// <summary>
    /// Private, so derived classes can't replace these two as they can the properties below, but
    /// both are ranked along with them.
    /// </summary>
    private ActionEvent? mouseStroke;
    private ActionEvent? twoFingerPan;

    protected ActionEvent? Undo { get; set; }
    protected ActionEvent? Redo { get; set; }
    protected ActionEvent? RefreshView { get; set; }
    protected ActionEvent? VisibilityCycle { get; set; }
    protected ActionEvent? KeyboardRotateUp { get; set; }
    protected ActionEvent? KeyboardRotateDown { get; set; }
    protected ActionEvent? KeyboardRotateLeft { get; set; }
    protected ActionEvent? KeyboardRotateRight { get; set; }
    /// <summary>
    /// RestrictRotation evaluates this slot and the next directly to lock an axis. While this one
    /// is null no axis is locked, whatever the next one holds.
    /// </summary>
    protected ActionEvent? KeyboardRotateOnX { get; set; }
    protected ActionEvent? KeyboardRotateOnY { get; set; }
    protected ActionEvent? KeyboardPanUp { get; set; }
    protected ActionEvent? KeyboardPanDown { get; set; }
    protected ActionEvent? KeyboardPanLeft { get; set; }
    protected ActionEvent? KeyboardPanRight { get; set; }
    protected ActionEvent? MousePan { get; set; }
    protected ActionEvent? MouseRotate { get; set; }
    protected ActionEvent? MouseDrag { get; set; }
    protected ActionEvent? MouseClick { get; set; }
    protected ActionEvent? MouseDoubleClick { get; set; }
    protected ActionEvent? MultiSelect { get; set; }
    protected ActionEvent? TransparentSelect { get; set; }
    protected ActionEvent? ParentSelect { get; set; }
    protected ActionEvent? ScrollZoom { get; set; }
    protected ActionEvent? MouseDraw { get; set; }
    protected ActionEvent? Tap { get; set; }
    protected ActionEvent? TwoFingerTap { get; set; }
    protected ActionEvent? TouchRotate { get; set; }
    protected ActionEvent? TouchDrag { get; set; }
    protected ActionEvent? TouchPan { get; set; }
    protected ActionEvent? DoubleTap { get; set; }
    protected ActionEvent? PinchToZoom { get; set; }
    protected ActionEvent? TouchDraw { get; set; }
    protected ActionEvent? KeyboardZoomIn { get; set; }
    protected ActionEvent? KeyboardZoomOut { get; set; }
    protected ActionEvent? HideStructure { get; set; }
    protected ActionEvent? FadeStructure { get; set; }
    protected ActionEvent? HideOtherStructures { get; set; }
    protected ActionEvent? SetCameraBack { get; set; }
    protected ActionEvent? SetCameraFront { get; set; }
    protected ActionEvent? SetCameraRight { get; set; }
    protected ActionEvent? SetCameraLeft { get; set; }
    protected ActionEvent? SetCameraTop { get; set; }
    protected ActionEvent? SetCameraBottom { get; set; }
    protected ActionEvent? ToggleBold { get; set; }
    protected ActionEvent? ToggleItalics { get; set; }
    protected ActionEvent? ChangeUIFocusNext { get; set; }
    protected ActionEvent? ChangeUIFocusPrevious { get; set; }
    protected ActionEvent? SubmitPositiveChoice { get; set; }

    /// <summary>Longer chords come first. The order among equals decides ties and which callback runs first.</summary>
    private void SortActions()
    {
        // Only the order of names matters here, not the line breaks. A new binding needs a place
        // in this array, or it is ranked as unlisted below.
        ActionEvent?[] order =
        [
            MousePan, Redo, mouseStroke, MouseDrag, MouseRotate,
            TwoFingerTap, TouchDrag, twoFingerPan, TouchPan, PinchToZoom, TouchDraw,
            KeyboardZoomIn, KeyboardZoomOut, HideStructure, FadeStructure, HideOtherStructures,
            SetCameraFront, SetCameraBack, SetCameraRight, SetCameraLeft, SetCameraTop, SetCameraBottom,
            ToggleBold, ToggleItalics, ChangeUIFocusNext, TouchRotate, SubmitPositiveChoice, MouseDraw,
            Undo, RefreshView, VisibilityCycle,
            KeyboardRotateUp, KeyboardRotateDown, KeyboardRotateLeft, KeyboardRotateRight, KeyboardRotateOnX, KeyboardRotateOnY,
            KeyboardPanUp, KeyboardPanDown, KeyboardPanLeft, KeyboardPanRight,
            MouseClick, MouseDoubleClick, MultiSelect, TransparentSelect, ParentSelect, ScrollZoom,
            ChangeUIFocusPrevious, DoubleTap, Tap,
        ];
        // An unlisted action gets index -1 and so precedes the listed ones with an equally long
        // chord. If Undo has one input and MouseDrag and Redo two each, the result is Redo (place
        // 1), MouseDrag (place 3), Undo. The spread into an array runs the query at once; it has
        // to happen before Clear, which would leave a lazy query nothing to read.
        ActionEvent[] sorted = [.. m_actionEvents.OrderByDescending(LongestChord).ThenBy(action => Array.IndexOf(order, action))];
        m_actionEvents.Clear();
        m_actionEvents.AddRange(sorted);
    }

    /// <summary>
    /// Only the longest of an action's commands counts: with commands of one and three inputs it
    /// ranks as 3. DefaultIfEmpty supplies a 0 for an action without commands, since Max would
    /// throw on an empty sequence; such an action sorts last.
    /// </summary>
    private static int LongestChord(ActionEvent action) =>
        action.CommandEvents.Select(command => command.InputEvents.Length).DefaultIfEmpty().Max();

    private bool Undoes(ActionEvent action) => action == Undo || action == Redo;

    /// <summary>
    /// A new binding meant for text fields has to be added here as well; its slot alone doesn't put
    /// it in this group.
    /// </summary>
    private bool ServesTextFields(ActionEvent action) =>
        action == ToggleBold || action == ToggleItalics
        || action == ChangeUIFocusNext || action == ChangeUIFocusPrevious || action == SubmitPositiveChoice;
}
