using Orvalis.Menus;
using static Orvalis.Accounts.ShareableContentManager;
using static Orvalis.Menus.ContentDrivenListElement;

namespace Orvalis.Accounts;

/// <summary>The option lists of the library: of a whole list, of its order, and of one item.</summary>
public static class LibraryOptions
{
    private const string ExportID = "editCurrentFolderExport";

    public static void OpenUserContentContainerEditListScreen(this OrvalisContentDrivenListManager lists,
        string? containerType) =>
        lists.OpenOptions("editCurrentFolder", screen =>
        {
            Settings.SetText(USER_CONTENT_SORT_KEY, Settings.GetText(USER_CONTENT_SORT_KEY, USER_CONTENT_SORT_DATE_ASCENDING));
            screen.AddRow("editCurrentFolderSort", "file_system_sorting", () =>
                lists.OpenUserContentContainerSortListScreen(screen),
                RIGHT_SIDE_TEXT_FROM_PREF).SetRightArea(RIGHT_SIDE_TEXT_FROM_PREF, USER_CONTENT_SORT_KEY);
            screen.AddClosingRow("editCurrentFolderLaunchShareLink", "launch_share_link", MainMenuScreen.instance.ShareLinkButton)
                .SetIcon("universal_assets/sprites/content_driven_list_sprites/settings_share_link.png", "settings_icon");

            if (containerType == MenuTypes.Notes && instance.GetAllNotecards().Count > 0)
            {
                screen.AddClosingRow(ExportID, "notecards_export_to_photos", instance.ExportAllNotecardsToPhotos);
            }
        });

    public static void OpenUserContentContainerSortListScreen(this OrvalisContentDrivenListManager lists,
        ContentDrivenListScreen parent) =>
        lists.OpenChild(parent, "sortFolderOptions", "file_system_sorting", isRadioList: true, fill: screen =>
        {
            void Offer(string id, string order) =>
                screen.AddRow("sortFolderOptions" + id, order, () => SortBy(order), RIGHT_SIDE_TOGGLE)
                .SetRightArea(RIGHT_SIDE_TOGGLE, $"{USER_CONTENT_SORT_KEY}|{order}");

            Offer("DD", USER_CONTENT_SORT_DATE_DESCENDING);
            Offer("DA", USER_CONTENT_SORT_DATE_ASCENDING);
            Offer("ND", USER_CONTENT_SORT_NAME_DESCENDING);
            Offer("NA", USER_CONTENT_SORT_NAME_ASCENDING);
        });

    /// <param name="titleText">The row's label. <paramref name="afterRenaming"/> is what refreshes it.</param>
    public static void OpenEditCustomContentOptionsWindow(this OrvalisContentDrivenListManager lists,
        ShareableContainerContent row,
        Text? titleText, string? startingTitle, Action? afterRenaming, Action? afterDeleting)
    {
        if (row.content is not { } item)
        {
            return;
        }

        lists.OpenOptions("editShareableContent", screen =>
        {
            OrvalisPopupManager popups = OrvalisPopupManager.instance;
            string rename = item.m_contentType switch
            {
                ShareableContent.SHAREABLE_CONTENT_VIEW => "file_system_rename_view",
                ShareableContent.SHAREABLE_CONTENT_TOUR => "file_system_rename_tour",
                _ => "renamefavorite",
            };
            screen.AddRow("editFileRenameFile", rename,
                () => popups.OpenRenameFavoritePopupWindow(item, startingTitle, afterRenaming + screen.CloseButton));
            if (row.GetContentNotecard() is { } notecard)
            {
                screen.AddClosingRow(ExportID, "notecards_export_to_photos", () => instance.ExportNotecardToPhotos(notecard));
            }

            screen.AddRow("editFolderDelete", "delete",
                () => popups.OpenDeleteLibraryContentPopupWindow(item, afterDeleting + screen.CloseButton),
                    titleColorID: "alert_select_others");
        });
    }

    private static ContentDrivenListElement AddClosingRow(this ContentDrivenListScreen screen, string id, string titleID,
        Action press) =>
        screen.AddRow(id, titleID, press + screen.CloseRoot);

    private static void SortBy(string order)
    {
        if (Settings.GetText(USER_CONTENT_SORT_KEY) != order)
        {
            Settings.SetText(USER_CONTENT_SORT_KEY, order);
            instance.Sort(manualSort: true);
        }
    }
}
