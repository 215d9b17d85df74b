using Orvalis.Accounts;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>Joins both searches and the related content to the main scene.</summary>
public static class SearchSetup
{
    public static void Build(SceneObject managers)
    {
        CanvasScreens.Add(ScreenSlot.AnatomySearch, AnatomySearchTemplate.Path, AnatomySearchTemplate.Build);
        CleanPicture.LeaveOut(() => [AnatomySearchScreen.instance?.Owner]);
        SearchTemplates.Register();
        AssetFactory.Register(AssetKind.Structure, (system, id) => new StructureContent(system, id));
        MenuTemplates.Register(MenuTemplates.Selectors + MenuTypes.Searchable, SearchableResultsContentSelector.Template);
        InfoBoxTemplate.AddSection(InfoBoxSlot.RelatedContent, RelatedContentTemplate.Header);
        InfoBoxTemplate.AddSection(InfoBoxSlot.RelatedContentThumbnails, RelatedContentTemplate.Strip);
        RoomClaim.Add(new RoomClaim
        {
            LeftPanel = () => SystemsTray.instance.IsOpen() ? SystemsTray.instance.Owner.Rect.Width : 0,
            LeftHandle = () => SystemsTray.instance.TabPlace,
        });
        UIDetection.KeepKeysFor(() => AnatomySearchScreen.instance?.IsOpen() == true || SearchScreen.instance?.IsOpen() == true);
        guiMenu.LeaveForLink(() => SearchScreen.instance?.MakeWay());
        AndroidBackButtonManager.Add(BackKeyRule.ContentSearch, LeaveContentSearch);
        AndroidBackButtonManager.Add(BackKeyRule.AnatomySearch, LeaveIndex);
        AndroidBackButtonManager.Add(BackKeyRule.Panel, CloseTray);
    }

    private static bool CloseTray()
    {
        bool isOpen = SystemsTray.instance.IsOpen();
        if (isOpen)
        {
            SystemsTray.instance.Close();
        }

        return isOpen;
    }

    private static bool LeaveContentSearch()
    {
        if (SearchScreen.instance is not { } search || !search.IsOpen())
        {
            return false;
        }

        if (StructureSearchScreen.instance is { } group && group.IsOpen())
        {
            group.BackButton();
        }
        else if (!search.input.WasComposing)
        {
            search.CancelButton();
        }

        return true;
    }

    private static bool LeaveIndex()
    {
        if (AnatomySearchScreen.instance is not { stage.IsActive: true } index)
        {
            return false;
        }

        if (index.IsOpen() && !index.inputField.WasComposing)
        {
            index.CloseOnCancel();
        }

        return true;
    }
}
