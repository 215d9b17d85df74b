namespace Orvalis.AR;

/// <summary>The button that starts and ends AR mode.</summary>
[Placeholder]
public sealed class ARButton
{
    public static ARButton instance { get; } = new();

    public bool isActive => false;

    public float GetARButtonCurrentRightEdgePosition() => 0;

    public void UpdateFromRotation(bool isLandscape) { }

    public void AnimateFromSystemsTray(bool isOpening) { }

    public void turnARButtonOff() { }
}
