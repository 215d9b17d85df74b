using Orvalis.Accounts;
using Orvalis.InfoPanel;

namespace Orvalis.AR;

/// <summary>Joins AR mode to the main scene. Whatever shows only in the room is built when the room is entered.</summary>
public static class ARSetup
{
    public static void Build()
    {
        Templates.Register(SystemLoader.ARControlsPath, ARModeController.Template);
        CanvasScreens.Add(ScreenSlot.ARButton, ARButton.TemplatePath, ARButton.Template);
        RoomClaim.Add(new RoomClaim { Button = () => ARButton.instance is { isActive: true } button ? button.holder.Rect.ScreenRect : null });
        CleanPicture.LeaveOut(() => [ARButton.instance?.Owner]);
        InfoBoxTemplate.AddSection(InfoBoxSlot.ARButtons, ARButtonsControl.Template);
        Menus.ListCallbacks.Register(nameof(ARPrints.OpenARSheet), ARPrints.OpenARSheet);
    }
}
