using Orvalis.Accounts;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.UI;

/// <summary>
/// The phone's tool bar: along the bottom of an upright window, along the right edge of a wide one. A tablet has none.
/// </summary>
public sealed partial class BottomBarIPhone : Manager<BottomBarIPhone>
{
    /// <summary>Its height when upright and its width on the side, in canvas units and without the unsafe strip.</summary>
    public const float Thickness = Sizes.ToolBarHeight;

    private (string Wording, int FontSize, Vector2 Slot, bool MenusAreHidden, BarState Showing) labelsFittedFor;

    /// <summary>The rule along the edge that faces the body.</summary>
    public required CanvasRect line { get; init; }

    /// <summary>The buttons of each sub-bar, in the order of their slots.</summary>
    public Dictionary<BarState, AnimatedButton[]> barStates { get; } = [];

    public AnimatedButton menuButton { get; internal set; } = null!;

    public AnimatedButton anatomySearchButton { get; internal set; } = null!;

    public AnimatedButton toolsButton { get; internal set; } = null!;

    public AnimatedButton historyButton { get; internal set; } = null!;

    public AnimatedButton saveViewButton { get; internal set; } = null!;

    public AnimatedButton saveNoteButton { get; internal set; } = null!;

    public AnimatedButton shareButton { get; internal set; } = null!;

    public AnimatedButton emailButton { get; internal set; } = null!;

    public AnimatedButton emailButton2 { get; internal set; } = null!;

    public AnimatedButton annotateButton { get; internal set; } = null!;

    public AnimatedButton drawButton { get; internal set; } = null!;

    public AnimatedButton addNotepadButton { get; internal set; } = null!;

    public AnimatedButton undoButton { get; internal set; } = null!;

    public AnimatedButton refreshButton { get; internal set; } = null!;

    public AnimatedButton redoButton { get; internal set; } = null!;

    public AnimatedButton settingsButton { get; internal set; } = null!;

    /// <summary>Hides the menus. It then stays behind, outside the bar, to bring them back.</summary>
    public AnimatedButton fullScreenButton { get; internal set; } = null!;

    public AnimatedButton saveToPhotosButton { get; internal set; } = null!;

    public AnimatedButton multiSelectButton { get; internal set; } = null!;

    public AnimatedButton multiHideButton { get; internal set; } = null!;

    /// <summary>The kind of view on screen; see <see cref="ExitModes"/>.</summary>
    public string exitMode { get; set; } = ExitModes.View;

    [Promised] public float originalSmallestDimension => Thickness;

    private int maxButtons => barStates.Values.Max(buttons => buttons.Length);

    private static SetCanvasBounds Insets => SetCanvasBounds.instance;

    [Promised]
    public float GetOriginalSmallestDimension() => Thickness;

    public string GetExitMode() => exitMode;

    public void SetExitMode(string mode) => exitMode = mode;

    public void ActivateExitMode() => ExitModes.Report(exitMode);

    /// <summary>From one slot to the next.</summary>
    public float GetButtonSpacing() =>
        (ScalingManager.ScaledSmallDimension - (OrientationManager.IsLandscape ? 0 : Insets.Left() + Insets.Right())) / maxButtons;

    /// <summary>Recolours the bar, the panels and the space behind the body. Storing the choice is up to the caller.</summary>
    public void SwitchBackground(string theme) => guiMenu.instance.SpreadTheme(theme);

    /// <summary>A move that is under way ends at once: it was laid out for the last window.</summary>
    public void UpdateFromRotation(bool isLandscape = false)
    {
        FinishMove();
        UpdateSize();
        UpdatePosition();
        UpdateButtonPositionsAndSizes();
        InfoBox.instance?.UpdateFromRotation(false);
    }

    public void UpdateSize()
    {
        bool isWide = OrientationManager.IsLandscape;
        Owner.Rect.Size = isWide
            ? new Vector2(Insets.Right() + Thickness, ScalingManager.ScaledScreenHeight)
            : new Vector2(ScalingManager.ScaledScreenWidth, Insets.Bottom() + Thickness);
        line.Place(Vector2.UnitY, Vector2.Zero, Owner.Rect.Size.WithElement(isWide ? 0 : 1, Sizes.Line));
    }

    public void UpdatePosition() => CanvasProperties.AnchoredY.Write(Owner.Rect, RestingY);

    public void UpdateButtonPositionsAndSizes()
    {
        float pitch = GetButtonSpacing();
        Vector2 size = OrientationManager.IsLandscape
            ? new Vector2(Thickness - Sizes.Line, pitch)
            : new Vector2(pitch, Thickness - 2 * Space.Tight);
        var cornerOfBar = new Vector2(
            ScalingManager.ScaledScreenWidth - Owner.Rect.Width, Owner.Rect.Height - ScalingManager.ScaledScreenHeight);
        foreach ((int slot, AnimatedButton button) in barStates.Values.SelectMany(buttons => buttons.Index()))
        {
            button.Owner.Rect.Place(Vector2.UnitY, PlaceOf(slot) + (button.Owner.Parent == Owner ? default : cornerOfBar), size);
        }
    }

    protected override void OnFirstFrame()
    {
        ShowAtRest();
        UpdateFromRotation();
        UpdateButtonAvailability(force: true);
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        Theme.Changed += UpdateColors;
        DrawManager.Instance.onDrawModeChange += UpdateFromDrawingChange;
        ViewManager.instance.onInitializeQuickview += (_, _, _) => exitMode = ExitModes.OfLatestScene;
        ShareableContentManager.instance.onBeginScreenshot += () => Owner.SetActive(false);
        ShareableContentManager.instance.onEndScreenshot += () => Owner.SetActive(true);
        if (UniversalAppMaster.isChromebook)
        {
            Array.ForEach([emailButton, emailButton2], button => Relabel(button, "share", "share"));
        }
    }

    protected override void OnAfterUpdate()
    {
        var wanted = (toolsButton.text!.Value, UniversalAppMaster.GetAppSettingScaledFontSize(TextStyle.Caption.Size),
            menuButton.Owner.Rect.Size, inFullScreenMode, targetState);
        if (labelsFittedFor != wanted)
        {
            labelsFittedFor = wanted;
            AnimatedButton[] buttons = barStates[targetState];
            Text[] labels = [.. buttons.Select(button => button.text!)];
            labels.FitAlike(TextStyle.Caption.Size, buttons[0].Owner.Rect.Width - 2 * Space.Tight);
        }
    }

    protected override void OnEnable() => ShowOutsideButton(true);

    // A move does not go on while the bar is switched off.
    protected override void OnDisable()
    {
        if (!IsDestroyed)
        {
            FinishMove();
            ShowOutsideButton(false);
        }
    }

    private static void Relabel(AnimatedButton button, string icon, string textID)
    {
        button.image!.Sprite = Icons.Get(icon);
        button.text!.Owner.Require<UITextCS>().SetTextID(textID);
    }

    private Vector2 PlaceOf(int slot) => OrientationManager.IsLandscape
        ? new Vector2(Sizes.Line, -Insets.Top() - slot * GetButtonSpacing())
        : new Vector2(Insets.Left() + slot * GetButtonSpacing(), -Space.Tight);

    private void UpdateColors(string theme)
    {
        Themed.Apply(Owner, theme);
        Themed.Apply(fullScreenButton.Owner, theme);
    }
}
