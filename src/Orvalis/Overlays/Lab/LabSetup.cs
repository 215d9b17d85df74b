/*
 * Adds the lab's manager, builds its table, registers its info box section and claims the room as
 * being arranged while the table turns over.
 */
using Orvalis.InfoPanel;

namespace Orvalis.Overlays;

/// <summary>Joins the lab to the main scene.</summary>
public static class LabSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<GrossAnatomyLabManager>();
        TableObject.Template();
        InfoBoxTemplate.AddSection(InfoBoxSlot.GrossAnatomyLab, GrossAnatomyLabControl.Template);
        RoomClaim.Add(new RoomClaim { IsArranging = () => TableObject.instance is { isFlipping: true } });
    }
}
