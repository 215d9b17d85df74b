/*
 * Registers the phone bar's builder and two callbacks that look the bar up when they run, not when
 * Build does.
 */
using Orvalis.Accounts;

namespace Orvalis.UI;

/// <summary>Joins the phone's bar to the main scene.</summary>
public static class PhoneBarSetup
{
    public static void Build()
    {
        CanvasScreens.Add(ScreenSlot.ToolBar, PhoneBarTemplate.Path, PhoneBarTemplate.Build, ShownOn.Phone);
        CleanPicture.LeaveOut(() => [BottomBarIPhone.instance?.Owner]);
        guiMenu.LeaveForLink(() => BottomBarIPhone.instance?.EnterSpotlight());
    }
}
