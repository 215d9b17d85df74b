/*
 * Runs a list window from setup to removal. LoadFromJSON calls Initialize, the setters and
 * PopulateButtons, then PopulateElements, whose FinishSetup fits the window and slides it in; code
 * that fills a screen calls Initialize, adds rows and hands it to the manager's Show. Screens
 * opened from one another are linked through parentScreen and childScreen, so closing one also
 * closes the child it holds. CloseButton sets IsClosing at once, but the screen stays in the
 * manager's openListScreens until Leave removes and destroys it.
 */
namespace Orvalis.Menus;

/// <summary>
/// A window of rows under a title bar, described by a record or filled by code. It slides in from the right and out to
/// the left, and is never used again after that.
/// </summary>
public abstract partial class ContentDrivenListScreen : Component
{
    public const string FADED_BG_NONE = "None";
    public const string FADED_BG_FADE = "Faded Background";
    public const string FADED_BG_FADE_WITH_CLOSE = "Faded Background with Close";

    private string closeCallback = "";

    public SceneObject topBar { get; init; } = null!;

    public UITextCS title { get; init; } = null!;

    public AnimatedButton backButton { get; init; } = null!;

    public AnimatedButton closeButton { get; init; } = null!;

    public UITextCS topInstructionsText { get; init; } = null!;

    public SceneObject topInstructionsObj => topInstructionsText.Owner.Parent!;

    public PopupBackdrop background { get; init; } = null!;

    public SceneObject windowObj { get; init; } = null!;

    public ScrollView scrollView { get; init; } = null!;

    /// <summary>Holds the rows.</summary>
    public SceneObject displayBox { get; init; } = null!;

    public SceneObject buttonArea { get; init; } = null!;

    public ToggleGroup toggleGroup => Owner.GetOrAdd<ToggleGroup>();

    public ContentDrivenListManager manager { get; private set; } = null!;

    public string listScreenID { get; private set; } = "";

    /// <summary>
    /// TemplateFor reads this to pick the row template, so Initialize has to run before rows are
    /// added.
    /// </summary>
    public bool radioToggleList { get; private set; }

    public ContentDrivenListScreen? parentScreen
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>
    /// Set by the child's Initialize. A later child replaces an earlier one.
    /// </summary>
    public ContentDrivenListScreen? childScreen
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>From <see cref="CloseButton"/> on it takes no more input, though it still counts as open.</summary>
    public bool IsClosing { get; private set; }

    public bool IsSliding => anim.IsPlaying;

    private ClipPlayer anim => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>Without a record the screen destroys itself.</summary>
    public virtual void LoadFromJSON(ContentDrivenListManager callingManager, ContentDrivenListScreenJSON? record,
        ContentDrivenListScreen? parent)
    {
        // The manager checks IsDestroyed after this call and does not list such a screen.
        if (record?.fields is not { } fields)
        {
            Log.Error("Invalid JSON file");
            Owner.Destroy();
            return;
        }

        // Comes first because it sets the manager and the radio setting that the rows use, and
        // hides the close button, which SetCloseWithCallback may show again.
        Initialize(callingManager, fields.id ?? "", parent, fields.fadedBackgroundOption, fields.isListOfRadioButtons);
        SetTitle(fields.title ?? "");
        SetTopInstructionsArea(fields.topInstructionsText);
        SetCloseWithCallback(fields.closeCallback, fields.closeButtonTitle);
        SetMaxNumberOfElements(fields.maximumElements);
        PopulateButtons(fields.bottomButtons ?? []);
        // Comes last because it ends in FinishSetup, which measures the title, instructions and
        // buttons set above.
        PopulateElements(fields.listElements ?? []);
    }

    /// <summary>Begins a screen that code fills. It ends with <see cref="ContentDrivenListManager.Show"/>.</summary>
    public virtual void Initialize(ContentDrivenListManager callingManager, string id, ContentDrivenListScreen? parent,
        string? fadedBackgroundOption, bool isRadioList = false)
    {
        (manager, listScreenID, parentScreen, radioToggleList) = (callingManager, id, parent, isRadioList);
        parent?.childScreen = this;
        Owner.Name = id;
        backButton.Owner.SetActive(parent is not null);
        SetCloseButton("");
        // A plain fade shows a backdrop that takes no presses, the option with close also lets a
        // press close the screen, and any other value, null included, hides it.
        background.Owner.SetActive(fadedBackgroundOption is FADED_BG_FADE or FADED_BG_FADE_WITH_CLOSE);
        background.Interactable = fadedBackgroundOption == FADED_BG_FADE_WITH_CLOSE;
    }

    public virtual void SetTitle(string text, bool isTranslated = false) => title.Show(text, isTranslated);

    public virtual void SetTopInstructionsArea(string? textID)
    {
        topInstructionsObj.SetActive(!string.IsNullOrEmpty(textID));
        topInstructionsText.ShowKey(textID ?? "");
    }

    public virtual void SetCloseButton(string? textID)
    {
        closeButton.Owner.SetActive(!string.IsNullOrEmpty(textID));
        closeButton.text!.Owner.Require<UITextCS>().ShowKey(textID ?? "");
    }

    public virtual void SetCloseWithCallback(string? callback, string? textID)
    {
        closeCallback = callback ?? "";
        SetCloseButton(textID);
    }

    public virtual void FinishSetup(bool animate)
    {
        // The window gets its size and rows before it moves, so the slide starts with the finished
        // layout.
        UpdateElementsAndButtons();
        if (animate)
        {
            AnimateIn();
        }
    }

    /// <summary>
    /// On a screen 1000 wide the window goes from x = 1000 to 0. Forced, it stands at 0 from the
    /// start, though the backdrop still fades in.
    /// </summary>
    public virtual void AnimateIn(bool force = false) => Slide(force ? 0 : ScalingManager.ScaledScreenWidth, 0, veilAlpha: 1);

    public virtual void AnimateOut(bool force = false)
    {
        float outside = -ScalingManager.ScaledScreenWidth;
        // Starting from the present position lets a window that is closed while still sliding in
        // turn round without a jump.
        Slide(force ? outside : windowObj.Rect.AnchoredPosition.X, outside, veilAlpha: 0);
    }

    /// <summary>Closes this screen and those that it has opened. A second call does nothing.</summary>
    public virtual void CloseButton()
    {
        if (IsClosing || IsDestroyed)
        {
            return;
        }

        // Set before anything else, so that calls coming back here stop at the check above and the
        // manager no longer takes this screen for the front one.
        IsClosing = true;
        if (parentScreen is { IsSliding: false })
        {
            // The parent's rows and buttons read their settings again, as this screen may have
            // changed them.
            parentScreen.UpdateElementsAndButtons();
        }

        childScreen?.CloseButton();
        // Sent as the slide begins, not when the screen is gone.
        ListCallbacks.Send(closeCallback);
        AnimateOut();
        StartRoutine(WaitToDestroy());
    }

    /// <summary>
    /// Climbs to the topmost screen and closes that, which then closes downwards: if A opened B and
    /// B opened C, a call on C ends in A's CloseButton, which closes B, which closes C.
    /// </summary>
    public virtual void CloseRoot()
    {
        if (parentScreen is { } parent)
        {
            parent.CloseRoot();
        }
        else
        {
            CloseButton();
        }
    }

    public virtual void BackButton() => CloseButton();

    public virtual void BackgroundButton() => CloseButton();

    protected override void OnCreate()
    {
        backButton.OnClick(BackButton);
        closeButton.OnClick(CloseButton);
        background.Clicked += BackgroundButton;
    }

    // Switched off, it would never finish its slide, and would keep the keys from the body for good.
    protected override void OnDisable()
    {
        if (IsClosing)
        {
            Leave();
        }
    }

    /// <summary>
    /// Covers a screen destroyed without Leave. The manager is still null if LoadFromJSON gave up
    /// before Initialize.
    /// </summary>
    protected override void OnDestroy() => manager?.openListScreens.Remove(this);

    private void Slide(float from, float to, float veilAlpha)
    {
        anim.Clear();
        anim.SetCurve(windowObj.Rect, CanvasProperties.AnchoredX, PopupWindow.SlideCurve(from, to));
        anim.EaseTo(background.Owner.Require<CanvasGroup>(), CanvasProperties.GroupAlpha, veilAlpha, PopupWindow.SlideSeconds);
        // Puts the window at its starting place at once, so that it is not seen elsewhere before
        // the clip plays.
        anim.Sample(0);
        anim.Play();
    }

    private IEnumerator WaitToDestroy()
    {
        yield return Wait.While(() => IsSliding);
        Leave();
    }

    /// <summary>
    /// Both the routine and OnDisable can lead here. Removing a screen that is no longer listed
    /// does nothing, and the check keeps it from being destroyed twice.
    /// </summary>
    private void Leave()
    {
        manager.openListScreens.Remove(this);
        if (!IsDestroyed)
        {
            Owner.Destroy();
        }
    }
}
