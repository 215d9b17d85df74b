namespace Orvalis.UI;

/// <summary>
/// The button of the whole application: a switch or a push button that animates between its looks. Owners listen to
/// <see cref="button"/>; by then this component has taken the click, so <see cref="IsOn"/> tells the new state.
/// </summary>
public partial class AnimatedButton : StateMachine,
    IPointerDownHandler, IPointerUpHandler, IPointerClickHandler, IPointerEnterHandler, IPointerExitHandler
{
    private DragManager? dragManager;
    private State? targetStateWhenInitialized;
    private bool hovering;
    private bool fingerDown;
    private bool initialized;
    private bool preventInteraction;
    private bool isClicking;

    public Button button => Owner.GetOrAdd<Button>();

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    public State CurrentState => currentState;

    private bool StaysOnUnpressed => onceOnStaysOn && !allowedToPressWhileStayingOn;

    private bool TakesPointers => IsActive() && !preventInteraction && button.IsUsable;

    /// <param name="force">Show the look at once, even if it is the present one.</param>
    /// <param name="changeClicking">The press under way counts as handled, so that its end changes nothing more.</param>
    public void TurnOn(bool force = false, bool changeClicking = false) =>
        Apply(usesDownState ? new AnimatedDownNormalState(this) : RestingUpState(), force, changeClicking);

    /// <inheritdoc cref="TurnOn"/>
    public void TurnOff(bool force = false, bool changeClicking = false) => Apply(RestingUpState(), force, changeClicking);

    /// <inheritdoc cref="TurnOn"/>
    public void Disable(bool force = false, bool changeClicking = false) =>
        Apply(new AnimatedDisabledState(this), force, changeClicking);

    /// <inheritdoc cref="TurnOn"/>
    public void TurnCompletelyOff(bool force = false, bool changeClicking = false) =>
        Apply(new AnimatedCompletelyOffState(this), force, changeClicking);

    /// <summary>A push button counts as on whenever it can be used.</summary>
    public bool IsOn()
    {
        if (!initialized)
        {
            return !usesDownState;
        }

        return usesDownState
            ? currentState is AnimatedDownNormalState or AnimatedDownPressedState
            : currentState is AnimatedUpNormalState or AnimatedUpPressedState or AnimatedUpHoverState;
    }

    public bool IsPressed()
    {
        if (!initialized)
        {
            return !usesDownState;
        }

        return currentState is AnimatedUpPressedState || (usesDownState && currentState is AnimatedDownPressedState);
    }

    public bool IsActive() => !initialized || currentState is not (AnimatedDisabledState or AnimatedCompletelyOffState);

    public void StopInteracting() => preventInteraction = true;

    [Promised]
    public void ResumeInteracting() => preventInteraction = false;

    /// <summary>Shows the present state at once with the colour IDs as they are now.</summary>
    public void ReapplyLook()
    {
        if (currentState is not null)
        {
            ForceState(currentState);
        }
    }

    public override void ChangeState(State newState, bool skipIfSame = true, bool simultaneous = false)
    {
        if (initialized)
        {
            base.ChangeState(newState, skipIfSame, simultaneous);
        }
        else
        {
            targetStateWhenInitialized = newState;
        }
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || !TakesPointers)
        {
            return;
        }

        // Another pointer may have left meanwhile, but this one is plainly here.
        hovering = fingerDown = true;
        isClicking = false;
        if (!dontAutomaticallyChangeStateWhenPressed)
        {
            ShowPress();
        }

        if (!pointer.IsKeyboard)
        {
            Focus.Clear();
        }
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        if (!pointer.IsPrimary)
        {
            return;
        }

        bool wasPressed = fingerDown || IsShownPressed();
        fingerDown = false;
        if (wasPressed && hovering)
        {
            StartRoutine(WaitForPointers());
        }
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (!pointer.IsPrimary || !hovering || !TakesPointers)
        {
            return;
        }

        isClicking = true;
        if (dontAutomaticallyChangeStateWhenPressed)
        {
            return;
        }

        bool isDragging = dragManager.IsPresent() && dragManager.IsDragging();
        bool turnsOn = !isDragging && currentState is AnimatedUpPressedState && usesDownState && !waitToGoToDownState;
        if (turnsOn || (currentState is AnimatedDownPressedState && onceOnStaysOn && allowedToPressWhileStayingOn))
        {
            ChangeState(new AnimatedDownNormalState(this));
        }
        else if (isDragging || !StaysOnUnpressed)
        {
            ChangeState(RestingUpState());
        }
    }

    // Where the pointer is gets noted even while the button is disabled: it may be enabled under a resting mouse.
    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        hovering = true;
        if (!TakesPointers)
        {
            return;
        }

        if (fingerDown && currentState is (AnimatedUpNormalState or AnimatedDownNormalState))
        {
            ShowPress();
        }
        else if (!fingerDown && usesHoverState && currentState is AnimatedUpNormalState)
        {
            ChangeState(new AnimatedUpHoverState(this));
        }
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        hovering = false;
        if (!TakesPointers)
        {
            return;
        }

        if (fingerDown)
        {
            // It is up already when another finger has left before this one.
            bool endsUp = currentState is AnimatedUpPressedState
                || (currentState is AnimatedUpNormalState && !dontAutomaticallyChangeStateWhenPressed)
                || (waitToGoToDownState && currentState is not AnimatedDownPressedState);
            ChangeState(endsUp ? new AnimatedUpNormalState(this) : new AnimatedDownNormalState(this));
        }
        else if (currentState is AnimatedUpHoverState)
        {
            ChangeState(new AnimatedUpNormalState(this));
        }
    }

    protected override void OnCreate()
    {
        initialized = true;
        button.SelectsOnPress = false;
        ChooseCursor();
        ForceState(targetStateWhenInitialized ?? new AnimatedUpNormalState(this));
        targetStateWhenInitialized = null;
        usesHoverState = false;
    }

    protected override void OnFirstFrame() => dragManager = Owner.GetInParents<DragManager>();

    // No release and no further frame of the clip will come, so the button must not wait for either.
    protected override void OnDisable()
    {
        fingerDown = false;
        if (IsDestroyed)
        {
            return;
        }

        if (IsShownPressed())
        {
            bool wasOff = currentState is AnimatedUpPressedState;
            ForceState(wasOff ? new AnimatedUpNormalState(this) : new AnimatedDownNormalState(this));
        }
        else
        {
            (currentState as AnimatedButtonState)?.Arrive();
        }
    }

    private bool IsShownPressed() => currentState is AnimatedUpPressedState or AnimatedDownPressedState;

    private void ChooseCursor() => button.Cursor = usesLinkSelectCursorOnHover ? CursorShape.Hand : CursorShape.Arrow;

    private State RestingUpState() =>
        usesHoverState && hovering ? new AnimatedUpHoverState(this) : new AnimatedUpNormalState(this);

    private void Apply(State target, bool force, bool changeClicking)
    {
        isClicking |= changeClicking;
        if (!force && Owner.IsActive)
        {
            ChangeState(target);
        }
        else
        {
            ForceState(target);
        }
    }

    private void ShowPress()
    {
        if (currentState is AnimatedUpNormalState or AnimatedUpHoverState)
        {
            ChangeState(new AnimatedUpPressedState(this));
        }
        else if (!StaysOnUnpressed && currentState is not AnimatedUpPressedState)
        {
            ChangeState(new AnimatedDownPressedState(this));
        }
    }

    /// <summary>Settles a press that ended without a click, as when a scroll view has taken it over.</summary>
    private IEnumerator WaitForPointers()
    {
        yield return Wait.EndOfFrame;
        if (isClicking)
        {
            isClicking = false;
        }
        else if (!dontAutomaticallyChangeStateWhenPressed && IsShownPressed())
        {
            ChangeState(currentState is AnimatedUpPressedState ? RestingUpState() : new AnimatedDownNormalState(this));
        }
    }
}
