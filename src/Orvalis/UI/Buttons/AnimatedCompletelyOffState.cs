namespace Orvalis.UI;

/// <summary>A button that is invisible and cannot be used, but keeps its place in the layout.</summary>
public sealed class AnimatedCompletelyOffState(AnimatedButton owner) : AnimatedUnusableState(owner)
{
    protected override Color Resolve(string id, string upNormalID) => base.Resolve(id, upNormalID).WithAlpha(0);
}
