namespace Orvalis.Accounts;

/// <summary>
/// Sends a picture of the window out of the application, and leaves word of the outcome for <see cref="guiMenu"/>.
/// </summary>
public sealed partial class EmailAndScreenshotFunctions : Manager<EmailAndScreenshotFunctions>
{
    /// <summary>Into the user's pictures, under the name that is left in <see cref="guiMenu.CaptureNameKey"/>.</summary>
    public static void SaveScreenshotToDevice() => instance.StartRoutine(SavePicture(Settings.GetText(guiMenu.CaptureNameKey)));

    public static void SaveComplete() => Settings.SetInt(guiMenu.CaptureFinishedKey, 1);

    public static void SaveFailed(string error)
    {
        Log.Error("The picture was not saved: " + error);
        Settings.SetInt(guiMenu.CaptureFailedKey, 1);
        SaveComplete();
    }

    // A desktop asks nobody's leave to write into the user's own folders.
    protected override void OnCreate() => Settings.SetInt(guiMenu.PhotoAccessKey, 1);

    private static IEnumerator SavePicture(string name)
    {
        Screenshot? picture = null;
        yield return Wait.Settled(instance.StartRoutine(CleanPicture.Take(taken => picture = taken)));
        Pending<string?> failure = Background.Run(() => picture is null ? "nothing was drawn." : Export(picture, name + ".png"));
        yield return failure;
        if (failure.Result is { } error)
        {
            SaveFailed(error);
        }
        else
        {
            SaveComplete();
        }
    }

    /// <returns>What went wrong, if anything.</returns>
    private static string? Export(Screenshot picture, string fileName)
    {
        string draft = Path.Combine(DataFolder.Location, "screenshot.png");
        try
        {
            picture.SavePng(draft);
            bool isExported = AndroidPhotoExporter.ExportPhotoToGallery(draft, fileName);
            File.Delete(draft);
            return isExported ? null : "the folder for pictures cannot be written.";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error.Message;
        }
    }
}
