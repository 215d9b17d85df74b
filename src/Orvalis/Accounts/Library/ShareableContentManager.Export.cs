namespace Orvalis.Accounts;

// Copies of notecards for the user's pictures folder, which a desktop program needs no permission to write to.
public sealed partial class ShareableContentManager
{
    private bool exportNotecardFailed;

    public void ExportNotecardToPhotos(ShareableNotecard notecard)
    {
        exportNotecardFailed = false;
        Start(ExportIndividualNotecard(notecard, notifyWhenComplete: true));
    }

    public void ExportAllNotecardsToPhotos()
    {
        exportNotecardFailed = false;
        Start(ExportAllNotecards());
    }

    public IEnumerator ExportIndividualNotecard(ShareableNotecard notecard, bool notifyWhenComplete)
    {
        yield return null;
        exportNotecardFailed |=
            !AndroidPhotoExporter.ExportPhotoToGallery(notecard.GetTargetImgPath(),
                notecard.GetTargetImgPath(fileNameOnly: true));
        if (notifyWhenComplete)
        {
            ReportExport();
        }
    }

    /// <summary>Stops at the first failure.</summary>
    public IEnumerator ExportAllNotecards()
    {
        List<ShareableNotecard> notecards = GetAllNotecards();
        void ShowProgress(int done) =>
            BorderIndicator.instance?.SetText(
                LocalizationManager.Text("downloading_files").Replace("[x/y]", $"{done}/{notecards.Count}"));

        ShowProgress(0);
        BorderIndicator.instance?.ShowBorderIndicator();
        for (int done = 0; done < notecards.Count && !exportNotecardFailed; done++)
        {
            yield return ExportIndividualNotecard(notecards[done], notifyWhenComplete: false);
            ShowProgress(done + 1);
        }

        BorderIndicator.instance?.HideBorderIndicator();
        ReportExport();
    }

    private void ReportExport()
    {
        if (exportNotecardFailed)
        {
            ReportFailure("user_accounts_sharing_unknown_error");
            return;
        }

        AccountNotices.Alert(alerts => alerts.GenericAlertFromBottomRight(
            "notecards_export_to_photos_alert", "alert_green", "alert_save_to_photos", canExistAboveMenus: true));
    }
}
