using Orvalis.Accounts;
using Orvalis.Anatomy;

namespace Orvalis.InfoPanel;

/// <summary>
/// Moves the info box sideways at the screen's right edge. Every position is the box's anchored x in canvas units:
/// 0 puts its right edge on the screen's, more moves it out.
/// </summary>
public sealed partial class InfoBoxPositioner : StateMachine
{
    private const float SlideSeconds = 0.3f;
    private const float HiddenShareWhenMinimized = 0.75f;

    private bool boxPositionIsSet;
    private float reopenReturnPositionX;
    private bool isKeptOut;
    private bool wasTuckedAway;

    /// <summary>It has tucked itself away, for something that will go again.</summary>
    private bool hasMadeWay;

    /// <summary>Absent until the canvas has been filled.</summary>
    public static InfoBoxPositioner? instance
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>The visible panel.</summary>
    public required CanvasRect tab { get; init; }

    public required DragManager dragControl { get; init; }

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    public float X
    {
        get => Owner.Rect.AnchoredPosition.X;
        private set => Owner.Rect.AnchoredPosition = Owner.Rect.AnchoredPosition with { X = value };
    }

    /// <summary>Where the box will stand when its slide is over.</summary>
    public float RestingX { get => animation.IsPlaying ? field : X; private set; }

    public bool IsOnScreen => X < GetOffScreenPosition();

    public bool IsTuckedAway => currentState is InfoBoxPositionerOpenedState && IsTuckedAwayAt(RestingX);

    private float BoxWidth => Owner.Rect.Width;

    public float GetOpenPosition() => 0 - InfoBoxMargins.Right;

    public float GetClosedPosition() => BoxWidth + GetOpenPosition();

    public float GetOffScreenPosition() => BoxWidth;

    public float GetMinimumOpenScreenPosition() => HiddenShareWhenMinimized * BoxWidth + GetOpenPosition();

    public float GetInfoBoxCurrentLeftEdgePosition() => LeftEdgeAt(X);

    /// <summary>Where a slide that is under way will leave it.</summary>
    public float RestingLeftEdge => LeftEdgeAt(RestingX);

    public float GetInfoBoxLeftmostEdgePosition() => LeftEdgeAt(GetOpenPosition());

    /// <summary>As far as the user last dragged it; a box that was hidden comes back as it was.</summary>
    internal float PlaceToOpenAt => wasTuckedAway ? GetMinimumOpenScreenPosition()
        : boxPositionIsSet ? Maths.Clamp(reopenReturnPositionX, GetOpenPosition(), GetMinimumOpenScreenPosition())
        : GetOpenPosition();

    [Promised]
    public float GetReopenReturnPositionX() => reopenReturnPositionX;

    [Promised]
    public bool GetBoxPositionIsSet() => boxPositionIsSet;

    [Promised]
    public bool ShouldForceInfoBoxUpdate() => currentState is not InfoBoxPositionerOpenedState;

    public void MakeAlwaysAvailable()
    {
        if (currentState is InfoBoxPositionerOffScreenState)
        {
            Open();
        }
    }

    /// <summary>Slides in, to where the user last left the box.</summary>
    public void MoveOnScreen() => ChangeState(new InfoBoxPositionerOpenedState(this));

    public void MoveOffScreen() => ChangeState(new InfoBoxPositionerOffScreenState(this));

    /// <summary>Slides in all the way, wherever the user left the box.</summary>
    public void Open()
    {
        boxPositionIsSet = false;
        ChangeState(new InfoBoxPositionerOpenedState(this), skipIfSame: false);
    }

    /// <summary>Opens a box that has been tucked away, for something in it that is asked for or leads on.</summary>
    public void BringBack()
    {
        if (IsTuckedAway)
        {
            Open();
        }
    }

    /// <summary>What it had made way for has gone. A box that the user has tucked away stays so.</summary>
    public void ComeBack()
    {
        if (hasMadeWay)
        {
            BringBack();
        }

        hasMadeWay = false;
    }

    /// <summary>Keeps the box out, whatever would open it, until <see cref="UnhideBox"/>.</summary>
    public void HideBox()
    {
        wasTuckedAway |= currentState is InfoBoxPositionerOpenedState && IsTuckedAwayAt(trayReturnPositionX ?? RestingX);
        ChangeState(new InfoBoxPositionerHideMenuState(this));
        isKeptOut = true;
    }

    public void UnhideBox()
    {
        isKeptOut = false;
        ChangeState(SelectionFunctions.instance.LastSelectedObject.IsPresent() || InfoBox.IsAlwaysAvailable
            ? new InfoBoxPositionerOpenedState(this)
            : new InfoBoxPositionerOffScreenState(this));
        wasTuckedAway = false;
        StandBesideOpenTray(force: false);
    }

    public override void ChangeState(State newState, bool skipIfSame = true, bool simultaneous = false)
    {
        if (!isKeptOut)
        {
            base.ChangeState(newState, skipIfSame, simultaneous);
        }
    }

    public void OnBeginScreenshot() => HideBox();

    public void OnEndScreenshot() => UnhideBox();

    public void UpdateColors(string theme) => Themed.ApplyToOwn(tab.Owner, theme);

    public void EnableInfoBoxDrag(bool isEnabled) => dragControl.Enabled = isEnabled;

    public void OnBeginDragBox(PointerEvent pointer)
    {
        if (dragControl.Enabled)
        {
            animation.Stop();
            hasMadeWay = false;
            dragControl.OnBeginDrag(pointer);
            ResetTrayReturn();
        }
    }

    public void OnDragBox(PointerEvent pointer)
    {
        if (dragControl.Enabled)
        {
            dragControl.OnDrag(pointer);
            CloseTrayIfCovered(X);
            PhoneNavigation?.DetermineActiveState(false);
        }
    }

    public void OnEndDragBox(PointerEvent pointer)
    {
        // A box that left in the middle of the drag must not take its place off screen for the one to come back to.
        if (dragControl.Enabled && dragControl.currFinger == pointer.PointerId)
        {
            (reopenReturnPositionX, boxPositionIsSet) = (X, true);
        }

        dragControl.OnEndDrag(pointer);
    }

    /// <summary>Tucks an open box away and opens one that is tucked away.</summary>
    public void AdjustBoxDragPosition()
    {
        // The header can still be hit while the box leaves, and must not call it back.
        if (currentState is not InfoBoxPositionerOpenedState)
        {
            return;
        }

        hasMadeWay = false;
        bool opens = IsTuckedAwayAt(X);
        float target = opens ? GetOpenPosition() : GetMinimumOpenScreenPosition();
        SlideTo(target);
        ResetTrayReturn();
        (reopenReturnPositionX, boxPositionIsSet) = (target, false);
        CloseTrayIfCovered(target);
        if (opens)
        {
            NarrowNavigationIfCovered(target);
        }
        else
        {
            PhoneNavigation?.AnimateToLargeState(false);
        }
    }

    /// <summary>Until what needs its place has gone, which calls <see cref="ComeBack"/>, or the user opens it.</summary>
    public void MinimizeInfoBox()
    {
        hasMadeWay |= !IsTuckedAway;
        SlideTo(GetMinimumOpenScreenPosition());
        ResetTrayReturn();
        FitNavigation(RestingX);
    }

    /// <summary>Fits the box between the bars. A slide that is under way ends at once, since its goal may have moved.</summary>
    public void UpdateFromRotation(bool isLandscape)
    {
        animation.Stop();
        dragControl.maxXPoint = -GetMinimumOpenScreenPosition();
        dragControl.minXPoint = GetInfoBoxLeftmostEdgePosition();
        dragControl.minYPoint = InfoBoxMargins.Bottom;
        dragControl.maxYPoint = InfoBoxMargins.Top;

        float x = currentState is InfoBoxPositionerOpenedState
            ? dragControl.GetXPositionFromNormalizedValue()
            : GetOffScreenPosition();
        Owner.Rect.Height = InfoBoxMargins.FreeHeight;
        Owner.Rect.AnchoredPosition = new Vector2(x, ScalingManager.ScaledScreenHeight - InfoBoxMargins.Top);

        // On its side a phone has room for the box and the tray.
        if (isLandscape && movedForSystemTray && currentState is InfoBoxPositionerOpenedState)
        {
            JumpTo(GetOpenPosition());
            ResetTrayReturn();
        }

        StandBesideOpenTray(force: true);
    }

    internal void SlideTo(float x)
    {
        animation.Clear();
        animation.EaseTo(Owner.Rect, CanvasProperties.AnchoredX, x, SlideSeconds);
        animation.Play();
        NoteGoal(x);
    }

    internal void JumpTo(float x)
    {
        animation.Stop();
        X = x;
        NoteGoal(x);
    }

    protected override void OnAttached() => instance = this;

    protected override void OnCreate() => ForceState(new InfoBoxPositionerOffScreenState(this));

    protected override void OnFirstFrame()
    {
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
        UpdateFromRotation(false);
        ShareableContentManager.instance.onBeginScreenshot += OnBeginScreenshot;
        ShareableContentManager.instance.onEndScreenshot += OnEndScreenshot;
    }

    protected override void OnAfterUpdate()
    {
        // The panel's shadow would reach into the window from outside.
        CanvasGroup panel = tab.Owner.GetOrAdd<CanvasGroup>();
        panel.Alpha = IsOnScreen ? 1 : 0;

        // The second half of a double click is meant for the structure, not for the button that slides under the pointer.
        panel.BlocksPointer = currentState is not InfoBoxPositionerOpenedState { IsComingIn: true };
    }

    protected override void OnDisable() => this.FinishEntryAtOnce(Owner.Get<ClipPlayer>());

    protected override void OnDestroy()
    {
        ShareableContentManager.instance.onBeginScreenshot -= OnBeginScreenshot;
        ShareableContentManager.instance.onEndScreenshot -= OnEndScreenshot;
    }

    private void NoteGoal(float x)
    {
        RestingX = x;
        dragControl.SetNormalizedPosition(x, Owner.Rect.AnchoredPosition.Y);
    }

    private bool IsTuckedAwayAt(float x) => Math.Abs(x - GetOpenPosition()) >= Math.Abs(x - GetClosedPosition());

    private float LeftEdgeAt(float x) => ScalingManager.ScaledScreenWidth - (BoxWidth - x);
}
