using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Accounts;

// Saving what is on the screen. The routines run on the application master, so they outlive the popup that asked.
public sealed partial class ShareableContentManager
{
    /// <summary>Time for the bars and panels to leave the screen.</summary>
    private const float ClearingSeconds = 1;

    /// <summary>True from <see cref="onBeginScreenshot"/> to <see cref="onEndScreenshot"/>.</summary>
    public bool IsTakingScreenshot { get; private set; }

    /// <param name="tourStop">The stop that shows; below 0 if its picture is to stand for all.</param>
    /// <returns>Whether it is on the disk.</returns>
    public bool SaveNewContent(ShareableContent item, int tourStop = -1)
    {
        if (WriteAhead(item))
        {
            Start(TakeScreenshotForThumbnailAndSave(item, tourStop));
            return true;
        }

        ReportFailure();
        return false;
    }

    /// <summary>
    /// Puts a copy of the view in place of the item's record, or of one stop of a tour. If that item or stop is gone
    /// meanwhile, the view is saved as a new item.
    /// </summary>
    public void ResaveContent(string? id, QuickviewJSON view, int tourStop)
    {
        if (GetContentWithID(id) is { View: { } before } item && (!item.IsTour || before.GetSubviewAtIndex(tourStop) is not null))
        {
            Replace(item, tourStop, [(tourStop, view)]);
        }
        else
        {
            SaveAsNewView(view, view.fields.name);
        }
    }

    /// <summary>
    /// Puts the view on the screen, or all stops of the tour that have been changed, in place of what they were opened as. If
    /// that is not there any more, the whole is saved beside it, and belongs to the new item from then on.
    /// </summary>
    public void SaveOpened(QuickviewJSON root)
    {
        if (FindOpened(root) is not { } item)
        {
            SaveBeside(root);
        }
        else if (Replace(item, root.currentSubviewIndex, item.IsTour
            ? [.. root.ChangedSubviews().Select(stop => (stop, root.GetSubviewAtIndex(stop)!))] : [(0, root)]))
        {
            item.NoteOpened(root, item.IsTour ? root.ChangedSubviews() : []);
        }
    }

    /// <summary>
    /// The item that holds what a view on the screen was opened as. A sync may have moved that to an item of its own. None if
    /// somebody has changed it since, or deleted it.
    /// </summary>
    public ShareableContent? FindOpened(QuickviewJSON root) => ShareableContent.IDsOfOpened(root).Select(GetContentWithID)
        .FirstOrDefault(item => item?.View is not null && item.IsAsOpened(root));

    /// <summary>For what is saved beside the item that a view was opened from.</summary>
    public string GetNameBeside(QuickviewJSON root) => GetNameBeside(
        GetContentWithID(root.GetStringValue(ShareableContent.SHAREABLE_CONTENT_ID))?.m_contentName ?? root.fields.name ?? "");

    /// <summary>Without a name it gets the next free one.</summary>
    public void SaveAsNewView(QuickviewJSON view, string? name)
    {
        name = string.IsNullOrEmpty(name) ? GetNextAvailableName(LocalizationManager.Text("saved_view")) : name;
        var item = new ShareableContent(view, ShareableContent.SHAREABLE_CONTENT_VIEW, name);
        item.View?.AddCustomDataKeyVal(ViewSettings.INFO_BOX_IS_ALWAYS_ON_TOUR, false);
        SaveNewContent(item);
    }

    /// <summary>Joins saved views into a tour, in the order given. Its stops get copies of their thumbnails.</summary>
    public void SaveTourContentFromTourList(string name, IEnumerable<ShareableContent> chosen)
    {
        List<ShareableContent> stops = [.. chosen.Where(item => item.View is not null)];
        var record = QuickviewJSON.CreateForShareableContentTour(name, stops.Select(stop => stop.View!));
        var tour = new ShareableContent(record, ShareableContent.SHAREABLE_CONTENT_TOUR, name);
        bool hasPictures = stops.Index().All(stop => LibraryFiles.Read(stop.Item.GetThumbPath()) is not { } picture
            || ShareableContent.CreateImageFileFromBytes(picture, tour.GetThumbPath(stop.Index)));
        if (hasPictures && WriteAhead(tour))
        {
            Start(WaitToListTour(tour));
        }
        else
        {
            tour.Delete();
            ReportFailure();
        }
    }

    private void SaveBeside(QuickviewJSON root)
    {
        var item = new ShareableContent(root, root.GetStringValue(ShareableContent.SHAREABLE_CONTENT_TYPE), GetNameBeside(root));
        item.NoteMadeFrom(root);
        ShareableContent? opened = GetContentWithID(root.GetStringValue(ShareableContent.SHAREABLE_CONTENT_ID));
        if (item.IsTour)
        {
            item.View?.SetFirstSubviewIndex(0);
        }

        if (SaveNewContent(item, opened is not null && item.TakePictures(opened) ? root.currentSubviewIndex : -1))
        {
            root.fields.name = item.m_contentName;
            item.NoteOpened(root);
        }
    }

    /// <param name="pictured">The stop on the screen.</param>
    /// <param name="changes">The new stops of a tour with their places, or the new view alone.</param>
    private bool Replace(ShareableContent item, int pictured, (int Stop, QuickviewJSON View)[] changes)
    {
        QuickviewJSON record = ShareableContent.CopyToKeep(item.IsTour ? item.View! : changes[0].View, item.m_contentName);
        foreach ((int stop, QuickviewJSON view) in item.IsTour ? changes : [])
        {
            record.ReplaceSubview(stop, ShareableContent.CopyToKeep(view, view.fields.name));
        }

        // A refusal leaves both the record and the picture as they were.
        (ContentfulEntryJSON? before, long modified, ItemPast past) = (item.m_content, item.m_lastModified, item.Past);
        item.ReplaceContent(record);
        if (!WriteAhead(item))
        {
            item.SetContent(before);
            (item.m_lastModified, item.Past) = (modified, past);
            ReportFailure();
            return false;
        }

        Start(TakeScreenshotForThumbnailAndUpdate(item, item.IsTour ? pictured : -1));
        return true;
    }

    private static void Start(IEnumerator routine) => UniversalAppMaster.instance.StartRoutine(routine);

    /// <summary>
    /// The picture takes a second and more. Whoever ends the program meanwhile finds his work again, and so do his other devices.
    /// </summary>
    private bool WriteAhead(ShareableContent item)
    {
        // The folder is read before a new file lies in it, which would else be listed twice.
        _ = m_shareableContentList;
        if (item.Save())
        {
            onWriteContent?.Invoke(item);
            return true;
        }

        return false;
    }

    private static void ReportFailure(string textID = "message_content_not_saved") =>
        AccountNotices.Alert(alerts => alerts.GenericAlertFromBottomRight(textID, "alert_red", canExistAboveMenus: true));

    private static void ReportSaved(ShareableContent item, bool leadsToMenu = true)
    {
        void ShowInMenu()
        {
            MainMenuScreen.instance.AnimateIn();
            MainMenuScreen.instance.MenuSelectionFromNodeName(item.IsTour ? "orvalis_tab_tours" : "orvalis_tab_favorites");
        }

        AccountNotices.Alert(alerts => alerts.FavoriteSavedAlert(item.m_contentName, leadsToMenu ? ShowInMenu : null));
    }

    private IEnumerator TakeScreenshotForThumbnailAndSave(ShareableContent item, int tourStop)
    {
        yield return Photograph(item, tourStop);
        List(item, shouldSort: true, triggerEvent: true);
        ReportSaved(item);
    }

    private IEnumerator TakeScreenshotForThumbnailAndUpdate(ShareableContent item, int tourStop)
    {
        yield return Photograph(item, tourStop);
        if (m_shareableContentList.Contains(item))
        {
            onModifyContent?.Invoke(item);
            ReportSaved(item);
        }
    }

    private IEnumerator WaitToListTour(ShareableContent tour)
    {
        yield return Wait.Seconds(ClearingSeconds);
        List(tour, shouldSort: true, triggerEvent: true);
        ReportSaved(tour, leadsToMenu: false);
        MainMenuScreen.instance.TourBackButton();
    }

    /// <summary>
    /// Whatever becomes of the picture, the controls come back: the user's work matters more than its thumbnail.
    /// </summary>
    private IEnumerator Photograph(ShareableContent item, int tourStop)
    {
        // Before the screen is clear, another view may open or the program end.
        item.PictureBody(tourStop);
        QuickviewJSON? pictured = ViewManager.instance.GetCurrentActiveView();
        yield return Wait.While(() => IsTakingScreenshot);
        IsTakingScreenshot = true;
        Settings.SetInt(Spinner.MailboxKey, 1);
        SlidingAlertManager.instance?.DestroyCurrentAlert();
        Raise(onBeginScreenshot);
        yield return Wait.Seconds(ClearingSeconds);
        if (ViewManager.instance.GetCurrentActiveView() == pictured && !ViewManager.instance.IsLaunching)
        {
            yield return Wait.Settled(UniversalAppMaster.instance.StartRoutine(item.TakeScreenshot(tourStop)));
        }

        Settings.SetInt(Spinner.MailboxKey, -1);
        IsTakingScreenshot = false;
        Raise(onEndScreenshot);
    }
}
