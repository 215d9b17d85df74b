/*
 * Builds the AR button, decides when it may be seen and keeps it in its corner, clear of the bars
 * and the systems tray. Template makes a full-screen object with a hidden holder inside; from the
 * first frame on, changes of orientation, view and screenshot state lead to UpdateFromRotation. A
 * press goes through ARButtonPressed to the options popup or to ToggleARMode, which works through
 * ARModeController. The flag inArMode describes the button and is changed by ARModeOn and
 * ARModeOff. Other AR pieces reach the canvas through AddBehind.
 */
using Orvalis.Accounts;
using Orvalis.Drawing;
using Orvalis.Search;
using Orvalis.Views;

namespace Orvalis.AR;

/// <summary>The button in the lower left corner that starts AR mode, and then opens its options.</summary>
public sealed class ARButton : Component
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/ARButton";

    private const string Category = "Anatomy screen Buttons";
    private const float Gap = 20, TrayOverlap = 46, SlideSeconds = 0.3f, PhoneSide = 88;

    /// <summary>Absent before the canvas has been filled.</summary>
    public static ARButton instance
    {
        get => field.OrNull()!;
        private set;
    }

    /// <summary>What is shown, hidden and moved; the component's own object stays, to hear when to come back.</summary>
    public required SceneObject holder { get; init; }

    public required AnimatedButton arModeButton { get; init; }

    /// <summary>For a guest of a shared session. There are none, so it stays hidden.</summary>
    public required AnimatedButton resyncButton { get; init; }

    public bool inArMode { get; private set; }

    public bool isActive => holder.IsActive;

    /// <summary>
    /// Either bar may be absent, and an absent bar counts as not being in full screen.
    /// </summary>
    private static bool IsFullScreen =>
        UIBarManager.instance?.isInFullScreenMode() == true || BottomBarIPhone.instance?.isInFullScreenMode() == true;

    private ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    public static SceneObject Template()
    {
        bool isTablet = UniversalAppMaster.IsIPad();
        SceneObject screen = new SceneObject("ARButton").Rect.Stretch().Owner, holder = screen.FilledRow("Holder");
        holder.Rect.Place(
            Vector2.Zero, Vector2.Zero, isTablet ? new Vector2(Sizes.ToolButtonWidth, 108) : new Vector2(PhoneSide));
        // The position now means the holder's centre, which is why PlaceWith adds half the size
        // and the right edge is half a width further on.
        holder.Rect.Pivot = new Vector2(0.5f);
        holder.Panel(Sizes.PanelRadius);
        AnimatedButton button = isTablet
            ? holder.ToolButton("AR Mode", "ar_button_android_white", "label_ar")
            : holder.IconButton("AR Mode", "ar_button_android_white").Sized(PhoneSide, PhoneSide);
        button.AsSwitch().Rounded(Sizes.PanelRadius).Grow();
        AnimatedButton resync = holder.IconButton("Resync", "refresh");
        resync.Owner.SetActive(false);
        holder.SetActive(false);
        ARButton made = screen.Add(new ARButton { holder = holder, arModeButton = button, resyncButton = resync });
        button.OnClick(made.ARButtonPressed);
        resync.OnClick(made.ResyncButtonPressed);
        return screen;
    }

    /// <summary>
    /// All conditions must hold at once; a change in any of them takes effect at the next call of
    /// UpdateFromRotation.
    /// </summary>
    public bool ShouldBeActive() => ARModeController.arSupported && !IsFullScreen && DrawManager.Instance.IsOff()
        && !ShareableContentManager.instance.IsTakingScreenshot && ARModeController.CurrentViewIsCorrectTypeForAR();

    public float GetARButtonCurrentRightEdgePosition() => holder.Rect.AnchoredPosition.X + holder.Rect.Width / 2;

    /// <summary>Shows or hides it, and puts it in its place.</summary>
    public void UpdateFromRotation(bool isLandscape)
    {
        holder.SetActive(ShouldBeActive());
        // A running slide keeps control of the position. SlideTo calls this method again once it
        // has finished.
        if (!isActive || animation.IsPlaying)
        {
            return;
        }

        Vector2 before = holder.Rect.AnchoredPosition;
        // The orientation used for the place comes from OrientationManager, not from the
        // parameter, so callers that pass false still get the right corner.
        holder.Rect.AnchoredPosition = PlaceWith(isTrayOpen: SystemsTray.instance?.IsOpen() == true);
        // The alert on show is laid out anew only if the button really moved.
        if (before != holder.Rect.AnchoredPosition && SlidingAlertManager.instance is { currentAlert: not null } alerts)
        {
            alerts.UpdateFromRotation(isLandscape);
        }
    }

    public void AnimateFromSystemsTray(bool animateIn)
    {
        // Brings the visibility up to date first, since a hidden button is not to slide.
        UpdateFromRotation(false);
        if (isActive && OrientationManager.IsLandscape)
        {
            StopAllRoutines();
            // The target comes from animateIn rather than from the tray's present state, and only
            // x is animated because the tray does not affect the height.
            StartRoutine(SlideTo(PlaceWith(animateIn).X));
        }
    }

    public void turnARButtonOff() => holder.SetActive(false);

    public void ARButtonPressed()
    {
        KestruneAnalyticsWrapper.doEventHit(Category, inArMode ? "AR Options button" : "AR Mode button");
        (inArMode ? OrvalisPopupManager.instance.OpenARSettingsPopupWindow : (Action)ToggleARMode)();
    }

    public void ResyncButtonPressed() => KestruneAnalyticsWrapper.doEventHit(Category, "Sync to Host button");

    /// <summary>
    /// Without a controller nothing happens. The second callback puts the button back to its off
    /// state.
    /// </summary>
    public void ToggleARMode() => ARModeController.instance?.WithCamera(FinishPressingARButton, () => ARModeOff(force: false));

    public void FinishPressingARButton()
    {
        // The button is switched on before the controller toggles, and only when AR mode is about
        // to start. The controller's toggle itself serves both directions.
        if (ARModeController.instance is { arModeOn: false })
        {
            ARModeOn();
        }

        ARModeController.instance?.ToggleFromButton();
    }

    public void ARModeOn()
    {
        // While AR mode runs the button stays lit yet still takes presses, which ARButtonPressed
        // then sends to the options popup.
        inArMode = arModeButton.onceOnStaysOn = arModeButton.allowedToPressWhileStayingOn = true;
        arModeButton.TurnOn();
    }

    public void ARModeOff(bool force)
    {
        inArMode = arModeButton.onceOnStaysOn = arModeButton.allowedToPressWhileStayingOn = false;
        // A hidden button is turned off as if forced.
        arModeButton.TurnOff(force || !isActive);
    }

    /// <summary>Puts something of AR mode on the canvas, behind the tray, the info box, the bars and the menu.</summary>
    internal void AddBehind(Func<SceneObject> template) => Templates.Instantiate(template, Owner).MoveToFirst();

    /// <summary>
    /// Set on attaching, before the first frame, so that others can already find the button by
    /// then.
    /// </summary>
    protected override void OnAttached() => instance = this;

    protected override void OnFirstFrame()
    {
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        ViewManager.instance.onPrepareForNewView += () => UpdateFromRotation(false);
        ShareableContentManager.instance.onBeginScreenshot += turnARButtonOff;
        // The button returns a frame later. ShouldBeActive is false while a screenshot is being
        // taken, so an update made before that flag has dropped would leave the button hidden.
        ShareableContentManager.instance.onEndScreenshot += () => StartRoutine(ReturnNextFrame());
        Theme.Changed += theme => Themed.Apply(Owner, theme);
        UpdateFromRotation(false);
    }

    private Vector2 PlaceWith(bool isTrayOpen)
    {
        SetCanvasBounds safe = SetCanvasBounds.instance;
        // The tablet's place is the same in both orientations. A phone held upright clears the
        // bottom bar, and one on its side clears the safe edge or the open tray. With a tray edge
        // at 400, x is 400 - 46 + 44 + 20 = 418.
        Vector2 corner = (UniversalAppMaster.IsIPad(), OrientationManager.IsLandscape) switch
        {
            (true, _) => new Vector2(0, Sizes.ToolBarHeight),
            (_, false) => new Vector2(0, BottomBarIPhone.Thickness + safe.Bottom()),
            _ => new Vector2(
                isTrayOpen ? SystemsTray.instance.GetSystemTrayRightmostEdgePosition() - TrayOverlap : safe.Left(), 0),
        };
        return corner + holder.Rect.Size / 2 + new Vector2(Gap);
    }

    private IEnumerator ReturnNextFrame()
    {
        yield return null;
        UpdateFromRotation(false);
    }

    private IEnumerator SlideTo(float x)
    {
        animation.Clear();
        animation.EaseTo(holder.Rect, CanvasProperties.AnchoredX, x, SlideSeconds);
        animation.Play();
        yield return Wait.While(() => animation.IsPlaying);
        // Updates that came during the slide could not move the button, so its place is worked out
        // once more.
        UpdateFromRotation(false);
    }
}
