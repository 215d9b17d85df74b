/*
 * Answers as if no landmark were selected: the texts are empty, the lookups give null, and
 * selecting or clearing has no effect. The state it holds is the active flag and the selection
 * colour.
 */
namespace Orvalis.Overlays;

/// <summary>Shows the landmarks of a view and knows the selected one.</summary>
[Placeholder]
public sealed class GenericLandmarkManager : Manager<GenericLandmarkManager>
{
    public bool m_isActive;

    public bool DoesObjectHaveLandmarkShader(SceneObject structure) => false;

    public ContentfulReferenceLinkJSON? GetDefinition() => null;

    public bool HasSelectedLandmark() => false;

    public string GetCurrentLandmarkName() => "";

    public string GetCurrentLandmarkLatin() => "";

    public string GetCurrentLandmarkText() => "";

    public void ClearCurrentSelection() { }

    public string? GetPronunciationString() => null;

    public void ClearCurrentData() { }

    public Color m_selectionColor { get; private set; } = Color.Black;

    /// <summary>
    /// Opacity is forced to full, whatever alpha the tapped colour has.
    /// </summary>
    public void SaveSelectionColorFromTap(Color color) => m_selectionColor = color.WithAlpha(1);

    public void PerformSelect(bool fromLandmarkInSearch, bool updateInfoBox) { }

    public string? GetCurrentLandmarkID() => null;

    /// <summary>
    /// Ends at once, so a caller that waits on it goes on without a selection.
    /// </summary>
    public IEnumerator WaitToSelectLandmark(GenericLandmarkJSON landmark)
    {
        yield break;
    }
}
