using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.InfoPanel;

/// <summary>
/// One row of the breadcrumb: it names a parent of the selected structure, and a tap selects that parent. Its hidden parts stay so.
/// </summary>
public sealed class BreadcrumbObject : Component
{
    private const int MostLines = 2;
    private const float desiredSpacing = 10;

    public required Image arrow { get; init; }

    public required AnimatedButton breadcrumbButton { get; init; }

    public required Text text { get; init; }

    public required InfoBoxSectionData desiredHeightData { get; init; }

    public string objID { get; private set; } = "";

    /// <param name="lightColor">Rows alternate between the panel's own shade and the emphasised one.</param>
    /// <param name="isOutermost">The first in the line has no arrow before it.</param>
    /// <param name="fontSize">A long name gets a smaller one.</param>
    public void Initialize(SceneObject ancestor, bool lightColor, bool isOutermost, float fontSize)
    {
        string id = UtilityFunctions.getID(ancestor);
        objID = id.StartsWith('-') ? id : guiMenu.ConvertSpecialIDToNormal(id);
        text.Value = StructureManager.GetStructureName(guiMenu.ConvertSpecialIDToNormal(objID));
        breadcrumbButton.Looks(new ButtonLook(lightColor ? Tone.Panel : Tone.PanelSpecial, Tone.Line, Tone.Ink));
        arrow.Owner.SetActive(!isOutermost);

        float left = SelectedObjectInfoTemplate.TextLeft + (isOutermost ? 0 : arrow.Rect.Width + Space.Tight);
        float width = InfoBox.SectionWidth - left - Space.Large;
        text.FitFontSize(fontSize, TextStyle.Caption.Size, width, MostLines);
        text.Rect.Place(new Vector2(0, 0.5f), new Vector2(left, 0), new Vector2(width, MathF.Ceiling(text.HeightAt(width))));
        Owner.Sized(height: GetDesiredHeight());
    }

    public float GetDesiredHeight() => Math.Max(desiredHeightData.desiredHeight, text.Rect.Height + 2 * desiredSpacing);

    public void ButtonPress()
    {
        // The rows have just been replaced under the pointer: the second half of a double click would climb once more.
        if (SelectedObjectInfoControl.instance is { IsSettlingAfterClimb: true })
        {
            return;
        }

        SelectedObjectInfoControl.instance?.NoteClimb();
        KestruneAnalyticsWrapper.doEventHit("Content Box", "Breadcrumb tray elements", objID);
        SelectionFunctions.instance.selectObjectByID(objID, ContentBoxMode.BubbledUp);
        HistoryManager.instance.RecordEvent(toSelect: objID);
        if (KestruneSceneManager.instance.GetStructureByID(objID) is { } parent)
        {
            Framing.DrawBackFor(parent);
        }

        ViewNavigationController.UpdateViewNavigatorData();
    }
}
