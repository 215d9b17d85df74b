/*
 * Gives each status of a system a normal and a pressed state, between which Pressed and Released
 * move. A click calls ButtonPressed: the base class switches the system on, the two on states
 * switch it off, and the disabled state ignores it. Each switch changes the button first and then
 * tells SystemAndRegionManager.
 */
using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>One look of a system button, and what a click does to it.</summary>
public abstract class SystemButtonState(SystemButton owner, bool isLit, bool isPressed = false)
    : SystemIconState(owner, isLit, isPressed)
{
    protected SystemButton button { get; } = owner;

    /// <summary>Shows the whole system. One that is partly on is completed.</summary>
    public virtual void ButtonPressed(string region)
    {
        // The button does not wait for the manager. A later UpdateState replaces this look with
        // the status the manager reports.
        button.GoToOnState();
        SystemAndRegionManager.instance.TurnSystemOn(button.system, region);
    }

    protected void TurnOff(string region)
    {
        button.GoToOffState();
        SystemAndRegionManager.instance.TurnSystemOff(button.system, region);
    }

    protected override void AddCurves(ClipPlayer clip)
    {
        // The half picture belongs to the partly-on state alone and fades in the others, its
        // pressed state included.
        clip.EaseTo(button.partialImage, CanvasProperties.Alpha, this is SystemButtonPartiallyOnNormalState ? 1 : 0, Seconds);
        EaseScale(clip, button.partialImage);
    }
}

/// <summary>The region has nothing of the system.</summary>
public sealed class SystemButtonDisabledState(SystemButton owner) : SystemButtonState(owner, isLit: false)
{
    protected override float Opacity => 0.25f;

    public override void ButtonPressed(string region) { }
}

public sealed class SystemButtonOffNormalState(SystemButton owner) : SystemButtonState(owner, isLit: false)
{
    public override SystemIconState Pressed() => new SystemButtonOffPressedState(button);
}

/// <summary>
/// Pressed looks are the reverse of the off and on ones: this one is lit, the on one is not.
/// </summary>
public sealed class SystemButtonOffPressedState(SystemButton owner) : SystemButtonState(owner, isLit: true, isPressed: true)
{
    public override SystemIconState Released() => new SystemButtonOffNormalState(button);
}

public sealed class SystemButtonOnNormalState(SystemButton owner) : SystemButtonState(owner, isLit: true)
{
    public override SystemIconState Pressed() => new SystemButtonOnPressedState(button);

    public override void ButtonPressed(string region) => TurnOff(region);
}

public sealed class SystemButtonOnPressedState(SystemButton owner) : SystemButtonState(owner, isLit: false, isPressed: true)
{
    public override SystemIconState Released() => new SystemButtonOnNormalState(button);

    /// <summary>
    /// Needed here as well as in the normal state, because the inherited click would switch the
    /// system on.
    /// </summary>
    public override void ButtonPressed(string region) => TurnOff(region);
}

public sealed class SystemButtonPartiallyOnNormalState(SystemButton owner) : SystemButtonState(owner, isLit: false)
{
    public override SystemIconState Pressed() => new SystemButtonPartiallyOnPressedState(button);
}

public sealed class SystemButtonPartiallyOnPressedState(SystemButton owner)
    : SystemButtonState(owner, isLit: true, isPressed: true)
{
    /// <summary>
    /// Letting go restores the partial look; completing the system is left to ButtonPressed.
    /// </summary>
    public override SystemIconState Released() => new SystemButtonPartiallyOnNormalState(button);
}
