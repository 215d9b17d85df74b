using Orvalis.InfoPanel;

namespace Orvalis.Overlays;

/// <summary>Joins the labels to the main scene.</summary>
public static class LabelSetup
{
    public static void Build(SceneObject managers)
    {
        CanvasScreens.Add(ScreenSlot.Labels, StructureTagTemplate.LayerPath, StructureTagTemplate.Layer);
        InfoBoxTemplate.AddSection(InfoBoxSlot.StructureTags, StructureTagsControl.Template);
    }
}
