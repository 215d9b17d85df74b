/*
 * Supplies the pressed colours and icon scale of a button that is off; IconScale ignores
 * usesOnPressSizeChanging, which is reported separately through AnimatesIconScale.
 */
namespace Orvalis.UI;

/// <summary>A button that is off and being pressed.</summary>
public sealed class AnimatedUpPressedState(AnimatedButton owner) : AnimatedButtonState(owner)
{
    protected override (string Background, string Image, string Text) ColorIDs =>
        (button.bgUpPressedID, button.imageUpPressedID, button.textUpPressedID);

    protected override float IconScale => button.onPressSizeAdjustmentMultiplier;

    protected override bool AnimatesIconScale => button.usesOnPressSizeChanging;
}
