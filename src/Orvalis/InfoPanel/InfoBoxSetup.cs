using Orvalis.Accounts;
using Orvalis.Anatomy;

namespace Orvalis.InfoPanel;

/// <summary>Puts the info box on the canvas, with the sections about the selected structure.</summary>
public static class InfoBoxSetup
{
    public static void Build()
    {
        CanvasScreens.Add(ScreenSlot.InfoBox, InfoBoxTemplate.Path, InfoBoxTemplate.Build);
        InfoBoxTemplate.AddSection(InfoBoxSlot.TopHeader, TopHeaderTemplate.Build);
        InfoBoxTemplate.AddSection(InfoBoxSlot.SelectedObjectInfo, SelectedObjectInfoTemplate.Build);
        InfoBoxTemplate.AddSection(InfoBoxSlot.MainButtons, MainButtonsTemplate.Build);
        InfoBoxTemplate.AddSection(InfoBoxSlot.DefinitionsAndDiseases, DefinitionsAndDiseasesTemplate.Build);
        InfoBoxTemplate.AddSection(InfoBoxSlot.VisibilityButtons, VisibilityButtonsControl.Template);
        CleanPicture.LeaveOutRows(() => InfoBox.instance?.RowsOfButtons ?? []);
        CleanPicture.LeaveOut(() => [TopHeaderControl.instance?.Grip, .. SelectedObjectInfoControl.instance?.Buttons ?? []]);

        // Of one that is tucked away there would be half words.
        CleanPicture.LeaveOut(() => InfoBoxPositioner.instance is { IsTuckedAway: true } box ? [box.Owner] : []);
    }
}
