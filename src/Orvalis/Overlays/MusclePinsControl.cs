namespace Orvalis.Overlays;

/// <summary>The pins on the origin and insertion of a muscle.</summary>
[Placeholder]
public sealed class MusclePinsControl
{
    public static MusclePinsControl instance { get; } = new();

    public void SetPinText(SceneObject? text) { }

    public void SetPinLabel(SceneObject? label) { }

    public void CyclePins() { }

    public void selectCorrespondingOriginInsertion() { }

    public void HidePinsAndPaint(bool updateViewNavigator) { }
}
