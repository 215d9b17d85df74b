using Orvalis.AR;
using Orvalis.InfoPanel;

namespace Orvalis.Search;

/// <summary>A place of the tray, and the slide that leads there.</summary>
public abstract class SystemsTrayState(SystemsTray tray) : State
{
    protected SystemsTray Tray => tray;

    protected abstract float Position { get; }

    public override void BeginEnter()
    {
        base.BeginEnter();
        Slide();
        tray.animation.Play();
        tray.StartRoutine(WaitForAnimation());
    }

    // Also for the open tray: a change of the window's size stops a slide wherever it is.
    public override void ForceEnter()
    {
        Slide();
        tray.animation.Finish();
    }

    protected void MoveARButton(bool withOpenTray)
    {
        if (!UniversalAppMaster.IsIPad())
        {
            ARButton.instance?.AnimateFromSystemsTray(withOpenTray);
        }
    }

    private void Slide()
    {
        tray.animation.Clear();
        tray.animation.EaseTo(tray.Owner.Rect, CanvasProperties.AnchoredX, Position, defaultAnimationSpeed);
        tray.animation.EaseTo(tray.tabArrow, Placement.ScaleX, this is SystemsTrayOpenState ? -1 : 1, defaultAnimationSpeed);
    }

    // A state that was left meanwhile must not switch the tray off at the end of its successor's slide.
    private IEnumerator WaitForAnimation()
    {
        yield return Wait.While(() => tray.animation.IsPlaying);
        if (tray.currentState == this)
        {
            FinishEnter();
        }
    }
}

public sealed class SystemsTrayOpenState(SystemsTray tray) : SystemsTrayState(tray)
{
    protected override float Position => Tray.GetOnPosition();

    public override void BeginEnter()
    {
        Tray.UpdateButtons();
        base.BeginEnter();
        MoveARButton(withOpenTray: true);
        if (Tray.CheckForInfoBoxOverlap(Position))
        {
            InfoBoxPositioner.instance?.MakeRoomForSystemsTray(force: false, skipIfClosed: false);
        }
    }

    // Whatever makes the tray go, the box that stepped aside for it returns.
    public override void BeginExit()
    {
        InfoBoxPositioner.instance?.ReturnInfoBoxToOriginalPosition();
        base.BeginExit();
    }
}

public sealed class SystemsTrayClosedState(SystemsTray tray) : SystemsTrayState(tray)
{
    protected override float Position => Tray.GetOffPosition();

    public override void BeginEnter()
    {
        LeftUnsafeAreaManager.instance?.FadeIn();
        base.BeginEnter();
        MoveARButton(withOpenTray: false);
    }
}

/// <summary>Out of sight and switched off, in a view or mode that has no tray.</summary>
public sealed class SystemsTrayInactiveState : SystemsTrayState
{
    public SystemsTrayInactiveState(SystemsTray tray)
        : base(tray) => defaultAnimationSpeed = UniversalAppMaster.IsIPad() ? 0.4f : defaultAnimationSpeed;

    protected override float Position => Tray.GetOffScreenEnterPosition();

    public override void FinishEnter()
    {
        base.FinishEnter();
        Tray.Owner.SetActive(false);
        ARButton.instance?.UpdateFromRotation(false);
    }

    public override void BeginExit()
    {
        Tray.Owner.SetActive(true);
        base.BeginExit();
    }

    public override void ForceEnter()
    {
        base.ForceEnter();
        Tray.Owner.SetActive(false);
    }
}

/// <summary>Out of sight for a while: with hidden menus, or for a picture.</summary>
public sealed class SystemsTrayOffScreenState(SystemsTray tray) : SystemsTrayState(tray)
{
    public bool showARButton { get; init; } = true;

    protected override float Position => Tray.GetOffScreenEnterPosition();

    public override void FinishEnter()
    {
        base.FinishEnter();
        if (showARButton)
        {
            ARButton.instance?.UpdateFromRotation(false);
        }
    }
}
