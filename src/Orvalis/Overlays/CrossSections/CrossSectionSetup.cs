/*
 * Registers the controller as a scene component, the viewer as a canvas screen, and its buttons as
 * things to leave out of clean pictures. The lambdas look up both singletons anew at each call,
 * because either may be absent at that moment.
 */
using Orvalis.Accounts;
using Orvalis.InfoPanel;

namespace Orvalis.Overlays;

/// <summary>Joins cross sections and their viewer to the main scene.</summary>
public static class CrossSectionSetup
{
    public static void Build()
    {
        SceneComponents.Register(nameof(CrossSectionController), (owner, _, _) => owner.Add<CrossSectionController>());
        CanvasScreens.Add(ScreenSlot.SliceViewer, CrossSectionSliceViewer.TemplatePath, CrossSectionSliceViewer.Template);
        CleanPicture.LeaveOut(() => CrossSectionSliceViewer.instance?.Buttons ?? []);
        RoomClaim.Add(new RoomClaim
        {
            Exhibit = () => CrossSectionController.instance?.Slice,
            Button = () => CrossSectionSliceViewer.instance?.Tab,
            Card = () => CrossSectionSliceViewer.instance?.PlaceOverScene,
            IsArranging = () => CrossSectionController.instance is { IsChangingSlice: true } or { m_isAnimating: true },
        });
    }
}
