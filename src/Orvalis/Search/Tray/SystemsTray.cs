/*
 * Runs the tray as a state machine: no state before the first frame, then inactive, closed, open
 * or off screen, each with its own X position to slide to. Open, Close and DetermineActiveState
 * pass through GoTo, which puts a wish off while the menus are hidden or a screenshot is taken;
 * lastState holds it until Return. Changes of body, view or region lead to UpdateButtons, which
 * has the system buttons and the gender switch read their status anew. UpdateFromRotation lays the
 * tray out and then puts the current state in place without a slide.
 */
using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>The panel at the left edge that switches body systems on and off. Closed, it shows only its tab.</summary>
public sealed class SystemsTray : StateMachine
{
    private const float TabletHeight = 850;

    /// <summary>What a phone's back and forward buttons take above the tray.</summary>
    private const float PhoneTop = 75;

    /// <summary>
    /// Where to go once nothing hides the tray any more. Null means there is nothing to return to.
    /// </summary>
    private State? lastState;
    /// <summary>
    /// Kept apart from the screenshot's flag because the two can overlap: the tray returns when
    /// both are false.
    /// </summary>
    private bool isHiddenWithMenus;
    private bool isHiddenForScreenshot;
    private float m_originalHeight;

    /// <summary>
    /// The list is static and outlives a world, so the next tray would otherwise also be built with
    /// the rows of the cleared one.
    /// </summary>
    static SystemsTray() => World.Cleared += Extras.Clear;

    /// <summary>Absent only before the canvas has been filled.</summary>
    public static SystemsTray instance
    {
        get => field.OrNull()!;
        private set;
    }

    /// <summary>Holds everything but the tab.</summary>
    public required SceneObject panel { get; init; }

    public required SceneObject tab { get; init; }

    public required SceneObject tabArrow { get; init; }

    public required SystemsTrayGridResizer buttonGrid { get; init; }

    public required GenderSwitch genderSwitch { get; init; }

    public required List<SystemButton> buttons { get; init; }

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>
    /// Read while the template builds the tray. What is added later gets no row in that tray.
    /// </summary>
    internal static List<Action<SceneObject>> Extras { get; } = [];

    private float Width => Owner.Rect.Width;

    private bool IsHidden => isHiddenWithMenus || isHiddenForScreenshot;

    /// <summary>For a feature's set-up: it gets a row below the systems, to fill with buttons.</summary>
    public static void AddExtra(Action<SceneObject> fill) => Extras.Add(fill);

    public bool IsOpen() => currentState is SystemsTrayOpenState;

    /// <summary>
    /// Off screen does not count, so Toggle does nothing there and Leave does not store that state.
    /// </summary>
    public bool IsActive() => currentState is SystemsTrayOpenState or SystemsTrayClosedState;

    public bool ShouldBeActive() =>
        ViewSettings.IsFeatureOn(ViewSettings.SYSTEMS_TRAY) && DrawManager.Instance.IsOff()
        && UIBarManager.instance is not { isInSplitScreen: true };

    /// <summary>
    /// Brings an inactive tray back closed. An open, closed or off-screen tray that may stay is
    /// left as it is.
    /// </summary>
    public void DetermineActiveState()
    {
        if (currentState is null)
        {
            return;
        }

        if (!ShouldBeActive())
        {
            Deactivate();
        }
        else if (currentState is SystemsTrayInactiveState)
        {
            GoTo(new SystemsTrayClosedState(this));
        }
    }

    public void Deactivate()
    {
        // Otherwise the end of a screenshot would bring back a tray that its view no longer
        // allows.
        lastState = null;
        ChangeState(new SystemsTrayInactiveState(this));
    }

    /// <summary>
    /// Works from the inactive state too, whose exit switches the tray's object on again.
    /// </summary>
    public void Open() => GoTo(new SystemsTrayOpenState(this));

    public void Close()
    {
        // Closing an inactive tray would bring its tab into view. Off screen, the call replaces
        // the stored wish with the closed state.
        if (currentState is not (null or SystemsTrayInactiveState))
        {
            GoTo(new SystemsTrayClosedState(this));
        }
    }

    public void Toggle()
    {
        if (IsOpen())
        {
            Close();
        }
        else if (IsActive())
        {
            Open();
            InfoBoxPositioner.instance?.MakeRoomForSystemsTray(force: false, skipIfClosed: true);
        }
    }

    /// <summary>For as long as the menus are hidden.</summary>
    public void MoveOffScreen(bool showARButton)
    {
        isHiddenWithMenus = true;
        Leave(showARButton);
    }

    public void MoveOnScreen()
    {
        isHiddenWithMenus = false;
        Return();
    }

    public void OnBeginScreenshot()
    {
        isHiddenForScreenshot = true;
        Leave(showARButton: false);
    }

    public void OnEndScreenshot()
    {
        isHiddenForScreenshot = false;
        Return();
    }

    public void UpdateButtons()
    {
        // A tray that is switched off can skip this, as the open state asks for a refresh when it
        // is entered.
        if (Owner.IsActiveInHierarchy && currentState is not null)
        {
            buttons.ForEach(button => button.UpdateState());
            genderSwitch.UpdateState();
        }
    }

    public IEnumerator WaitForCameraToUpdateButtons()
    {
        yield return Wait.While(() => CameraFunctions.instance.animating);
        UpdateButtons();
    }

    public void StartWaitForCameraToUpdateButtons()
    {
        if (Owner.IsActiveInHierarchy)
        {
            StartRoutine(WaitForCameraToUpdateButtons());
        }
    }

    public void UpdateColors(string newBGColor) => Themed.Apply(Owner, newBGColor);

    public float GetOnPosition() => 0;

    /// <summary>
    /// Leaves the inset at the screen's edge covered and the tab just beside it. With an inset of
    /// 40 the Width is 360 and the result -320, so the tray ends at 40, where the tab begins.
    /// </summary>
    public float GetOffPosition() => SetCanvasBounds.instance.Left() - Width;

    /// <summary>
    /// Further out than closed by the inset and the tab: with a Width of 360 and a tab of 48 it is
    /// -408.
    /// </summary>
    public float GetOffScreenEnterPosition() => -GetSystemTrayRightmostEdgePosition();

    /// <summary>
    /// In pixels; none in a view without a tray. A drawing or hidden menus keep the tab away for a while only, so its place stays taken.
    /// </summary>
    public Rect? TabPlace
    {
        get
        {
            Rect now = tab.Rect.ScreenRect;
            // The tab's left edge in the closed position. The larger X wins, so an open tray
            // reports the real place and a hidden one the closed place.
            float closed = (GetOffPosition() + Width) * ScalingManager.ScaleFactor;
            return ViewSettings.IsFeatureOn(ViewSettings.SYSTEMS_TRAY) ? now with { X = MathF.Max(now.X, closed) } : null;
        }
    }

    /// <summary>Where the tab ends when the tray is open.</summary>
    public float GetSystemTrayRightmostEdgePosition() => Width + tab.Rect.Width;

    public float GetSystemTrayCurrentRightEdgePosition() => Owner.Rect.AnchoredPosition.X + GetSystemTrayRightmostEdgePosition();

    /// <summary>
    /// Pass x to ask about a position the tray is still sliding to. The tab is not counted, and
    /// without a positioner the comparison with null gives false.
    /// </summary>
    public bool CheckForInfoBoxOverlap(float? x = null) =>
        InfoBoxPositioner.instance?.RestingLeftEdge <= Width + (x ?? Owner.Rect.AnchoredPosition.X);

    public void UpdateFromRotation(bool isLandscape)
    {
        if (currentState is null)
        {
            return;
        }

        // The slide aims at a position that the new measures make obsolete. ForceEnter at the end
        // goes straight to the new one.
        animation.Stop();
        bool isTablet = UniversalAppMaster.IsIPad();
        float inset = SetCanvasBounds.instance.Left();
        float top = isTablet ? MainMenuScreen.instance.GetBottomBarHeight() : SetCanvasBounds.instance.Top() + PhoneTop;
        float bottom = isTablet ? UIBarManager.instance?.Owner.Rect.Height ?? 0 : 0;
        // Comes before the panel's limit and ForceEnter, since both depend on Width.
        Owner.Rect.Width = inset + SystemsTrayTemplate.Width;
        Owner.Rect.AnchoredPosition = Owner.Rect.AnchoredPosition with { Y = -top };
        panel.Require<PopupSheetFitter>().Limit = new Vector2(Width, ScalingManager.ScaledScreenHeight - top - bottom);
        panel.Require<ColumnLayout>().Padding = new Edges((int)inset, 0, 0, 0);
        float tabTop = !isTablet && OrientationManager.IsLandscape ? SystemsTrayTemplate.HighTabTop : SystemsTrayTemplate.TabTop;
        tab.Rect.AnchoredPosition = tab.Rect.AnchoredPosition with { Y = -tabTop };
        // The height was taken once, in the first frame, so turning the device leaves the room for
        // the cells unchanged.
        buttonGrid.FitInto(new Vector2(SystemsTrayTemplate.Width, m_originalHeight - SystemsTrayTemplate.HeightAboveGrid));
        InfoBoxPositioner.instance?.StandBesideOpenTray(force: true);
        if (ARButton.instance is { isActive: true })
        {
            ARButton.instance?.UpdateFromRotation(false);
        }

        currentState.ForceEnter();
    }

    protected override void OnAttached() => instance = this;

    protected override void OnFirstFrame()
    {
        // The order matters: UpdateFromRotation needs this height for the grid and returns early
        // without a state. The inactive state then switches the tray off until
        // DetermineActiveState or Open calls for it.
        m_originalHeight = UniversalAppMaster.IsIPad() ? TabletHeight : MathF.Round(ScalingManager.ScaledSmallDimension);
        ForceState(new SystemsTrayInactiveState(this));
        UpdateFromRotation(false);
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        Theme.Changed += UpdateColors;
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
        BodyHighlightManager.instance.onVisibilityChange += StartWaitForCameraToUpdateButtons;
        GenderController.instance.genderChangeEvent += _ => UpdateButtons();
        ShareableContentManager.instance.onBeginScreenshot += OnBeginScreenshot;
        ShareableContentManager.instance.onEndScreenshot += OnEndScreenshot;
    }

    // Just outside the window, panel and tab would still throw their shadows into it.
    protected override void OnAfterUpdate()
    {
        // Off screen the edge is minus the tab's width, which makes both alphas 0. Both grow with
        // the slide until Space.Large is reached.
        float edge = Owner.Rect.AnchoredPosition.X + Width;
        panel.GetOrAdd<CanvasGroup>().Alpha = Maths.Clamp01(edge / Space.Large);
        tab.GetOrAdd<CanvasGroup>().Alpha = Maths.Clamp01((edge + tab.Rect.Width) / Space.Large);
    }

    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        UpdateButtons();
        yield break;
    }

    // While it has to stay out of sight, the wish is kept for its return.
    private void GoTo(State wanted)
    {
        // If the menus are hidden and a screenshot begins and ends, Return comes here with the
        // open state, stores it again and stays off screen. MoveOnScreen then clears the last flag
        // and opens the tray.
        lastState = IsHidden ? wanted : null;
        ChangeState(IsHidden ? new SystemsTrayOffScreenState(this) : wanted, simultaneous: true);
    }

    private void Leave(bool showARButton)
    {
        // A second reason to hide finds the tray off screen already and must not overwrite the
        // state stored by the first.
        if (IsActive())
        {
            lastState = currentState;
            ChangeState(new SystemsTrayOffScreenState(this) { showARButton = showARButton });
        }
    }

    private void Return()
    {
        if (lastState is { } state)
        {
            GoTo(state);
        }
    }
}
