/*
 * Supplies the colours and icon scale of a press on a button that is on.
 */
namespace Orvalis.UI;

/// <summary>A button that is on and being pressed.</summary>
public sealed class AnimatedDownPressedState(AnimatedButton owner) : AnimatedButtonState(owner)
{
    protected override (string Background, string Image, string Text) ColorIDs =>
        (button.bgDownPressedID, button.imageDownPressedID, button.textDownPressedID);

    protected override float IconScale => button.onPressSizeAdjustmentMultiplier;

    /// <summary>
    /// Narrower than the base rule: the hover size setting alone does not make an animated press
    /// resize the icon.
    /// </summary>
    protected override bool AnimatesIconScale => button.usesOnPressSizeChanging;

    protected override bool IsDown => true;
}
