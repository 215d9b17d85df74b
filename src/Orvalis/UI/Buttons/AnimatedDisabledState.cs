namespace Orvalis.UI;

/// <summary>A button that cannot be used now. Elements without a disabled colour show their resting one, dimmed.</summary>
public sealed class AnimatedDisabledState(AnimatedButton owner) : AnimatedUnusableState(owner);
