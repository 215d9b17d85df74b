/*
 * Registers the tray's builder for its canvas slot, leaves the tray out of clean pictures and
 * offers the region choice to lists by method name.
 */
using Orvalis.Accounts;
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>Joins the systems tray to the main scene.</summary>
public static class TraySetup
{
    public static void Build()
    {
        CanvasScreens.Add(ScreenSlot.SystemsTray, SystemsTrayTemplate.Path, SystemsTrayTemplate.Build);
        // Looked up at each call, as the tray may not exist yet.
        CleanPicture.LeaveOut(() => [SystemsTray.instance?.Owner]);
        ListCallbacks.Register(
            nameof(RegionPicker.RegionPickerChangeSystemsTrayRegion), RegionPicker.RegionPickerChangeSystemsTrayRegion);
    }
}
