namespace Orvalis.UI;

/// <summary>A button that is off, with a pointer over it.</summary>
public sealed class AnimatedUpHoverState(AnimatedButton owner) : AnimatedButtonState(owner)
{
    protected override (string Background, string Image, string Text) ColorIDs =>
        (button.bgUpHoverID, button.imageUpHoverID, button.textUpHoverID);

    protected override float IconScale => button.usesOnHoverSizeChanging ? button.onHoverSizeAdjustmentMultiplier : 1;

    protected override bool AnimatedEntrySetsToggle => false;
}
