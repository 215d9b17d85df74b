/*
 * Opens two lists of options: one with a single row that removes a movie's file, and one that
 * downloads or removes a whole group. Both pass a fill action to OpenOptions and make their rows
 * with AddSizeRow. A press that goes ahead closes the screen first and then does the work, which
 * for a group is the caller's own action.
 */
using Orvalis.Accounts;
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>The option lists of a downloaded movie and of a group of movies.</summary>
public static class DownloadOptions
{
    private const string DownloadIcon = "universal_assets/sprites/settings/settings_manage_app_size.png";
    private const string RemoveIcon = "universal_assets/sprites/settings/settings_manage_app_size_remove.png";

    public static void OpenAnimationEditMenu(this OrvalisContentDrivenListManager lists, AnimationsObject movie,
        Action? afterRemoving) => lists.OpenOptions("animationEditMenu", screen =>
        AddSizeRow(screen, "removeAnimationElement", "remove", removes: true, movie.GetAnimationFileSizeInMB(), () =>
        {
            screen.CloseRoot();
            // Without a loader the removal is skipped, but afterRemoving still runs.
            AnimationsLoader.instance?.RemoveAnimationFile(movie);
            afterRemoving?.Invoke();
        }));

    /// <summary>Sizes are in megabytes. A row that would change nothing is disabled.</summary>
    public static void OpenAnimationGroupEditMenu(this OrvalisContentDrivenListManager lists, float downloadSize, Action download,
        float removeSize, Action remove) => lists.OpenOptions("animationGroupEditMenu", screen =>
    {
        AddSizeRow(screen, "downloadAnimationGroupElement", "download_group", removes: false, downloadSize, () =>
        {
            // Asked at the press, not when the list opens. The return comes before CloseRoot, so
            // the list stays open and the row can be pressed again.
            if (!ServerAddress.IsReachable)
            {
                OrvalisPopupManager.instance.OpenNoConnectionPopup();
                return;
            }

            screen.CloseRoot();
            download();
        }).IsLocked = downloadSize == 0;
        AddSizeRow(screen, "removeAnimationGroupElement", "remove_group", removes: true, removeSize, () =>
        {
            screen.CloseRoot();
            remove();
        }).IsLocked = removeSize == 0;
    });

    private static ContentDrivenListElement AddSizeRow(ContentDrivenListScreen screen, string id, string titleID, bool removes,
        float size, Action press)
    {
        ContentDrivenListElement row =
            screen.AddRow(id, titleID, press, ContentDrivenListElement.RIGHT_SIDE_TEXT, removes ? "alert_red" : null);
        row.SetIcon(removes ? RemoveIcon : DownloadIcon, "settings_icon");
        // The invariant culture keeps a point as the decimal sign in every language: 12.5 gives
        // "+12.5 MB" for a download and "-12.5 MB" for a removal.
        row.SetRightAreaText(FormattableString.Invariant($"{(removes ? '-' : '+')}{size} MB"), "settings_text");
        return row;
    }
}
