using Orvalis.Anatomy;

namespace Orvalis.Search;

/// <summary>One look of a system button, and what a click does to it.</summary>
/// <param name="isLit">A pressed button shows what the click will make of it.</param>
public abstract class SystemButtonState(SystemButton owner, bool isLit, bool isPressed = false) : State
{
    private const float Seconds = 0.25f, PressedScale = 0.8f, LitPlate = 0.625f, DimPlate = 0.25f;

    protected SystemButton button => owner;

    protected virtual float Opacity => 1;

    /// <summary>What it becomes when a finger comes down on it.</summary>
    public virtual SystemButtonState Pressed() => this;

    /// <summary>What it becomes when the finger leaves without a click.</summary>
    public virtual SystemButtonState Released() => this;

    /// <summary>Shows the whole system. One that is partly on is completed.</summary>
    public virtual void ButtonPressed(string region)
    {
        button.GoToOnState();
        SystemAndRegionManager.instance.TurnSystemOn(button.system, region);
    }

    public override void BeginEnter()
    {
        SetCurves();
        button.animation.Play();
    }

    public override void ForceEnter()
    {
        SetCurves();
        button.animation.Finish();
    }

    protected void TurnOff(string region)
    {
        button.GoToOffState();
        SystemAndRegionManager.instance.TurnSystemOff(button.system, region);
    }

    private void SetCurves()
    {
        button.button.Interactable = this is not SystemButtonDisabledState;
        ClipPlayer clip = button.animation;
        clip.Clear();
        Color ink = ColorManager.instance.GetColor(isLit ? SystemButton.onColorID : button.offColorID);
        clip.EaseColorTo(button.mainImage, ink.WithAlpha(ink.A * Opacity), Seconds);
        clip.EaseTo(button.partialImage, CanvasProperties.Alpha, this is SystemButtonPartiallyOnNormalState ? 1 : 0, Seconds);
        clip.EaseTo(button.overlayImage, CanvasProperties.Alpha, isLit ? LitPlate : DimPlate, Seconds);
        foreach (Image image in (Image[])[button.mainImage, button.partialImage, button.overlayImage])
        {
            clip.EaseTo(image.Owner, Placement.ScaleX, isPressed ? PressedScale : 1, Seconds);
            clip.EaseTo(image.Owner, Placement.ScaleY, isPressed ? PressedScale : 1, Seconds);
        }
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
    public override SystemButtonState Pressed() => new SystemButtonOffPressedState(button);
}

public sealed class SystemButtonOffPressedState(SystemButton owner) : SystemButtonState(owner, isLit: true, isPressed: true)
{
    public override SystemButtonState Released() => new SystemButtonOffNormalState(button);
}

public sealed class SystemButtonOnNormalState(SystemButton owner) : SystemButtonState(owner, isLit: true)
{
    public override SystemButtonState Pressed() => new SystemButtonOnPressedState(button);

    public override void ButtonPressed(string region) => TurnOff(region);
}

public sealed class SystemButtonOnPressedState(SystemButton owner) : SystemButtonState(owner, isLit: false, isPressed: true)
{
    public override SystemButtonState Released() => new SystemButtonOnNormalState(button);

    public override void ButtonPressed(string region) => TurnOff(region);
}

public sealed class SystemButtonPartiallyOnNormalState(SystemButton owner) : SystemButtonState(owner, isLit: false)
{
    public override SystemButtonState Pressed() => new SystemButtonPartiallyOnPressedState(button);
}

public sealed class SystemButtonPartiallyOnPressedState(SystemButton owner)
    : SystemButtonState(owner, isLit: true, isPressed: true)
{
    public override SystemButtonState Released() => new SystemButtonPartiallyOnNormalState(button);
}
