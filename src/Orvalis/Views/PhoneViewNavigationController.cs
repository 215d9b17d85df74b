namespace Orvalis.Views;

/// <summary>The phone's bar for stepping through the series of views. It gets narrow when the info box needs the room.</summary>
[Placeholder]
public sealed class PhoneViewNavigationController
{
    public static PhoneViewNavigationController? phoneInstance => null;

    public float GetRightMostEdgePosition() => 0;

    public void AnimateToSmallState(bool force) { }

    public void AnimateToLargeState(bool force) { }

    public void DetermineActiveState(bool force) { }
}
