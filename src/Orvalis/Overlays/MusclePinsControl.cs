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

    public bool ArePinsOn() => false;

    public bool doesObjectHavePaint(string objectID) => false;

    public void enablePaintForObject(SceneObject structure, bool enable, bool isBone, bool deselect) { }

    public void HidePinsForID(string objectID, bool updateViewNavigator) { }

    public void SelectPin(SceneObject pin) { }

    public void DeselectAllPins() { }
}
