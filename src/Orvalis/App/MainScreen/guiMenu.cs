using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Overlays;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>The main screen's hub: the small operations that bars, menus and the model all call on.</summary>
public sealed partial class guiMenu : Manager<guiMenu>
{
    /// <summary>The strip at a tablet's upper edge that is kept for controls, in canvas units.</summary>
    private const float TopStripHeight = 102;

    private bool cameToSubviewFromMenu;

    /// <summary>"MAX", or "MIN" while no touch is to be claimed for the interface.</summary>
    public string screenMode { get; private set; } = "MAX";

    /// <summary>A share link of another format version was opened, and the user has not been told yet.</summary>
    public bool shareLinkVersionFlag { get; set; }

    /// <summary>A switch of gender has been asked for and is not done yet.</summary>
    public bool inTabSwitch { get; set; }

    public bool inLabActivity { get; private set; }

    /// <summary>The camera mask that the gender controller applied last.</summary>
    public int lastCullingMask { get; set; } = -1;

    /// <summary>The ID under which a variant's content is found: all before its first "-".</summary>
    public static string ConvertSpecialIDToNormal(string id) => id.IndexOf('-') is >= 0 and var dash ? id[..dash] : id;

    public static string RetrieveSpecialID(string id) => id;

    /// <summary>Whether the structure or one of its ancestors has diseases.</summary>
    public static bool DoesNIHExist(SceneObject? obj)
    {
        for (; obj is not null && obj != KestruneSceneManager.instance.Owner; obj = obj.Parent)
        {
            // What holds a slice of a cross section has an ID, but no record.
            if (UtilityFunctions.getID(obj) is { Length: > 0 } id
                && StructureManager.Find(ConvertSpecialIDToNormal(id))?.fields.nihDiseases is { Length: > 0 })
            {
                return true;
            }
        }

        return false;
    }

    public void UpdateButtonAvailability()
    {
        SystemsTray.instance?.DetermineActiveState();
        if (UniversalAppMaster.IsIPad())
        {
            MainMenuScreen.instance.UpdateButtonAvailability();
            UIBarManager.instance?.UpdateButtonAvailability();
        }
        else
        {
            BottomBarIPhone.instance?.UpdateButtonAvailability();
        }

        ARButton.instance?.UpdateFromRotation(false);
    }

    /// <summary>Whether the finger or mouse button that is down belongs to the interface rather than to the model.</summary>
    public bool checkTouch(bool excludeNav = false)
    {
        if (screenMode == "MIN" || (InputState.Touches.Count == 0 && !InputState.IsHeld(MouseButton.Left)))
        {
            return false;
        }

        bool isOverInterface = InputState.Touches is [var first, ..]
            ? Pointers.IsOverInterface(first.Id)
            : Pointers.IsOverInterface();
        if (isOverInterface || CrossSectionController.instance is { m_isAnimating: true })
        {
            return true;
        }

        float y = InputState.Touches is [var only] ? only.Position.Y : InputState.PointerPosition.Y;
        return UniversalAppMaster.IsIPad() && (Screen.Height - y) / ScalingManager.ScaleFactor <= TopStripHeight;
    }

    public void GoToScreenAnalytics() => AssetStoreAnalytics.changeScreen(
        CrossSectionController.instance is not null ? "Cross Section View"
        : QuizManager.Instance.IsQuizActive() ? "Quiz View"
        : GenericLandmarkManager.instance.m_isActive ? "Generic Landmarks View"
        : KestruneSceneManager.instance.OnlyDefaultScenesLoaded() ? "Anatomy View"
        : "Microanatomy View");

    /// <summary>Has the panels take a theme, and then the space behind the body.</summary>
    public void SpreadTheme(string theme)
    {
        Theme.Announce(theme);
        backgroundButton(theme);
    }

    /// <summary>Colours the space behind the body after a theme; an unknown name changes nothing.</summary>
    public void backgroundButton(string newBGColor)
    {
        if (Theme.Background(newBGColor) is { } color)
        {
            ObjectInspectionCamera.instance.glassBodyCamera.Background = color;
        }
    }

    public void genderButton()
    {
        inTabSwitch = true;
        if (GenderController.instance.IsGenderMale())
        {
            GenderController.instance.switchToFemaleViews(false);
        }
        else
        {
            GenderController.instance.switchToMaleViews(false);
        }
    }

    /// <summary>Puts the view back as it was made or saved. What has been drawn and written there stays.</summary>
    public void refreshButton() => HistoryManager.instance.Refresh();

    public void ActivateDrawButton(bool shouldActivate)
    {
        if (ARModeController.instance is { arModeOn: true } ar)
        {
            (shouldActivate ? (Action)ar.PauseAR : ar.ResumeAR)();
        }

        shareLinkVersionFlag = false;
        Settings.SetInt("_everShownTipsCreate", 1);
    }

    /// <summary>The empty text stands for a screen that has just closed: a quiet moment to give its memory back.</summary>
    public void toggleButtons(string inValue)
    {
        if (inValue == "")
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        }
    }

    [Promised]
    public void helpButton() => shareLinkVersionFlag = false;

    public void searchButton() => shareLinkVersionFlag = false;

    public void shareButton() => shareLinkVersionFlag = false;

    [Promised]
    public void maxMinButton() => screenMode = screenMode == "MAX" ? "MIN" : "MAX";

    /// <inheritdoc cref="DialogManager.OpenAppStoreReviewPage"/>
    [Promised]
    public void RateUsButton() => DialogManager.OpenAppStoreReviewPage();

    [Promised]
    public void SetCameToSubviewFromMenu(bool val) => cameToSubviewFromMenu = val;

    [Promised]
    public bool GetCameToSubviewFromMenu() => cameToSubviewFromMenu;

    public void UpdateFromDrawingChange(DrawingMode mode) => UpdateButtonAvailability();

    public void UpdateFromNotepadChange(bool hasNotepads) => UpdateButtonAvailability();

    protected override void OnCreate()
    {
        EmptyMailbox();
        Settings.SetText(Theme.SettingKey, Theme.Current);
    }

    protected override void OnFirstFrame()
    {
        backgroundButton(Theme.Current);
        ShareableContentManager.instance.onBeginScreenshot += () => AdjustAutoRotate(true);
        ShareableContentManager.instance.onEndScreenshot += () => AdjustAutoRotate(false);
        DrawManager.Instance.onDrawModeChange += UpdateFromDrawingChange;
        ViewManager.instance.onPrepareForNewView += OnPrepareForNewView;
        ViewManager.instance.onInitializeQuickview += OnInitializeQuickview;
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
    }

    private void OnPrepareForNewView() => cameToSubviewFromMenu = false;

    private void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction) =>
        inLabActivity = ViewManager.instance.GetCurrentActiveView()?.IsLabActivity() ?? false;

    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        UpdateButtonAvailability();
        yield break;
    }
}
