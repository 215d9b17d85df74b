/*
 * Ties the Button's Interactable flag to the time spent in this state: both entries clear it
 * before the base class shows the look, and both exits set it to true, whatever it was before.
 */
namespace Orvalis.UI;

/// <summary>What the disabled and the completely-off look share: the button takes no clicks while it is in them.</summary>
public abstract class AnimatedUnusableState(AnimatedButton owner) : AnimatedButtonState(owner)
{
    protected override (string Background, string Image, string Text) ColorIDs =>
        (button.bgDisabledID, button.imageDisabledID, button.textDisabledID);

    public override void BeginEnter()
    {
        button.button.Interactable = false;
        base.BeginEnter();
    }

    public override void ForceEnter()
    {
        button.button.Interactable = false;
        base.ForceEnter();
    }

    public override void BeginExit()
    {
        button.button.Interactable = true;
        base.BeginExit();
    }

    public override void ForceExit() => button.button.Interactable = true;

    protected override Color Resolve(string id, string upNormalID)
    {
        if (id.Length > 0)
        {
            return base.Resolve(id, upNormalID);
        }

        // Without a disabled ID, a resting alpha of 0.8 and the default multiplier of 0.25 give an
        // alpha of 0.2.
        Color atRest = ColorManager.instance.GetColor(upNormalID);
        return atRest.WithAlpha(atRest.A * button.disabledAlphaMultiplier);
    }
}
