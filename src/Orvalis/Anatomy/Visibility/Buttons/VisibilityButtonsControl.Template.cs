/*
 * Builds the row once, from the template call: a set of buttons for each state, then the empty
 * set, the top line and the cover. The cell methods make a button, wire its click and file it in
 * the list of its kind, so that the rest of the control can update all the Fade buttons, say,
 * without knowing their sets. Everything starts inactive, and the states later switch on the one
 * set they were given.
 */
using Orvalis.InfoPanel;

namespace Orvalis.Anatomy;

// How the row is put together: all its sets lie on top of each other, and one is active.
public sealed partial class VisibilityButtonsControl
{
    /// <summary>
    /// The section, the button sets and the cover share this height, so the cover hides a whole set
    /// while it is swapped.
    /// </summary>
    private const float OpenHeight = 104;

    private static readonly ButtonLook ExitLook =
        ButtonLook.Special with { Ink = new Tone("subsection_text_on", "button_active") };

    /// <summary>
    /// This and the other parts without a value are null until Build has run; no state may be made
    /// before that, as its constructor reads its set from here.
    /// </summary>
    public SceneObject normalButtonSet { get; private set; } = null!;

    public SceneObject fadeOnlyButtonSet { get; private set; } = null!;

    public SceneObject fadeAndHideOnlyButtonSet { get; private set; } = null!;

    public SceneObject fadeAndSelectOthersOnlyButtonSet { get; private set; } = null!;

    public SceneObject noneButtonSet { get; private set; } = null!;

    public SceneObject drawOptionsButtonSet { get; private set; } = null!;

    public SceneObject drawClearAllButtonSet { get; private set; } = null!;

    public SceneObject drawPlacePlaneButtonSet { get; private set; } = null!;

    public SceneObject exitOnlyButtonSet { get; private set; } = null!;

    public SceneObject exitAndNoHidingButtonSet { get; private set; } = null!;

    public SceneObject exitFadeHideButtonSet { get; private set; } = null!;

    public SceneObject fadeAndExitOnlyButtonSet { get; private set; } = null!;

    public KestruneImageCS noneButtonBackground { get; private set; } = null!;

    public SceneObject topLine { get; private set; } = null!;

    public Image transitionScreen { get; private set; } = null!;

    /// <summary>
    /// Holds one button for each set with a Fade cell, seven in all, of which at most the one in
    /// the active set is on offer. CanFade looks for that one, and UpdateButtonStates lights them
    /// all alike.
    /// </summary>
    public List<AnimatedButton> fadeButtons { get; } = [];

    public List<AnimatedButton> hideButtons { get; } = [];

    public List<AnimatedButton> exitButtons { get; } = [];

    public List<AnimatedButton> selectOthersButtons { get; } = [];

    /// <summary>
    /// Holds Undo, Redo, Clear and Clear All. Cancel and Confirm are made without DrawCell and stay
    /// out of it.
    /// </summary>
    public List<AnimatedButton> drawButtons { get; } = [];

    public AnimatedButton undoDraw { get; private set; } = null!;

    public AnimatedButton redoDraw { get; private set; } = null!;

    public AnimatedButton clearDraw { get; private set; } = null!;

    public AnimatedButton ClearAllDraw { get; private set; } = null!;

    public AnimatedButton cancelPlanePosition { get; private set; } = null!;

    public AnimatedButton confirmPlanePosition { get; private set; } = null!;

    /// <summary>
    /// Read while the cells are built, so the choice is made once for each button.
    /// </summary>
    private static string OthersLabel => UniversalAppMaster.IsIPhone() ? "label_select_others_short" : "label_select_others";

    public static SceneObject Template() =>
        SectionBlocks.Section(OpenHeight).Add<VisibilityButtonsControl>(row => row.Build()).Owner;

    private static AnimatedButton Cell(SceneObject set, string name, string icon, string textID, ButtonLook look, Action clicked)
    {
        // The first cell finds the set empty and gets no divider, so dividers stand only between
        // buttons: Fade, Hide and Others have two.
        if (set.Children.Count > 0)
        {
            set.Divider();
        }

        return set.ToolButton(name, icon, textID, look).Rounded(0).OnClick(clicked);
    }

    private void Build()
    {
        // The cells are added in the order given here. A new combination needs its own set here
        // and a state that is handed it.
        normalButtonSet = Set("Normal", FadeCell, HideCell, OthersCell);
        fadeOnlyButtonSet = Set("Fade Only", FadeCell);
        fadeAndHideOnlyButtonSet = Set("Fade And Hide Only", FadeCell, HideCell);
        fadeAndSelectOthersOnlyButtonSet = Set("Fade And Select Others Only", FadeCell, OthersCell);
        exitOnlyButtonSet = Set("Exit Only", ExitCell);
        exitAndNoHidingButtonSet = Set("Exit And No Hiding", ExitCell, FadeCell, OthersCell);
        exitFadeHideButtonSet = Set("Exit Fade Hide", ExitCell, FadeCell, HideCell);
        fadeAndExitOnlyButtonSet = Set("Fade And Exit Only", ExitCell, FadeCell);
        BuildDrawingSets();

        // The box rounds its own corners, so the empty set needs no height to close it off.
        noneButtonSet = AtTop(Owner.Box("None"), 0);
        noneButtonBackground = noneButtonSet.Fill(Tone.Panel);
        topLine = AtTop(Owner.Box("Top Line"), Sizes.Line).Fill(Tone.Line).Owner;
        transitionScreen = AtTop(Owner.Box("Transition Screen"), OpenHeight).Add<Image>();
        // The cover has the panel's colour, so fading it in looks as if the buttons vanish into
        // the background. Its alpha starts at 0, and a state raises it only while it exits.
        Themed.Follow(transitionScreen, theme => transitionScreen.Color = Tone.Panel.ColorFor(theme).WithAlpha(0));
    }

    private void BuildDrawingSets()
    {
        // Made without cells, which are added one by one below because each button is also kept in
        // a property of its own for UpdateDrawButtonStates.
        drawOptionsButtonSet = Set("Draw Options");
        undoDraw = DrawCell(drawOptionsButtonSet, "Undo", "undo", "label_undo", DrawUndoButton);
        redoDraw = DrawCell(drawOptionsButtonSet, "Redo", "redo", "label_redo", DrawRedoButton);
        clearDraw = DrawCell(drawOptionsButtonSet, "Clear", "clear", "label_clear_search", DrawClearDrawingButton);

        drawClearAllButtonSet = Set("Draw Clear All");
        ClearAllDraw =
            DrawCell(drawClearAllButtonSet, "Clear All", "clear", "clear_all_drawings_title", DrawClearAllDrawingsButton);

        drawPlacePlaneButtonSet = Set("Draw Place Plane");
        cancelPlanePosition =
            Cell(drawPlacePlaneButtonSet, "Cancel", "close", "cancel", ButtonLook.Plain, DrawCancelPlacePlaneButton);
        confirmPlanePosition =
            Cell(drawPlacePlaneButtonSet, "Confirm", "check", "label_confirm", ButtonLook.Coloured, DrawConfirmPlacePlaneButton);
    }

    /// <summary>
    /// Runs each cell method on the new set, so the set must exist before its buttons. The padding
    /// of one line's thickness matches the height of the top line.
    /// </summary>
    private SceneObject Set(string name, params Action<SceneObject>[] cells)
    {
        SceneObject set = AtTop(Owner.FilledRow(name, padding: new Edges(0, Sizes.Line, 0, 0)), OpenHeight);
        Array.ForEach(cells, add => add(set));
        return set;
    }

    /// <summary>Hangs a part from the row's upper edge, inactive until a state asks for it.</summary>
    private static SceneObject AtTop(SceneObject part, float height)
    {
        // Anchored at the upper edge, from (0, 1) to (1, 1) once AnchorMax is moved, the part
        // spans the row's width; the width of 0 adds nothing to that, and only the height is its
        // own.
        part.Rect.Place(Vector2.UnitY, Vector2.Zero, new Vector2(0, height));
        part.Rect.AnchorMax = Vector2.One;
        part.SetActive(false);
        return part;
    }

    /// <summary>
    /// Fade and Hide are switches, which flip by themselves when pressed and can stay lit; Others
    /// and Exit are plain buttons that act once.
    /// </summary>
    private void FadeCell(SceneObject set) =>
        fadeButtons.Add(Cell(set, "Fade", "fade", "label_fade", ButtonLook.Special, FadeButton).AsSwitch());

    private void HideCell(SceneObject set) =>
        hideButtons.Add(Cell(set, "Hide", "hide", "label_hide", ButtonLook.Special, HideButton).AsSwitch());

    private void OthersCell(SceneObject set) =>
        selectOthersButtons.Add(
            Cell(set, "Others", "select_others", OthersLabel, ButtonLook.Special, SelectOthersButton));

    private void ExitCell(SceneObject set) =>
        exitButtons.Add(Cell(set, "Exit", "exit", "label_exit_landmarks", ExitLook, ExitButton));

    private AnimatedButton DrawCell(SceneObject set, string name, string icon, string textID, Action clicked)
    {
        drawButtons.Add(Cell(set, name, icon, textID, ButtonLook.Plain, clicked));
        // The button just added is handed back, so that the caller can keep it under its own name
        // as well.
        return drawButtons[^1];
    }
}
