/*
 * Shows the on-and-resting look and, if pulsesWhileOn is set, runs a routine that waits for the
 * entry clip to end and then swings the background colours on the same ClipPlayer. Both kinds of
 * entry start the pulse after the base entry, which stops that player, and both kinds of exit undo
 * it.
 */
namespace Orvalis.UI;

/// <summary>A button that is on and at rest. It may pulse for as long as it stays so.</summary>
public sealed class AnimatedDownNormalState(AnimatedButton owner) : AnimatedButtonState(owner)
{
    private Routine? pulse;
    private bool isPulsing;

    protected override (string Background, string Image, string Text) ColorIDs =>
        (button.bgDownNormalID, button.imageDownNormalID, button.textDownNormalID);

    protected override bool IsDown => true;

    public override void BeginEnter()
    {
        base.BeginEnter();
        StartPulse();
    }

    public override void ForceEnter()
    {
        base.ForceEnter();
        StartPulse();
    }

    public override void BeginExit()
    {
        StopPulse();
        base.BeginExit();
    }

    public override void ForceExit() => StopPulse();

    private void StartPulse()
    {
        if (button.pulsesWhileOn && button.Owner.IsActiveInHierarchy)
        {
            isPulsing = true;
            pulse = button.StartRoutine(AnimateColorPulse());
        }
    }

    private void StopPulse()
    {
        if (!isPulsing)
        {
            return;
        }

        isPulsing = false;
        pulse?.Stop();
        button.animation.Stop();
        button.animation.Clear();
        // The button's other looks use this same player, so a PingPong left behind would make
        // their clips swing too.
        button.animation.Wrap = WrapMode.Once;
    }

    private IEnumerator AnimateColorPulse()
    {
        ClipPlayer clip = button.animation;
        yield return Wait.While(() => clip.IsPlaying);
        if (!button.IsOn() || button.IsPressed())
        {
            yield break;
        }

        // Comes before the endless clip, because the base class otherwise finishes the entry only
        // when the player stops or the state changes.
        FinishEnter();
        clip.Clear();
        clip.Wrap = WrapMode.PingPong;
        foreach (Graphic background in Backgrounds)
        {
            clip.EaseColorTo(background, ColorManager.instance.GetColor(button.pulseImageID), button.pulseSpeed);
        }

        if (button.pulseText && button.text.IsPresent())
        {
            clip.EaseColorTo(button.text, ColorManager.instance.GetColor(button.pulseTextID), button.pulseSpeed);
        }

        clip.Play();
    }
}
