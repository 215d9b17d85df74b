namespace Orvalis.UI;

/// <summary>A button that is off and at rest.</summary>
public sealed class AnimatedUpNormalState(AnimatedButton owner) : AnimatedButtonState(owner)
{
    protected override (string Background, string Image, string Text) ColorIDs =>
        (button.bgUpNormalID, button.imageUpNormalID, button.textUpNormalID);
}
