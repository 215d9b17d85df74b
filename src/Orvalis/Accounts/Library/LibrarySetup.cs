/*
 * Wires the saved-content library into the scene: it starts the content manager, adds the managers
 * that depend on it, and registers factories, templates and the notecard screen under the keys by
 * which menus look them up. Level supplies the shared shape of the selector screens, and
 * CloseNotecard serves both link navigation and the back key.
 */
using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>Joins the user's library to the main scene.</summary>
public static class LibrarySetup
{
    public static void Build(SceneObject managers)
    {
        // Comes before FavoritesManager is added, because that manager's OnCreate starts the
        // conversion routine on this same instance.
        ShareableContentManager.instance.Initialize();
        managers.Add<FavoritesManager>();
        managers.Add<SampleTranslator>();

        AssetFactory.Register(AssetKind.UserItem, (system, id) => new ShareableContainerContent(system, id));
        AssetFactory.Register(AssetKind.TourCreation, (system, id) => new TourCreationShareableContent(system, id));
        ContainerTemplates.Register(nameof(LibraryContentElement), ItemTemplates.Thumb<LibraryContentElement>);
        MenuTemplates.Register(MenuTemplates.Selectors + MenuTypes.Favorites,
            Level<FavoritesContentSelector, FavoriteContainerElement>);
        MenuTemplates.Register(
            MenuTemplates.Selectors + MenuTypes.AllUserContent, Level<FavoritesShowAllContentSelector, FavoriteContainerElement>);
        MenuTemplates.Register(MenuTemplates.Selectors + MenuTypes.TourCreator,
            Level<ResultsContentSelector, TourCreationContainerElement>);

        CanvasScreens.Add(ScreenSlot.Notecard, NotecardDisplayUIScreen.TemplatePath, NotecardDisplayUIScreen.Template);
        guiMenu.LeaveForLink(() => CloseNotecard());
        AndroidBackButtonManager.Add(BackKeyRule.Notecard, CloseNotecard);
    }

    /// <summary>
    /// Only the selector and the grid differ between levels; the results element and the row are
    /// the same for each.
    /// </summary>
    private static SceneObject Level<TSelector, TGrid>()
        where TSelector : ResultsContentSelector, new()
        where TGrid : AssetContainerElement, new() =>
        ResultsContentSelector.Template<TSelector, UserContentResultsSelectorElement>(
            ContainerTemplates.Grid<TGrid>, ContainerTemplates.Row<FavoriteRowContainerElement>);

    /// <summary>
    /// True only when an open notecard was closed; a missing screen and a closed one both give
    /// false.
    /// </summary>
    private static bool CloseNotecard()
    {
        if (NotecardDisplayUIScreen.instance is not { } display || !display.IsOpen())
        {
            return false;
        }

        display.DeactivateNotecardDisplay();
        return true;
    }
}
