using Orvalis.Accounts;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>
/// The main menu. A tablet's slides up and leaves the bar at its foot along the window's top, as the top bar; a phone's
/// slides out to the left and is switched off. The open menu is light in every theme.
/// </summary>
public sealed partial class MainMenuScreen : ViewScreen
{
    private const float HideSeconds = 0.25f;

    private bool isOpen = true;

    /// <summary>With true when the menu starts to open, with false when it has closed.</summary>
    public event Action<bool>? onFinishAnimateInOrOut;

    /// <summary>Absent only before the canvas has been filled.</summary>
    public static MainMenuScreen instance
    {
        get => field.OrNull()!;
        private set;
    }

    /// <summary>The backdrop with the levels on it; switched off while the menu is closed.</summary>
    public required SceneObject sheet { get; init; }

    public required SelectorStack levels { get; init; }

    public required MenuBar bottomBar { get; init; }

    public bool HasInitialized { get; private set; }

    private static bool IsTablet => UniversalAppMaster.IsIPad();

    private static bool AreMenusHidden => UIBarManager.instance is { fullScreenMode: true };

    private Vector2 ClosedPosition => IsTablet
        ? new Vector2(0, ScalingManager.ScaledScreenHeight - (AreMenusHidden ? 0 : GetBottomBarHeight()))
        : new Vector2(-ScalingManager.ScaledScreenWidth, 0);

    private string BarTheme => isOpen || !IsTablet ? Theme.White : Theme.Current;

    public override bool IsOpen() => isOpen;

    /// <summary>In canvas units. On a tablet panels hang this far below the window's top.</summary>
    public float GetBottomBarHeight() => bottomBar.Rect.Height;

    /// <summary>Builds the levels of the chosen path once the views are known. Run it on what stays switched on.</summary>
    public IEnumerator InitializeMenu()
    {
        yield return Wait.Until(() => doneLoading);
        levels.BuildMenuFromNode(MainMenuManager.Instance.MenuRootNode, null);
        UpdateDisplay(animate: false, fromRotation: false);
        HasInitialized = true;
    }

    /// <summary>Takes the menu to the node of that name, whether it is open or not. False when there is none.</summary>
    public bool MenuSelectionFromNodeName(string name)
    {
        if (!MainMenuManager.Instance.SetMenuNodeActiveByName(name))
        {
            return false;
        }

        if (HasInitialized)
        {
            levels.StartRebuildMenuFromSelection(MainMenuManager.Instance.MenuRootNode!, null);
        }

        return true;
    }

    public void UpdateDisplay(bool animate, bool fromRotation) => levels.UpdateDisplay(animate, fromRotation);

    /// <summary>For when what the menu lists has changed. A closed menu catches up as it opens.</summary>
    public void RefreshCurrentMenu()
    {
        if (isOpen)
        {
            StartRoutine(RefreshMenuContent());
        }
    }

    public IEnumerator RefreshMenuContent()
    {
        yield return Wait.EndOfFrame;
        levels.Refresh();
    }

    public override void AnimateIn()
    {
        if (AreMenusHidden)
        {
            HideMenusButton();
        }

        SetOpen(true);
        SlidingAlertManager.instance?.CloseAlertsFromMenuIfNeeded();
        Owner.SetActive(true);
        sheet.SetActive(true);
        bottomBar.TakeBackHideMenusButton();
        levels.Refresh();
        Slide(Vector2.Zero, SlideSeconds, Rest);
        onFinishAnimateInOrOut?.Invoke(true);
        guiMenu.instance.UpdateButtonAvailability();
    }

    public override void AnimateOut()
    {
        SetOpen(false);
        ObjectInspectionCamera.instance.mainCamera.Enabled = true;
        Slide(ClosedPosition, SlideSeconds, FinishClosing);
        guiMenu.instance.UpdateButtonAvailability();
    }

    /// <summary>Closes it at once.</summary>
    public void SetToOutState()
    {
        SetOpen(false);
        CancelSlide();
        FinishClosing();
    }

    /// <summary>Closes the menu; on a tablet it also opens a closed one.</summary>
    public void MenuButton(bool skipWait = false)
    {
        if (isOpen || !IsTablet)
        {
            AnimateOut();
            RelatedContentControl.instance?.RefreshRelatedContentThumbs();
            ExitModes.Report(UIBarManager.instance?.exitMode ?? BottomBarIPhone.instance.exitMode);
            KestruneAnalyticsWrapper.doEventHit("Main screen controls", "Menu");
        }
        else
        {
            AnimateIn();
            KestruneAnalyticsWrapper.doEventHit("Top bar", "Menu");
        }
    }

    /// <summary>The top bar leaves; its button for coming back stays.</summary>
    public void MoveOutForHideMenus()
    {
        if (IsTablet && !isOpen)
        {
            bottomBar.LendHideMenusButton(Owner);
            Slide(ClosedPosition, HideSeconds, FinishClosing);
        }
    }

    public void MoveInForHideMenus()
    {
        if (IsTablet && !isOpen)
        {
            Slide(ClosedPosition, HideSeconds, FinishClosing);
        }
    }

    public override void UpdateColors(string theme) => bottomBar.Dress(isOpen || !IsTablet ? Theme.White : theme);

    public void UpdateFromRotation()
    {
        if (!IsAnimating())
        {
            Owner.Rect.AnchoredPosition = isOpen ? Vector2.Zero : ClosedPosition;
        }

        UpdateSafeAreaPositions();
        UpdateDisplay(animate: false, fromRotation: true);
    }

    public void UpdateSafeAreaPositions()
    {
        SetCanvasBounds bounds = SetCanvasBounds.instance;
        float foot = isOpen ? bounds.Bottom() : 0;
        levels.Rect.Stretch(0, bounds.Top(), 0, foot + GetBottomBarHeight());
        CanvasProperties.AnchoredY.Write(bottomBar.Rect, foot);
        CanvasProperties.AnchoredY.Write(saveCancelButtonsBar.Rect, foot);
        bottomBar.UpdateSafeAreas();
    }

    protected override void OnAttached() => instance = this;

    protected override void OnFirstFrame()
    {
        ListenToButtons();
        Theme.Changed += UpdateColors;
        OrientationManager.Instance.onOrientationChange += _ => UpdateFromRotation();
        LocalizationManager.instance.languageChangeEvent += FollowTexts;
        UniversalAppMaster.appSettingFontSizeChangeEvent += FollowTexts;
        ViewManager.instance.onPrepareForNewView += OnPrepareForNewView;
        ShareableContentManager.instance.onBeginScreenshot += OnBeginScreenshot;
        ShareableContentManager.instance.onEndScreenshot += OnEndScreenshot;
        Rest();
        UpdateButtonAvailability();
        UniversalAppMaster.instance.StartRoutine(FinishStartup());
    }

    private IEnumerator FinishStartup()
    {
        yield return Wait.Until(() => ViewManager.instance.IsInitialized() && LocalizationManager.instance.uiReady
            && StoreManager.instance.m_IsDoneLoading);
        doneLoading = true;
    }

    private void SetOpen(bool open)
    {
        if (!open)
        {
            LeaveTourCreator();
        }

        isOpen = MainMenuManager.Instance.MenuOpenState = open;
        UpdateSafeAreaPositions();
    }

    // From wherever it is, so that a change of mind in the middle of a slide makes no jump.
    private void Slide(Vector2 target, float seconds, Action finish)
    {
        CancelSlide();
        Vector2 from = Owner.Rect.AnchoredPosition;
        (AnimatedProperty<CanvasRect> axis, int index) =
            IsTablet ? (CanvasProperties.AnchoredY, 1) : (CanvasProperties.AnchoredX, 0);
        animation.SetCurve(Owner.Rect, axis, GenerateAnimationCurve(from[index], target[index], seconds));
        bottomBar.AddSlide(animation, isOpen, BarTheme, seconds);
        PlaySlide(finish);
    }

    /// <summary>Puts everything as it stands between slides.</summary>
    private void Rest()
    {
        Owner.Rect.AnchoredPosition = isOpen ? Vector2.Zero : ClosedPosition;
        sheet.SetActive(isOpen);
        bottomBar.Rest(isOpen, BarTheme);
        if (!AreMenusHidden)
        {
            bottomBar.TakeBackHideMenusButton();
        }

        // What the open menu covers need not be drawn.
        ObjectInspectionCamera.instance.mainCamera.Enabled = !isOpen;
    }

    private void FinishClosing()
    {
        Rest();
        onFinishAnimateInOrOut?.Invoke(false);
        Owner.SetActive(IsTablet);
        guiMenu.instance.UpdateButtonAvailability();
    }

    private void FollowTexts() => UniversalAppMaster.instance.StartRoutine(LayOutForNewTexts());

    // The labels hear of the change in no fixed order, so their sizes are known only afterwards.
    private IEnumerator LayOutForNewTexts()
    {
        yield return Wait.EndOfFrame;
        UpdateDisplay(animate: false, fromRotation: true);
    }

    private void OnPrepareForNewView()
    {
        if (isOpen && !ViewManager.instance.ShouldLaunchInBackground())
        {
            AnimateOut();
        }
    }

    private void OnBeginScreenshot()
    {
        Owner.SetActive(false);
        hideMenusButton?.Owner.SetActive(false);
    }

    private void OnEndScreenshot()
    {
        Owner.SetActive(IsTablet || isOpen);
        hideMenusButton?.Owner.SetActive(!isOpen);
    }
}
