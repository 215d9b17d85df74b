namespace Orvalis.UI;

/// <summary>
/// The modal dialog: a backdrop and a sheet with a title, a list of elements that scrolls when it must, and buttons.
/// It slides in from the right and out to the left, and is never used again after that.
/// </summary>
public partial class PopupWindow : Component
{
    public const float SlideSeconds = 0.5f;

    private PopupID popupID;
    private Action? m_cancelCallback;
    private Routine? closeWait;

    public required PopupBackdrop backgroundButton { get; init; }

    public required KestruneImageCS backgroundImage { get; init; }

    [Promised] public CanvasRect backgroundRect => backgroundImage.Rect;

    /// <summary>Fades the backdrop while the sheet slides.</summary>
    public required CanvasGroup veil { get; init; }

    /// <summary>The sheet.</summary>
    public required SceneObject windowObj { get; init; }

    public CanvasRect windowObjRect => windowObj.Rect;

    /// <summary>
    /// Catches the pointer while the sheet slides: the second half of a double click on whatever opened it could hit the
    /// backdrop or a button. The keys reach the fields all the while.
    /// </summary>
    public required SceneObject shield { get; init; }

    public required SceneObject topBar { get; init; }

    public required UITextCS topBarUITitleText { get; init; }

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    public PopupManager? popupManager { get; private set; }

    /// <summary>False during a press on the backdrop that took the focus from a field: that tap does not close.</summary>
    public bool allowWindowToClose { get; private set; } = true;

    /// <summary>From <see cref="Close"/> on it takes no more input, though it still counts as open.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>Answered after another view has come, it would save or clear the wrong one, so it leaves with its view.</summary>
    public bool AsksAboutView { get; private set; }

    public bool IsSliding => !IsDestroyed && animation.IsPlaying;

    internal bool KeepsVeil { get; set; }

    private bool IsInFront => popupManager is null ? !IsClosing : popupManager.FrontWindow == this;

    // A tap beside the sheet is too easily made to throw away what somebody has typed.
    private bool HoldsEntries => displayBox.GetAllInChildren<InputField>().Exists(input => input.HoldsEntry);

    /// <summary>How popups and list screens move.</summary>
    public static Curve SlideCurve(float from, float to) =>
        new(new CurveKey(0, from), new CurveKey(SlideSeconds, to, InSlope: 6, OutSlope: 100));

    public void LeaveWithView() => AsksAboutView = true;

    public void SetManager(PopupManager manager) => popupManager = manager;

    public PopupID setPopupID(PopupID pId) => popupID = pId;

    public PopupID getPopupID() => popupID;

    [Promised]
    public void ResetPopupWindow()
    {
        EmptyDisplayArea();
        scrollView.SetActive(true);
        EmptyBottomBarButtons();
    }

    /// <param name="interactable">Whether a tap closes the popup. The backdrop stops the pointer either way.</param>
    /// <param name="bgEvent">Runs after such a tap.</param>
    public void SetBackground(string colorID = "white_zero", bool interactable = false, Action? bgEvent = null)
    {
        backgroundImage.colorID = colorID;
        backgroundButton.Interactable = interactable;
        backgroundButton.RemoveAllListeners();
        backgroundButton.Clicked += () => TakeBackdropTap(bgEvent);
    }

    /// <summary>Without a key there is no title bar.</summary>
    public void SetTitleText(string textID = "entertext")
    {
        topBarUITitleText.ShowKey(textID);
        topBar.SetActive(textID != "");
    }

    public void SetCancelCallback(Action? cancelEvent) => m_cancelCallback = cancelEvent;

    /// <summary>A window that is leaving has had its answer.</summary>
    public virtual void Cancel()
    {
        if (!IsClosing && !IsDestroyed)
        {
            m_cancelCallback?.Invoke();
        }
    }

    /// <param name="buttonEvent">Builds the bottom bar, at the end of the next frame.</param>
    public void UpdateAndOpen(Action? buttonEvent = null, bool forceOpen = false)
    {
        if (buttonEvent is not null)
        {
            KeepRoomForButtons(true);
        }

        StartRoutine(WaitToUpdateDisplayBox(buttonEvent));
        Open(forceOpen);
    }

    public virtual void Open(bool force = false)
    {
        if (IsDestroyed)
        {
            return;
        }

        closeWait?.Stop();
        IsClosing = KeepsVeil = false;
        ReleaseBottomBarButtons();
        Owner.SetActive(true);
        Slide(force ? 0 : ScalingManager.ScaledScreenWidth, 0, veilAlpha: 1);
        if (force)
        {
            animation.Finish();
        }

        TakeFocus();
    }

    public virtual void Close(bool force = false)
    {
        if (IsDestroyed || (IsClosing && !force))
        {
            return;
        }

        IsClosing = true;
        HoldBottomBarButtons();
        GiveUpFocus();
        if (force || !IsRunning)
        {
            DestroyPopupWindow();
            return;
        }

        Slide(0, -ScalingManager.ScaledScreenWidth, veilAlpha: KeepsVeil ? 1 : 0);
        closeWait = StartRoutine(WaitToDestroy());
    }

    public void DestroyPopupWindow()
    {
        popupManager?.RemovePopupWindow(this);
        if (!IsDestroyed)
        {
            Owner.Destroy();
            ReturnFocus();
        }
    }

    protected override void OnCreate()
    {
        backgroundButton.Pressed += () => allowWindowToClose = fieldLeftInFrame != Clock.FrameCount;
        displayRect.Resized += FollowContent;
        scrollViewRect.Resized += FollowContent;
        ListenToKeys();
    }

    protected override void OnUpdate() => FollowKeys();

    protected override void OnAfterUpdate()
    {
        FitToScreen();
        NoteWhoHasTheKeys();
    }

    // Switched off with its manager, it would never finish its slide and would block its kind for good.
    protected override void OnDisable()
    {
        if (IsClosing)
        {
            DestroyPopupWindow();
        }
    }

    protected override void OnEnable()
    {
        if (windowObjRect.AnchoredPosition.X != 0)
        {
            animation.Finish();
        }
    }

    protected override void OnDestroy()
    {
        popupManager?.RemovePopupWindow(this);
        StopListeningToKeys();
    }

    private void Slide(float from, float to, float veilAlpha)
    {
        animation.Clear();
        animation.SetCurve(windowObjRect, CanvasProperties.AnchoredX, SlideCurve(from, to));
        animation.EaseTo(veil, CanvasProperties.GroupAlpha, veilAlpha, SlideSeconds);
        animation.Sample(0);
        animation.Play();
    }

    private IEnumerator WaitToDestroy()
    {
        yield return Wait.While(() => IsSliding);
        DestroyPopupWindow();
    }

    private void TakeBackdropTap(Action? bgEvent)
    {
        Log.Info("Detecting Window able to close");
        if (Focus.Selected is { } selected)
        {
            Log.Info("Currently Selected: " + selected.Name);
        }

        if (!allowWindowToClose || HoldsEntries)
        {
            Log.Info("Blocking Close Window event");
            allowWindowToClose = true;
            return;
        }

        Log.Info("Allowed to close window");
        Close();
        bgEvent?.Invoke();
    }
}
