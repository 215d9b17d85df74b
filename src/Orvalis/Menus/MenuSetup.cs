/*
 * Registers what the main menu needs: its screen, the templates for its content and two rules for
 * the back key. Build is the entry point and calls RegisterTemplates itself. The functions it
 * hands over look up MainMenuScreen.instance when they run, so the screen need not exist while
 * Build does.
 */
using Orvalis.Accounts;

namespace Orvalis.Menus;

/// <summary>Joins the main menu and the top bar to the main scene.</summary>
public static class MenuSetup
{
    public static void Build(SceneObject managers)
    {
        managers.Add<ViewTitle>();
        CanvasScreens.Add(ScreenSlot.MainMenu, MenuTemplates.ScreenPath, MenuTemplates.Screen);
        CleanPicture.LeaveOut(() => [MainMenuScreen.instance?.Owner]);
        RegisterTemplates();
        guiMenu.LeaveForLink(() => MainMenuScreen.instance?.MakeWay());
        AndroidBackButtonManager.Add(BackKeyRule.AskToQuitFromMenu, AskToQuit);
        AndroidBackButtonManager.Add(BackKeyRule.OpenMenu, OpenMenu);
    }

    /// <summary>
    /// Ties names to functions that build the objects. A selector's name is the Selectors prefix
    /// plus a menu type, so a new type needs an entry here under the same pattern.
    /// </summary>
    public static void RegisterTemplates()
    {
        ContainerTemplates.Register(ContainerTemplates.GridName, ContainerTemplates.Grid<AssetContainerElement>);
        ContainerTemplates.Register(ContainerTemplates.RowName, ContainerTemplates.Row<SingleRowAssetContainerElement>);
        ContainerTemplates.Register(ItemTemplates.Thumbnail, ItemTemplates.Thumb<AssetContainerContentElement>);
        ContainerTemplates.Register(ItemTemplates.TourStop, ItemTemplates.TourStopCell);

        MenuTemplates.Register(MenuTemplates.Selectors + MenuTypes.Tabs, TabContentSelector.Template);
        MenuTemplates.Register(MenuTemplates.Selectors + MenuTypes.Subsections, SubsectionContentSelector.Template);
        MenuTemplates.Register(MenuTemplates.Selectors + MenuTypes.Invisible, InvisibleContentSelector.Template);
        MenuTemplates.Register(MenuTemplates.Selectors + MenuTypes.Results, Results<SingleRowAssetContainerElement>);
        MenuTemplates.Register(MenuTemplates.Selectors + MenuTypes.Animations, Results<AnimationRowAssetContainerElement>);
        MenuTemplates.Register(MenuTemplates.Divider, DividerWidget.Template);
        MenuTemplates.Register(MenuTemplates.Instructions, InstructionsArea.Template<OrvalisInstructionsArea>);
    }

    /// <summary>
    /// Results and Animations share the selector and the grid, and differ in the row type passed as
    /// TRow.
    /// </summary>
    private static SceneObject Results<TRow>()
        where TRow : SingleRowAssetContainerElement, new() =>
        ResultsContentSelector.Template<ResultsContentSelector, ResultsSelectorElement>(
            ContainerTemplates.Grid<GridAssetContainerElement>, ContainerTemplates.Row<TRow>);

    /// <summary>It comes before all that lies behind the open menu, where nobody would see what the key does.</summary>
    private static bool AskToQuit()
    {
        if (MainMenuScreen.instance?.IsOpen() != true)
        {
            // False reports the key as unused, which leaves it to other rules.
            return false;
        }

        // While a tour is being made, the key goes to the tour's own back step and the question
        // about quitting stays away.
        if (MainMenuScreen.instance.IsMakingTour)
        {
            MainMenuScreen.instance.TourBackButton();
        }
        else if (!Focus.TakesEscape)
        {
            OrvalisPopupManager.instance.OpenQuitAppWarningPopupWindow();
        }

        // Also reached when Focus.TakesEscape holds: the key then counts as used, though no
        // question opens.
        return true;
    }

    /// <summary>
    /// Counts the key as used even when there is no screen to open.
    /// </summary>
    private static bool OpenMenu()
    {
        MainMenuScreen.instance?.AnimateIn();
        return true;
    }
}
