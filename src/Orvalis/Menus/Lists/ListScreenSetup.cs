/*
 * Registers the templates and account rows, adds the list manager to the canvas, and ties links,
 * held keys and the back key to the open list. The callbacks look the manager up when they run, so
 * Build does not need it to exist yet.
 */
using Orvalis.Accounts;
using Orvalis.Input;

namespace Orvalis.Menus;

/// <summary>Joins the list screens, such as settings and help, to the main scene.</summary>
public static class ListScreenSetup
{
    public static void Build()
    {
        ListTemplates.Register();
        AccountRows.Register();
        CanvasScreens.Add(
            ScreenSlot.ListScreens, OrvalisContentDrivenListManager.TemplatePath, OrvalisContentDrivenListManager.Template);
        UIDetection.KeepKeysFor(() => OrvalisContentDrivenListManager.instance?.IsScreenOpen() == true);
        guiMenu.LeaveForLink(() => OrvalisContentDrivenListManager.instance?.FrontScreen?.CloseRoot());
        AndroidBackButtonManager.Add(BackKeyRule.ListScreen, CloseFrontScreen);
    }

    /// <summary>
    /// Answers true only if a list was open and its back or close button was triggered.
    /// </summary>
    private static bool CloseFrontScreen()
    {
        if (OrvalisContentDrivenListManager.instance is not { } lists || !lists.IsScreenOpen())
        {
            return false;
        }

        lists.TriggerBackOrCloseButtonOnVisibleScreen();
        return true;
    }
}
