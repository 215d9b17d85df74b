/*
 * Owns the single current alert and takes it from request to removal. Raise destroys the previous
 * alert, translates the text, creates the new one and starts a routine on it that waits for its
 * width. Only then is it placed, hooked up to rotation and opened. GenericAlertFromBottomRight is
 * the general entry and refuses alerts that may not cover an open menu; the named alerts call
 * Raise directly. DestroyCurrentAlert ends every path, and the alerts call it themselves after
 * sliding out.
 */
using Orvalis.Menus;
using Orvalis.Search;

namespace Orvalis.UI;

/// <summary>
/// Shows one sliding alert at a time, at the lower right above the tool bar; a new one replaces the last. Each alert is
/// a routine, best started on the manager so that it outlives its caller.
/// </summary>
public sealed partial class SlidingAlertManager : Manager<SlidingAlertManager>
{
    public const string TemplatePath = "universal_assets/prefabs/CanvasPrefabs/Shared/SlidingAlertManager";
    public const string IconFolder = "universal_assets/sprites/alerts/";
    public const float SlideSeconds = 0.35f;
    public const float UsualSeconds = 4;
    public const float UntilClosed = 0;

    /// <summary>
    /// Has a handler only while an alert is open. A rotation before that needs no answer, as
    /// placing happens later with the new measures.
    /// </summary>
    private event Action? rotationEvent;

    public Func<SceneObject> slidingAlertTemplate { get; set; } = SlidingAlertTemplate.Build;

    public SlidingAlert? currentAlert
    {
        get => field.OrNull();
        private set;
    }

    private static float BarHeight =>
        UniversalAppMaster.IsIPad() ? Sizes.ToolBarHeight : BottomBarIPhone.Thickness;

    private static bool IsMainMenuOpen => MainMenuScreen.instance.IsOpen();

    public static SceneObject Template() =>
        new SceneObject("SlidingAlertManager").Rect.Stretch().Owner.Add<SlidingAlertManager>().Owner;

    /// <summary>A missing text, or a menu that it may not cover, leaves no alert at all.</summary>
    /// <param name="iconName">A sprite of <see cref="IconFolder"/>, or none.</param>
    /// <param name="duration">Seconds on screen, or <see cref="UntilClosed"/>.</param>
    public IEnumerator GenericAlertFromBottomRight(string textID, string colorID, string? iconName = null,
        float duration = UsualSeconds, bool canExistAboveMenus = false, bool preventTapFromHiding = false,
        bool forceToBottom = false)
    {
        Log.Info("Generic Alert: " + textID);
        // Comes before the menu check, so the old alert goes even when the new one is refused.
        DestroyCurrentAlert();
        if (!canExistAboveMenus && (IsMainMenuOpen || SearchScreen.instance?.IsOpen() == true))
        {
            yield break;
        }

        var wish = new AlertWish(textID, colorID, iconName)
        {
            Seconds = duration,
            FontSize = LocalizationManager.Language == "ja" ? 26 : 28,
            IsAboveMenus = canExistAboveMenus,
            IgnoresTaps = preventTapFromHiding,
            Place = () => FinalizeDefaultFromBottomRight(forceToBottom),
        };
        yield return Raise(wish);
    }

    public void UpdateFromRotation(bool isLandscape) => rotationEvent?.Invoke();

    /// <summary>Without a slide.</summary>
    public void DestroyCurrentAlert()
    {
        currentAlert?.Owner.Destroy();
        currentAlert = null;
        // Each opened alert adds a handler; without this reset a second alert would be placed
        // twice at one rotation.
        rotationEvent = null;
    }

    public void CloseCurrentAlert() => currentAlert?.Close();

    /// <summary>For a menu screen that opens.</summary>
    public void CloseAlertsFromMenuIfNeeded()
    {
        if (currentAlert is { canExistAboveMenus: false })
        {
            CloseCurrentAlert();
        }
    }

    public IEnumerator CloseCurrentAlertAndPerformAction(Action action)
    {
        CloseCurrentAlert();
        // Waits out the slide that Close has started. If Close was ignored because the alert was
        // still sliding in, the wait covers that slide and the alert stays. Without an alert there
        // is nothing to wait for.
        yield return Wait.While(() => currentAlert?.IsAnimating() == true);
        action();
    }

    /// <inheritdoc cref="SlidingAlert.Initialize"/>
    public SlidingAlert MakeNewAlert(string message, string bgColorID, string? bgSpritePath, string? iconPath,
        string? textColorID, bool useCloseButton, Action? action, float animTime, float onTime, bool noActivate, int fontSize,
        string newAlertID, bool existOnMenus)
    {
        // Only creates and fills the alert. The caller must make it the current one, and it stays
        // unopened until Finalize.
        SlidingAlert alert = Templates.Instantiate(slidingAlertTemplate, Owner).Require<SlidingAlert>();
        alert.Initialize(message, bgColorID, bgSpritePath, iconPath, textColorID, useCloseButton, action, animTime, onTime,
            noActivate, fontSize, newAlertID, existOnMenus);
        return alert;
    }

    public void FinalizeDefaultFromBottomRight(bool forceToBottom)
    {
        // When a screen covers the bar, no room is kept for it at the side, and a phone's
        // landscape banner goes right to the edge.
        bool isBarCovered = IsMainMenuOpen || OrvalisContentDrivenListManager.instance?.IsScreenOpen() == true;
        PlaceAboveBar(BarHeight, accountForBar: !isBarCovered, forceToBottom);
        OpenCurrentAlert();
    }

    public void Finalize(SlidingAlert alert) => alert.Open();

    public void BottomRightRotate()
    {
        // Positions must be worked out first, because the alert's UpdateFromRotation jumps to the
        // end position stored here.
        PlaceAboveBar(BarHeight, accountForBar: true, forceToBottom: false);
        currentAlert?.UpdateFromRotation();
    }

    protected override void OnFirstFrame()
    {
        OrientationManager.Instance?.onOrientationChange += UpdateFromRotation;
        Browser.Failed += SayThatNothingOpened;
    }

    protected override void OnDestroy()
    {
        OrientationManager.Instance?.onOrientationChange -= UpdateFromRotation;
        Browser.Failed -= SayThatNothingOpened;
    }

    /// <summary>
    /// Allowed above menus, so the message also appears when the failed page was opened from one.
    /// </summary>
    private void SayThatNothingOpened() =>
        StartRoutine(GenericAlertFromBottomRight("no_program_opened_it", "alert_red", canExistAboveMenus: true));

    private IEnumerator Raise(AlertWish wish)
    {
        DestroyCurrentAlert();
        string text = LocalizationManager.Text(wish.TextID);
        // The previous alert is already gone here, so an empty text leaves the screen without one.
        if (text == "")
        {
            yield break;
        }

        string? iconPath = string.IsNullOrEmpty(wish.IconName) ? null : IconFolder + wish.IconName;
        SlidingAlert alert = MakeNewAlert(wish.Compose?.Invoke(text) ?? text, wish.ColorID, null, iconPath, null,
            wish.HasCloseButton, wish.OnTap, SlideSeconds, wish.Seconds, wish.IgnoresTaps, wish.FontSize, wish.AlertID,
            wish.IsAboveMenus);
        alert.text.RichText = wish.ObeysTags;
        // Must be set before the routine below starts, since the placing and opening methods work
        // on the current alert and do nothing without one.
        currentAlert = alert;

        // On the alert itself, so that the wait ends with an alert that is replaced, and not with its caller.
        yield return Wait.Settled(alert.StartRoutine(PlaceOnceMeasured(alert, wish)));
    }

    private IEnumerator PlaceOnceMeasured(SlidingAlert alert, AlertWish wish)
    {
        // The start position is the end position plus the width. Before layout the width is 0,
        // both would be the same, and the banner would not slide.
        yield return Wait.Until(() => alert.Owner.Rect.Width > 0);
        (wish.Place ?? (() => FinalizeDefaultFromBottomRight(forceToBottom: false)))();
    }

    private void PlaceAboveBar(float portraitY, bool accountForBar, bool forceToBottom)
    {
        currentAlert?.InFromRightPort(portraitY, forceToBottom);
        // An iPad has its bar at the bottom in landscape too, so the banner is raised by its
        // height. A phone's bar is at the side, so the height is 0 and accountForBar shifts the
        // banner left instead.
        currentAlert?.InFromRightLand(UniversalAppMaster.IsIPad() ? BarHeight : 0, accountForBar, forceToBottom);
    }

    private void OpenCurrentAlert()
    {
        if (currentAlert is { } alert)
        {
            rotationEvent += BottomRightRotate;
            Finalize(alert);
        }
    }

    /// <summary>
    /// Carries one alert's settings from the calling method to Raise. What is not set gives a
    /// banner that stays 4 seconds, has no close button, obeys tags and goes to the usual place.
    /// </summary>
    private sealed record AlertWish(string TextID, string ColorID, string? IconName = null)
    {
        /// <summary>Makes the message out of the key's text.</summary>
        public Func<string, string>? Compose { get; init; }

        public float Seconds { get; init; } = UsualSeconds;

        /// <summary>
        /// Left at 0, the text keeps its usual size.
        /// </summary>
        public int FontSize { get; init; }

        public string AlertID { get; init; } = "";

        public bool HasCloseButton { get; init; }

        public bool IsAboveMenus { get; init; }

        public bool IgnoresTaps { get; init; }

        public bool ObeysTags { get; init; } = true;

        public Action? OnTap { get; init; }

        /// <summary>Places and opens the alert once it has been measured; none for the usual place.</summary>
        public Action? Place { get; init; }
    }
}
