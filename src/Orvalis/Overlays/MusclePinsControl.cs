/*
 * Answers callers as though no muscle pin or paint were showing: the commands change nothing, the
 * queries give false, an empty text or an empty list.
 */
namespace Orvalis.Overlays;

/// <summary>The pins on the origin and insertion of a muscle.</summary>
[Placeholder]
public sealed class MusclePinsControl
{
    /// <summary>
    /// Made once with the class and never replaced; the object holds no state that one call could
    /// leave behind for the next.
    /// </summary>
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

    public bool m_showingAllPaint => false;

    public void ShowPinsForID(string objectID) { }

    public void SelectPinForID(string pinID) { }

    public void ShowPaintForID(string boneID, bool updateViewNavigator) { }

    public void ShowAllPaint(bool updateViewNavigator) { }

    public void enablePaintForPins(bool shouldEnable, bool deselectObj) { }

    /// <summary>
    /// A new empty list at each call, so a caller may loop over it without a null check or change
    /// its own copy.
    /// </summary>
    public List<string> GetObjectIDsForCurrentPins() => [];

    public List<string> GetObjectIdsForCurrentPaint() => [];

    public bool HasSelectedPin() => false;

    public string GetSelectedPinName() => "";
}
