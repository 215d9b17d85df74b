/*
 * Holds one banner's content, its start and end positions for both orientations, and its life from
 * slide-in to removal. The manager calls Initialize, then one of the InFrom methods once the width
 * is known, then Open. AnimateIn slides the banner to its end position and, for a timed alert,
 * starts the routine that later calls AnimateOut; a tap or Close gets there sooner. AnimateOut
 * slides it back, and WaitToDestroy then has the manager destroy it. The clip player's state
 * decides whether a tap or Close is heeded.
 */
using Orvalis.AR;

namespace Orvalis.UI;

/// <summary>
/// A banner that slides in, stays for a while or until it is tapped, and slides out. Only the
/// <see cref="SlidingAlertManager"/> makes them. Positions are those of its lower right corner, in canvas units.
/// </summary>
public class SlidingAlert : Component
{
    /// <summary>Between the banner and the bar below it or the AR button beside it.</summary>
    public const float Gap = 20;

    private const float MarginWithoutIcon = 30;
    private const float MarginWithoutCloseButton = 20;

    /// <summary>
    /// The pending timed exit. It is null for an alert without a time limit and once the time has
    /// run out.
    /// </summary>
    private Routine? timeOnScreen;
    private bool wasOpened;

    public required Image background { get; init; }

    public required Image image { get; init; }

    public required Text text { get; init; }

    public SceneObject imageHolder => image.Owner;

    public required SceneObject closeButtonHolder { get; init; }

    public string alertID { get; private set; } = "";

    public bool canExistAboveMenus { get; private set; }

    public Action? activateAction { get; private set; }

    public ClipPlayer anim => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>
    /// Positions are kept for portrait and landscape side by side; Begin and End choose by the
    /// orientation at the moment they are read.
    /// </summary>
    public Vector2 beginPosPort { get; private set; }

    public Vector2 endPosPort { get; private set; }

    public Vector2 beginPosLand { get; private set; }

    public Vector2 endPosLand { get; private set; }

    public float animationTime { get; private set; }

    /// <summary>Counted from the end of the slide. 0 or less keeps the alert until it is closed.</summary>
    public float onScreenTime { get; private set; }

    public bool animatingOut { get; private set; }

    /// <summary>Taps on the banner do nothing.</summary>
    public bool noActivateButton { get; private set; }

    private static float Small => ScalingManager.ScaledSmallDimension;

    private static float Big => ScalingManager.ScaledBigDimension;

    /// <summary>On a phone the bar stands at the right edge in landscape.</summary>
    private static float PhoneBar => UniversalAppMaster.IsIPhone() ? BottomBarIPhone.Thickness : 0;

    private static float BarAtSide => OrientationManager.IsLandscape ? PhoneBar : 0;

    private static bool HasARButton => ARButton.instance is { isActive: true };

    private CanvasRect Rect => Owner.Rect;

    private Vector2 Begin => OrientationManager.IsLandscape ? beginPosLand : beginPosPort;

    private Vector2 End => OrientationManager.IsLandscape ? endPosLand : endPosPort;

    public static Curve GenerateAnimationCurve(float startValue, float endValue, float startTime, float endTime) =>
        Curve.Ease(startValue, endValue, endTime - startTime, startTime);

    /// <param name="fontSize">0 keeps the usual size.</param>
    public virtual void Initialize(string message, string bgColorID, string? bgSpritePath, string? iconPath, string? textColorID,
        bool useCloseButton, Action? action, float animTime, float onTime, bool noActivate, int fontSize, string newAlertID,
        bool existOnMenus)
    {
        text.Value = message;
        text.Owner.Require<UITextCS>().Resize(fontSize);
        text.Color = string.IsNullOrEmpty(textColorID) ? text.Color : ColorManager.instance.GetColor(textColorID);
        background.Color = ColorManager.instance.GetColor(bgColorID);
        background.Sprite = string.IsNullOrEmpty(bgSpritePath) ? null : Sprite.Load(bgSpritePath);
        image.Sprite = string.IsNullOrEmpty(iconPath) ? null : Sprite.Load(iconPath);
        imageHolder.SetActive(image.Sprite is not null);
        closeButtonHolder.SetActive(useCloseButton);

        RowLayout layout = Owner.Require<RowLayout>();
        // Needs the icon holder's state set above. Without an icon the left margin becomes 30,
        // otherwise the layout's own padding stays; without a close button the right margin is 20.
        layout.Padding = layout.Padding with
        {
            Left = imageHolder.IsActive ? layout.Padding.Left : MarginWithoutIcon,
            Right = useCloseButton ? Space.Small : MarginWithoutCloseButton,
        };
        Owner.Require<Button>().Interactable = !noActivate;

        (activateAction, animationTime, onScreenTime) = (action, animTime, onTime);
        (alertID, noActivateButton, canExistAboveMenus) = (newAlertID, noActivate, existOnMenus);
        // The message is already translated when it arrives, so a change of language cannot update
        // it and LanguageChange removes the alert instead. OnDisable takes the handler off again.
        LocalizationManager.instance?.languageChangeEvent += LanguageChange;
    }

    public virtual void Open() => AnimateIn();

    /// <summary>What a tap on the banner does. Beside an open popup it does nothing.</summary>
    public virtual void ActivateAndClose()
    {
        if (IsAnimating() || animatingOut || noActivateButton || OrvalisPopupManager.instance is { IsCoveringScreen: true })
        {
            return;
        }

        activateAction?.Invoke();
        Close();
    }

    /// <summary>Ignored during a slide. An alert that has not been opened yet never shows.</summary>
    public virtual void Close()
    {
        // ActivateAndClose runs the tap's action first, and that action may have replaced this
        // alert, hence the test for a destroyed one.
        if (IsDestroyed || IsAnimating() || animatingOut)
        {
            return;
        }

        if (wasOpened)
        {
            AnimateOut();
        }
        else
        {
            // There is nothing to slide out before Open, so the alert is removed at once, through
            // the manager because that also clears its reference and rotation handler.
            SlidingAlertManager.instance.DestroyCurrentAlert();
        }
    }

    public virtual void AnimateIn()
    {
        wasOpened = true;
        Slide(Begin, HasARButton ? UpdatePositionForARButton(End) : End);
        if (onScreenTime > 0)
        {
            timeOnScreen = StartRoutine(WaitToAnimateOut());
        }
    }

    /// <summary>
    /// The time starts after the slide: with a slide of 0.35 seconds and 4 seconds on screen, the
    /// exit begins about 4.35 seconds after opening.
    /// </summary>
    public virtual IEnumerator WaitToAnimateOut()
    {
        yield return Wait.While(IsAnimating);
        yield return Wait.Seconds(onScreenTime);
        // Cleared first because AnimateOut stops whatever routine is stored here, which would be
        // the very one that is running.
        timeOnScreen = null;
        AnimateOut();
    }

    public virtual void AnimateOut()
    {
        // An alert closed by hand may still have its timer running, which would start a second
        // exit.
        timeOnScreen?.Stop();
        Slide(End, Begin);
        animatingOut = true;
        StartRoutine(WaitToDestroy());
    }

    public virtual IEnumerator WaitToDestroy()
    {
        yield return Wait.While(IsAnimating);
        SlidingAlertManager.instance.DestroyCurrentAlert();
    }

    /// <summary>
    /// The destroyed test must come first, since reading anim looks up or adds a component on the
    /// owner.
    /// </summary>
    public bool IsAnimating() => !IsDestroyed && anim.IsPlaying;

    public string GetAlertID() => alertID;

    /// <summary>
    /// The x values are those of the right edge. On a screen 400 wide, a banner of 300 starts at
    /// 700, with its left edge just off screen, and ends at 400, flush with the right side.
    /// </summary>
    public void InFromRightPort(float initialY, bool forceToBottom)
    {
        float y = HeightAbove(initialY, forceToBottom);
        UpdatePositionsPort(Rect.Width + Small, y, Small, y);
    }

    public void InFromRightLand(float initialY, bool oniPhoneAccountForBottomBar, bool forceToBottom)
    {
        float y = HeightAbove(initialY, forceToBottom);
        UpdatePositionsLand(Rect.Width + Big, y, Big - (oniPhoneAccountForBottomBar ? PhoneBar : 0), y);
    }

    /// <summary>
    /// At x = 0 the whole banner lies left of the screen; at x equal to its width it stands flush
    /// with the left side.
    /// </summary>
    public void InFromLeftPort(float initialY) => UpdatePositionsPort(0, initialY, Rect.Width, initialY);

    public void InFromLeftLand(float initialY) => UpdatePositionsLand(0, initialY, Rect.Width, initialY);

    public void InFromRightCentered()
    {
        // With the pivot and anchors in the middle, positions now count from the screen's centre,
        // so an end of 0 is centred and a start of one screen width is out of sight.
        Rect.AnchorMin = Rect.AnchorMax = Rect.Pivot = new Vector2(0.5f);
        UpdatePositionsPort(Small, 0, 0, 0);
        UpdatePositionsLand(Big, 0, 0, 0);
    }

    public void InFromRightBottomCentered(float portY, float landY)
    {
        Rect.AnchorMin = Rect.AnchorMin with { X = 0.5f };
        Rect.AnchorMax = Rect.AnchorMax with { X = 0.5f };
        Rect.Pivot = Rect.Pivot with { X = 0.5f };
        UpdatePositionsPort(Small, portY, 0, portY);
        // Half the bar's thickness to the left is the middle of the space that the bar leaves
        // free.
        UpdatePositionsLand(Big, landY, -PhoneBar / 2, landY);
    }

    public void UpdatePositionsPort(float beginX, float beginY, float endX, float endY) =>
        (beginPosPort, endPosPort) = (new Vector2(beginX, beginY), new Vector2(endX, endY));

    public void UpdatePositionsLand(float beginX, float beginY, float endX, float endY) =>
        (beginPosLand, endPosLand) = (new Vector2(beginX, beginY), new Vector2(endX, endY));

    /// <summary>Moves an end position so that the banner starts right of the AR button, if it would cover it.</summary>
    public Vector2 UpdatePositionForARButton(Vector2 endPosition)
    {
        float screenWidth = ScalingManager.ScaledScreenWidth;
        float room = screenWidth - BarAtSide;
        float left = ARButton.instance.GetARButtonCurrentRightEdgePosition() + Gap;
        float half = Rect.Width / 2;
        if (Rect.AnchorMin.X == 0.5f && Rect.AnchorMax.X == 0.5f)
        {
            // A centred banner counts from the middle. On a screen of 800 without a side bar, with
            // left at 100, a width of 750 gives 375 > 300, so x becomes 375 + 100 - 400 = 75 and
            // the left edge lands on 100.
            return half > room / 2 - left ? endPosition with { X = half + left - screenWidth / 2 } : endPosition;
        }

        // Here x is the right edge. With the same numbers 750 > 700, so x becomes 850 and the left
        // edge is again at 100, while the right end runs 50 past the screen. A width of 600 fits
        // and changes nothing.
        return Rect.Width > room - left ? endPosition with { X = Rect.Width + left } : endPosition;
    }

    /// <summary>Jumps to its place on the changed screen. One that was leaving goes at once.</summary>
    public void UpdateFromRotation()
    {
        // Stopping the clip also ends IsAnimating, so for a leaving alert the waiting
        // WaitToDestroy goes on to remove it.
        anim.Stop();
        if (animatingOut)
        {
            return;
        }

        Rect.AnchoredPosition = End;
        Owner.Require<KestruneContentSizeFitter>().UpdateFromRotation();
        if (HasARButton)
        {
            // The fitter has only been marked for layout, so the width that decides about the AR
            // button is not yet the new one. The correction waits for the end of the frame.
            StartRoutine(WaitToAvoidARButton());
        }
    }

    public float maxWidth() => Small - BarAtSide;

    public void LanguageChange() => SlidingAlertManager.instance.DestroyCurrentAlert();

    // One that stays until it is closed would keep a popup's buttons covered for good, so it waits out of sight.
    protected override void OnAfterUpdate()
    {
        // Applies only to alerts without a time limit, and only while the popup's lower edge is
        // below the banner's top: a popup starting at 50 hides a banner that reaches up to 120.
        bool waits = onScreenTime <= 0 && OrvalisPopupManager.instance?.FrontWindow is { } popup
            && popup.windowObjRect.ScreenRect.Y < Rect.ScreenRect.Max.Y;
        // Hidden by alpha, not by deactivating: OnDisable would drop the language handler, and
        // this update has to go on running to bring the banner back.
        CanvasGroup look = Owner.GetOrAdd<CanvasGroup>();
        (look.Alpha, look.BlocksPointer) = (waits ? 0 : 1, !waits);
    }

    protected override void OnDisable() => LocalizationManager.instance?.languageChangeEvent -= LanguageChange;

    /// <summary>
    /// With a bottom inset of 34 and a bar of 60, the banner stands at 34 + 60 + 20 = 114. Forced
    /// to the bottom it keeps only the inset, 34.
    /// </summary>
    private static float HeightAbove(float initialY, bool forceToBottom) =>
        (SetCanvasBounds.instance?.Bottom() ?? 0) + (forceToBottom ? 0 : initialY + Gap);

    private void Slide(Vector2 from, Vector2 to)
    {
        anim.Clear();
        anim.SetCurve(Rect, CanvasProperties.AnchoredX, GenerateAnimationCurve(from.X, to.X, 0, animationTime));
        anim.SetCurve(Rect, CanvasProperties.AnchoredY, GenerateAnimationCurve(from.Y, to.Y, 0, animationTime));
        anim.Play();
    }

    private IEnumerator WaitToAvoidARButton()
    {
        yield return Wait.EndOfFrame;
        Rect.AnchoredPosition = UpdatePositionForARButton(End);
    }
}
