/*
 * Pointer handlers record hovering and fingerDown and swap state objects, which paint the button
 * as they are entered, so currentState holds both the logical value and the look. OnPointerDown
 * shows a press through ShowPress, OnPointerExit takes it back, OnPointerEnter shows it again if
 * the finger is still down, and OnPointerUp commits it if the pointer is over the button. TurnOn,
 * TurnOff and Disable skip the press and go through Apply.
 */
namespace Orvalis.UI;

/// <summary>
/// A lighter sibling of <see cref="AnimatedButton"/> with two sets of colours: a press shows the set that its release
/// will lead to.
/// </summary>
[Promised]
public sealed class BottomBarButton : StateMachine, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler
{
    private bool hovering;
    private bool fingerDown;

    /// <summary>A click turns it on and the next one off. Without this it is a push button.</summary>
    public bool usesDownState { get; set; } = true;

    public bool usesSizeChanging { get; set; } = true;

    public bool onceOnStaysOn { get; set; }

    /// <summary>Seconds for a change of colours.</summary>
    public float animationSpeed { get; set; } = 0.4f;

    /// <summary>Seconds for a change of the icon's size.</summary>
    public float sizeChangeAnimationSpeed { get; set; } = 0.2f;

    public Image? background { get; set; }

    public Image? image { get; set; }

    public ToggleCS? imageToggle { get; set; }

    public Text? text { get; set; }

    public string bgUpID { get; set; } = "";

    public string bgDownID { get; set; } = "";

    public string imageUpID { get; set; } = "";

    public string imageDownID { get; set; } = "";

    public string textUpID { get; set; } = "";

    public string textDownID { get; set; } = "";

    public Button button => Owner.GetOrAdd<Button>();

    public ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    private bool TakesPointers => IsActive() && button.IsUsable;

    /// <summary>
    /// A push button has no down state, so turning it on leads to the up state, for which IsOn is
    /// then true.
    /// </summary>
    public void TurnOn(bool force = false) =>
        Apply(usesDownState ? new BottomBarDownNormalState(this) : new BottomBarUpNormalState(this), force);

    public void TurnOff(bool force = false) => Apply(new BottomBarUpNormalState(this), force);

    public void Disable(bool force = false) => Apply(new BottomBarDisabledState(this), force);

    /// <summary>A push button counts as on whenever it can be used.</summary>
    public bool IsOn() => usesDownState
        ? currentState is BottomBarDownNormalState or BottomBarDownPressedState
        : currentState is BottomBarUpNormalState or BottomBarUpPressedState;

    public bool IsActive() => currentState is not BottomBarDisabledState;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (TakesPointers)
        {
            fingerDown = true;
            ShowPress();
        }
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        // Cleared before the guard, so that a release while disabled or outside the button still
        // ends the press and a later enter does not show it again.
        fingerDown = false;
        if (!TakesPointers || !hovering)
        {
            return;
        }

        // From off, a click runs UpNormal, UpPressed, DownNormal. The next one runs DownNormal,
        // DownPressed, UpNormal through the second branch, which onceOnStaysOn closes.
        if (currentState is BottomBarUpPressedState && usesDownState)
        {
            ChangeState(new BottomBarDownNormalState(this));
        }
        else if (!onceOnStaysOn)
        {
            ChangeState(new BottomBarUpNormalState(this));
        }
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        hovering = true;
        if (TakesPointers && fingerDown)
        {
            ShowPress();
        }
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        hovering = false;
        if (TakesPointers && fingerDown)
        {
            // Goes back to the resting state of the same side without a click. fingerDown stays
            // true, so that returning shows the press again.
            ChangeState(currentState is BottomBarUpPressedState ? new BottomBarUpNormalState(this) : new BottomBarDownNormalState(this));
        }
    }

    /// <summary>
    /// A state that is already set is kept and entered again; otherwise the button starts off.
    /// </summary>
    protected override void OnCreate() => ForceState(currentState ?? new BottomBarUpNormalState(this));

    private void Apply(State target, bool force)
    {
        if (force || !IsRunning)
        {
            ForceState(target);
        }
        else
        {
            ChangeState(target);
        }
    }

    private void ShowPress()
    {
        // With onceOnStaysOn a button that is down shows no press, and its release changes
        // nothing.
        if (currentState is BottomBarUpNormalState)
        {
            ChangeState(new BottomBarUpPressedState(this));
        }
        else if (!onceOnStaysOn)
        {
            ChangeState(new BottomBarDownPressedState(this));
        }
    }
}
