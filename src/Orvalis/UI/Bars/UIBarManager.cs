using Orvalis.Accounts;
using Orvalis.AR;
using Orvalis.Input;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.UI;

/// <summary>The tablet's tool bar along the bottom of the window. A phone has none.</summary>
public sealed partial class UIBarManager : ComponentSingleton<UIBarManager>
{
    public required AnimatedButton favoritesToggle { get; init; }

    public required AnimatedButton dissectToggle { get; init; }

    public required AnimatedButton multiSelectToggle { get; init; }

    public required AnimatedButton searchToggle { get; init; }

    public required AnimatedButton shareToggle { get; init; }

    public required AnimatedButton drawToggle { get; init; }

    public required AnimatedButton notepadToggle { get; init; }

    /// <summary>Offers the ways to share. It stands in the share button's place on a Chromebook.</summary>
    public required SceneObject saveToPhotosButton { get; init; }

    [Promised] public SceneObject topBarFavorite => favoritesToggle.Owner;

    public SceneObject dissectButton => dissectToggle.Owner;

    public SceneObject bottomBarShare => shareToggle.Owner;

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>The kind of view on screen; see <see cref="ExitModes"/>.</summary>
    public string exitMode { get; set; } = ExitModes.View;

    /// <summary>Nothing sets it: a narrow window gets the same interface.</summary>
    public bool isInSplitScreen { get; set; }

    [Promised]
    public bool InSplitScreen() => isInSplitScreen;

    public string GetExitMode() => exitMode;

    public void SetExitMode(string mode) => exitMode = mode;

    public void ActivateExitMode() => ExitModes.Report(exitMode);

    /// <summary>Recolours the bar, the panels and the space behind the body. Storing the choice is up to the caller.</summary>
    public void SwitchBackground(string theme)
    {
        Themed.Apply(Owner, theme);
        guiMenu.instance.SpreadTheme(theme);
    }

    public void UpdateLampshadePositions(bool val)
    {
        Owner.Rect.Height = SetCanvasBounds.instance.Bottom() + Sizes.ToolBarHeight;
        if (fullScreenMode)
        {
            JumpToRest();
        }

        ARButton.instance?.UpdateFromRotation(val);
        SystemsTray.instance.UpdateFromRotation(val);
    }

    public void AmbientObscuranceToggle(bool val) => ObjectInspectionCamera.instance.mainCamera.AmbientDarkening = val;

    // No theme is applied here: every panel is built in the stored one.
    protected override void OnFirstFrame()
    {
        bottomBarShare.SetActive(!UniversalAppMaster.isChromebook);
        OrientationManager.Instance.onOrientationChange += UpdateLampshadePositions;
        UpdateLampshadePositions(false);
        ListenToButtons();
        ShowAvailability(force: true);
        ViewManager.instance.onPrepareForNewView += OnPrepareForNewView;
        ViewManager.instance.onInitializeQuickview += (_, _, _) => exitMode = ExitModes.OfLatestScene;
        ShareableContentManager.instance.onBeginScreenshot += () => Owner.SetActive(false);
        ShareableContentManager.instance.onEndScreenshot += () => Owner.SetActive(true);
    }

    // A slide does not go on while the bar is switched off.
    protected override void OnDisable()
    {
        if (!IsDestroyed)
        {
            JumpToRest();
        }
    }

    // The selection ends the mode itself.
    private void OnPrepareForNewView() => multiSelectToggle.ShowState(isOn: false);
}
