/*
 * Animates the change between sub-bars and the slide that hides or shows the menus. AnimateToState
 * and Slide both finish the running move, fill the clip with curves and give Play the work to do
 * on arrival. WatchMove waits for the clip to stop, has FinishMove do that work and then starts a
 * sub-bar that was asked for during the slide. Between a start and its arrival, currState is the
 * sub-bar being left and targetState the one to come.
 */
using Orvalis.AR;
using Orvalis.InfoPanel;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.UI;

// The two kinds of move, from one sub-bar to another and out of the window. They share one clip, so one runs at a time.
public sealed partial class BottomBarIPhone
{
    /// <summary>
    /// The old sub-bar leaves from 0 to 0.5 seconds and the new one arrives from 0.25 to 0.75, so
    /// they overlap for a quarter of a second.
    /// </summary>
    private const float FadeSeconds = 0.5f, ArrivalDelay = 0.25f, SlideSeconds = 0.25f;

    private Routine? moveWatch;

    /// <summary>What is left to do when the clip has stopped; none between moves.</summary>
    private Action? arrival;

    /// <summary>A press that came while the bar was sliding back in, and is carried out when it is there.</summary>
    private BarState? waitingState;

    public BarState currState { get; private set; }

    /// <summary>The same as <see cref="currState"/> between moves.</summary>
    public BarState targetState { get; private set; }

    /// <summary>The menus are hidden.</summary>
    public bool inFullScreenMode { get; private set; }

    /// <summary>
    /// True during slides in both directions, but not during a change of sub-bar.
    /// </summary>
    public bool animatingForHideMenus { get; private set; }

    public bool IsMoving => arrival is not null;

    private ClipPlayer anim => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>
    /// A hidden bar lies its own height below its normal place: at a height of 90 it rests at -90.
    /// </summary>
    private float RestingY => inFullScreenMode ? -Owner.Rect.Height : 0;

    public BarState GetState() => currState;

    public bool isInFullScreenMode() => inFullScreenMode;

    /// <summary>A sub-bar unfolds out of the button that opens it, and folds back into it.</summary>
    public void AnimateToState(BarState target)
    {
        // Compares with the target and not with currState, so repeating a request does not restart
        // its move, while going back halfway is possible.
        if (target == targetState)
        {
            return;
        }

        // Must come before targetState changes, because the old arrival copies targetState into
        // currState. If Main to Tools is cut short by More, currState becomes Tools first, and the
        // new move rightly starts there.
        FinishMove();
        targetState = target;
        if (currState is BarState.Annotate or BarState.Share && target is not (BarState.Annotate or BarState.Share))
        {
            ExitAnnotateState();
        }

        // Needs the new targetState, since both the leaving and the arriving buttons must be
        // active to be seen fading.
        UpdateButtonImages();
        UpdateNotepadButton();
        UpdateDrawButton();
        // From Tools to Annotate is forward, so Annotate unfolds from its button while Tools fades
        // in place. From Annotate to Tools is backward, as Tools is its parent, so Annotate folds
        // up and Tools fades in.
        bool isBackward = target == BarState.Main || target == ParentOf(currState);
        anim.Clear();
        AddCurves(currState, isArriving: false, folds: isBackward);
        AddCurves(target, isArriving: true, folds: !isBackward);
        Play(() =>
        {
            currState = targetState;
            ShowAtRest();
            SystemsTray.instance.DetermineActiveState();
        });
    }

    /// <summary>Switches on the buttons of the sub-bars that are showing, and off all others.</summary>
    public void UpdateButtonImages(bool forceReenterStates = false)
    {
        foreach ((BarState state, AnimatedButton[] buttons) in barStates)
        {
            // Passes over a button that hangs outside the bar, as the hide-menus button does while
            // the menus are hidden; its visibility is handled apart.
            foreach (AnimatedButton button in buttons.Where(button => button.Owner.Parent == Owner))
            {
                button.Owner.SetActive(state == currState || state == targetState);
                if (forceReenterStates)
                {
                    button.ReapplyLook();
                }
            }
        }
    }

    /// <summary>Hides the menus, or shows them again.</summary>
    public void FullScreenToggle(bool fromButton = false)
    {
        if (!inFullScreenMode && !ViewSettings.IsFeatureOn(ViewSettings.HIDE_MENU_BUTTON))
        {
            // The wrong call is logged, but the menus are hidden all the same.
            Log.Error("The Hide Menus button shouldn't be available according to the view settings for view");
        }

        if (inFullScreenMode)
        {
            MoveInForHideMenus();
            ViewNavigationController.instance?.MoveInForHideMenus();
            SystemsTray.instance.MoveOnScreen();
            InfoBoxPositioner.instance?.UnhideBox();
            LeftUnsafeAreaManager.instance.AnimateInForHideMenu();
            ARButton.instance?.UpdateFromRotation(false);
        }
        else
        {
            MoveOutForHideMenus();
            SystemsTray.instance.MoveOffScreen(showARButton: false);
            InfoBoxPositioner.instance?.HideBox();
            LeftUnsafeAreaManager.instance.AnimateOutForHideMenu();
            ARButton.instance?.turnARButtonOff();
            ViewNavigationController.instance?.MoveOutForHideMenus();
        }
    }

    public void MoveOutForHideMenus() => Slide(isLeaving: true);

    public void MoveInForHideMenus() => Slide(isLeaving: false);

    /// <summary>
    /// A move to the parent counts as a step back. This has to agree with the targets of the back
    /// buttons.
    /// </summary>
    private static BarState ParentOf(BarState state) => state switch
    {
        BarState.Annotate => BarState.Tools,
        BarState.Share => BarState.Annotate,
        BarState.History => BarState.More,
        _ => BarState.Main,
    };

    /// <summary>The slot of the button that opens a sub-bar.</summary>
    private static int OriginOf(BarState state) => state switch
    {
        BarState.Tools or BarState.Annotate => 3,
        BarState.History => 1,
        BarState.More or BarState.Share => 4,
        _ => 0,
    };

    private void AddCurves(BarState state, bool isArriving, bool folds)
    {
        (AnimatedProperty<CanvasRect> coordinate, int axis) =
            OrientationManager.IsLandscape ? (CanvasProperties.AnchoredY, 1) : (CanvasProperties.AnchoredX, 0);
        // Arriving runs from away to shown after the delay, leaving from shown to away at once.
        // For alpha, Between(0, 1) therefore gives 0 to 1 or 1 to 0.
        Curve Between(float away, float shown) =>
            isArriving ? Curve.Ease(away, shown, FadeSeconds, ArrivalDelay) : Curve.Ease(shown, away, FadeSeconds);

        // Slots are numbered before the filter, so a button that hangs elsewhere leaves its gap
        // and the others keep their places.
        foreach ((int slot, AnimatedButton button) in barStates[state].Index().Where(entry => entry.Item.Owner.Parent == Owner))
        {
            CanvasGroup look = button.Owner.Require<CanvasGroup>();
            // Buttons in motion take no clicks; ShowAtRest lets them again.
            look.BlocksPointer = false;
            anim.SetCurve(look, CanvasProperties.GroupAlpha, Between(0, 1));
            if (folds)
            {
                anim.SetCurve(button.Owner.Rect, coordinate, Between(PlaceOf(OriginOf(state))[axis], PlaceOf(slot)[axis]));
            }
        }
    }

    private void ShowAtRest()
    {
        UpdateButtonImages(forceReenterStates: true);
        UpdateButtonPositionsAndSizes();
        // Covers the hidden sub-bars as well, because the one that just left has alpha 0 and would
        // stay invisible when it is next shown without a fade.
        foreach (CanvasGroup look in barStates.Values.SelectMany(buttons => buttons).Select(b => b.Owner.Require<CanvasGroup>()))
        {
            (look.Alpha, look.BlocksPointer) = (1, true);
        }
    }

    private void Slide(bool isLeaving)
    {
        // Read before FinishMove, which jumps to the end of the old slide. A bar of height 90 that
        // is called back at -45 then starts from -45 and not from -90.
        float from = Owner.Rect.AnchoredPosition.Y;
        FinishMove();
        (inFullScreenMode, animatingForHideMenus) = (isLeaving, true);
        ShowHideMenusButton();
        // The button moves to the bar's parent, so it stays in the window as the way back when the
        // bar slides out.
        HangHideMenusButton(Owner.Parent!);
        fullScreenButton.Owner.SiblingIndex = Owner.SiblingIndex + 1;
        anim.Clear();
        // RestingY follows the mode set above, so it is already the goal of this slide.
        anim.SetCurve(Owner.Rect, CanvasProperties.AnchoredY, Curve.Ease(from, RestingY, SlideSeconds));
        Play(() =>
        {
            animatingForHideMenus = false;
            if (!inFullScreenMode)
            {
                HangHideMenusButton(Owner);
                // Hanging the button back switched it on, and this hides it again if its sub-bar
                // is not the one showing.
                UpdateButtonImages();
            }
        });
    }

    private void ShowHideMenusButton()
    {
        fullScreenButton.ShowState(inFullScreenMode);
        Relabel(fullScreenButton, inFullScreenMode ? "show_menus" : "hide_menus",
            inFullScreenMode ? "label_short_show_menus" : "label_short_hide_menus");
    }

    private void HangHideMenusButton(SceneObject parent)
    {
        // The old world position is dropped, because the places of the buttons are worked out anew
        // below.
        fullScreenButton.Owner.SetParent(parent, keepWorldPlacement: false);
        fullScreenButton.Owner.MoveToLast();
        fullScreenButton.Owner.SetActive(true);
        UpdateButtonPositionsAndSizes();
    }

    private void ShowOutsideButton(bool isShown)
    {
        // Inside the bar, UpdateButtonImages decides whether the button shows, so it is left alone
        // there.
        if (fullScreenButton.Owner.Parent != Owner)
        {
            fullScreenButton.Owner.SetActive(isShown);
        }
    }

    private void Play(Action arrive)
    {
        // Has to be set before FinishMove, which does nothing without an arrival.
        arrival = arrive;
        if (!IsRunning)
        {
            // No routine could watch the clip now, so the move jumps to its end and its arrival
            // runs at once.
            FinishMove();
            return;
        }

        // Applies the starting values now, so that arriving buttons do not flash at full strength
        // before the clip's first frame.
        anim.Sample(0);
        anim.Play();
        moveWatch = StartRoutine(WatchMove());
    }

    private IEnumerator WatchMove()
    {
        yield return Wait.While(() => anim.IsPlaying);
        // Cleared so that FinishMove does not stop the very routine that is calling it.
        moveWatch = null;
        // Read first, because FinishMove clears it. Without a waiting press, the last call gets
        // the present target and does nothing.
        BarState? next = waitingState;
        FinishMove();
        AnimateToState(next ?? targetState);
    }

    private void FinishMove()
    {
        if (arrival is not { } arrive)
        {
            return;
        }

        (arrival, waitingState) = (null, null);
        moveWatch?.Stop();
        // The clip jumps to its last values before the arrival sets the resting state. The arrival
        // was cleared beforehand, so the bar no longer counts as moving while it runs.
        anim.Finish();
        arrive();
    }
}
