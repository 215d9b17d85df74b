/*
 * Fetches movie files and deletes them again. The two entry routines first wait for
 * WaitToCheckAvailableDeviceSpace, which leaves its verdict in downloadAnimationInterrupted, and
 * start DownloadAnimationFile if that flag is clear. That routine hands its transfer to the
 * movie's download property, reports progress each frame, then checks the file and either marks
 * the movie as downloaded or deletes the file and tells the user. These are routines spread over
 * frames, so other state may change at each yield.
 */
using Orvalis.Accounts;
using Orvalis.Menus;
using Stage.Video;
using Stage.Web;

namespace Orvalis.Views;

// Fetches the movies that the content pack lacks, and removes them again.
public sealed partial class AnimationsLoader
{
    /// <summary>What a download must leave free.</summary>
    private const int MarginMB = 10;

    /// <summary>The last check of the free space stopped a download.</summary>
    public bool downloadAnimationInterrupted { get; private set; }

    /// <summary>
    /// The result is not returned but left in downloadAnimationInterrupted, which callers read
    /// after waiting. With reset false, an earlier stop stays in force even if there is room now.
    /// </summary>
    public IEnumerator WaitToCheckAvailableDeviceSpace(float megabytes, bool reset)
    {
        // Every download passes here first. The application's own server starts only now, when it is needed.
        yield return ServerAddress.Prepare();
        yield return null;
        downloadAnimationInterrupted &= !reset;
        // Whole megabytes, rounded down.
        long free = DataFolder.FreeBytes / AnimationsObject.BytesPerMB;
        Log.Info("Available Device Space: " + free);
        // A movie of 95 MB needs 105 free: at 104 it is stopped, at 105 it may go ahead.
        if (megabytes + MarginMB > free)
        {
            Log.Info("Not enough storage space for download");
            downloadAnimationInterrupted = true;
            OrvalisPopupManager.instance.OpenNotEnoughDeviceSpaceWarningPopupWindow();
        }
    }

    /// <summary>
    /// Calls onStart when the download has been started, not when it is complete; without enough
    /// room it is not called.
    /// </summary>
    public IEnumerator CheckAvailableSpaceAndDownloadAnimation(AnimationsObject animation, Action? onStart = null)
    {
        yield return WaitToCheckAvailableDeviceSpace(animation.GetAnimationFileSizeInMB(), reset: true);
        if (!downloadAnimationInterrupted)
        {
            StartRoutine(DownloadAnimationFile(animation));
            onStart?.Invoke();
        }
    }

    public IEnumerator DownloadAnimationGroup(List<AssetContainerContentElement> cells, float megabytes)
    {
        // The menu may give its cells other content while the space is checked.
        var wanted = cells.ConvertAll(cell => (cell, movie: GetAnimationsObjectByID(cell.content.id)));
        yield return WaitToCheckAvailableDeviceSpace(megabytes, reset: true);
        // An interrupted check leaves an empty list, so no movie of the group is started.
        foreach ((AssetContainerContentElement cell, AnimationsObject? movie) in downloadAnimationInterrupted ? [] : wanted)
        {
            if (movie is null)
            {
                Log.Error("Animation reference error");
                continue;
            }

            // The routine is not waited for, so the downloads of a group run side by side. They
            // belong to the application's master object instead of this loader.
            UniversalAppMaster.instance.StartRoutine(DownloadAnimationFile(movie));
            cell.OrNull()?.UpdateDisplayStyle();
        }
    }

    /// <summary>Does nothing for a movie that is here or on its way.</summary>
    public IEnumerator DownloadAnimationFile(AnimationsObject animation)
    {
        if (animation.IsDownloaded() || animation.IsDownloading())
        {
            yield break;
        }

        Log.Info($"DownloadAnimationFile: {animation.file} start");
        // A null path means that no target can be made from the file name, so nothing is requested
        // and the failure is reported with a reply made up here.
        if (animation.GetMovieFilePath() is not { } path)
        {
            ReportFailure(animation, new WebReply(WebFailure.Refused, "That is no name for a file."));
            yield break;
        }

        // Stored before the first yield, so that a second call for the same movie sees
        // IsDownloading and stops.
        WebTransfer transfer = animation.download = WebTransfer.Start(
            new WebCall(ServerAddress.OfMovie(Path.GetFileName(path)))
            {
                // A large movie may take as long as it needs; half a minute of silence is what
                // ends the transfer.
                TimeLimit = Timeout.InfiniteTimeSpan,
                SilenceLimit = TimeSpan.FromSeconds(30),
                SizeLimit = Math.Max(0, DataFolder.FreeBytes - MarginMB * AnimationsObject.BytesPerMB),
                TargetFile = path,
            });
        yield return MonitorDownload(animation, transfer);
        Log.Info($"DownloadAnimationFile: {animation.file} web request done.");
        // Cleared before the outcome is recorded. From here on IsDownloading is false and the
        // movie can be requested again.
        animation.download = null;
        WebReply reply = transfer.Reply!;
        // The order matters: IsWhole makes sure that the file exists and is not empty before its
        // beginning is read.
        if (reply.Succeeded && IsWhole(animation, reply, path) && VideoFile.BeginsLikeMovie(path))
        {
            animation.SetDownloadProgressForFile(1);
            animation.SetDownloaded(true);
            yield break;
        }

        // Whatever reached the target path goes first, so a rejected file is not left behind when
        // the user reads the message.
        RemoveAnimationFile(animation);
        ReportFailure(animation, reply);
    }

    public void RemoveAnimationFile(AnimationsObject animation)
    {
        try
        {
            if (animation.GetMovieFilePath() is { } path && File.Exists(path))
            {
                Log.Info("Removing animation movie file: " + path);
                File.Delete(path);
            }

            // Reached only if the deletion did not throw, so a file that could not be deleted
            // keeps its completion flag.
            animation.SetDownloaded(false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The movie {animation.file} cannot be removed: {error.Message}");
        }
    }

    [Promised]
    public void RemoveAnimationFileGroup(List<AnimationsObject> animations) => animations.ForEach(RemoveAnimationFile);

    /// <summary>A download that the end of the program cut short had no time to clear its draft away.</summary>
    public static void RemoveDrafts(string folder)
    {
        try
        {
            // A missing folder counts as an empty one. Subfolders are not searched.
            Array.ForEach(Directory.Exists(folder) ? Directory.GetFiles(folder, "*" + WebCall.DraftExtension) : [], File.Delete);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning("An unfinished download cannot be removed: " + error.Message);
        }
    }

    private static IEnumerator MonitorDownload(AnimationsObject animation, WebTransfer transfer)
    {
        Log.Info("MonitorDownload: " + animation.file);
        while (!transfer.IsDone)
        {
            // Rounding limits the writes to the settings, which happen only on a changed value:
            // 0.503 and 0.504 both give 0.5.
            animation.SetDownloadProgressForFile(MathF.Round(transfer.Progress, 2));
            yield return null;
        }
    }

    // A server that names no length ends a cut reply just as it ends a whole one. The list's size is a float, and so rough.
    private static bool IsWhole(AnimationsObject animation, WebReply reply, string path) =>
        new FileInfo(path) is { Exists: true, Length: > 0 and long length }
        && (reply.HeaderValues("Content-Length").Any() || reply.HeaderValues("Transfer-Encoding").Any()
            || length >= animation.videoSize * 0.9999);

    private static void ReportFailure(AnimationsObject animation, WebReply reply)
    {
        // The reply has no error of its own when the transfer succeeded but the file failed the
        // checks, hence the second text.
        Log.Error($"File Download error: {animation.file} ({reply.Error ?? "It is no whole movie."})");
        animation.SetDownloadProgressForFile(-1);
        // The size limit of a transfer is the room that was free at its start, so exceeding it is
        // told as a lack of space.
        if (reply.Failure == WebFailure.TooLarge)
        {
            OrvalisPopupManager.instance.OpenNotEnoughDeviceSpaceWarningPopupWindow();
            return;
        }

        DialogManager.showAlertWithTitleMessageAndButtons(LocalizationManager.Text("downloaderror_title"),
            LocalizationManager.Text(reply.Failure == WebFailure.Disk ? "not_enough_space" : "downloaderror_body"),
            [LocalizationManager.Text("ok")]);
    }
}
