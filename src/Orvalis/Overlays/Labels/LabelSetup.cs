using Orvalis.Accounts;
using Orvalis.InfoPanel;

namespace Orvalis.Overlays;

/// <summary>Joins the labels to the main scene.</summary>
public static class LabelSetup
{
    public static void Build()
    {
        CanvasScreens.Add(ScreenSlot.Labels, StructureTagTemplate.LayerPath, StructureTagTemplate.Layer);
        CleanPicture.LeaveOut(() => StructureTagManager.instance?.Tags.Select(label => label.closeButton.Owner) ?? []);
        InfoBoxTemplate.AddSection(InfoBoxSlot.StructureTags, StructureTagsControl.Template);
    }
}
