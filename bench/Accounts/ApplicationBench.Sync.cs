/*
 * Times one sync that sends the library and one that fetches it back, while a synthetic drag keeps
 * turning the body. MeasureSync signs up at the local server, logs in, syncs, deletes the local
 * content and syncs again. Both passes go through TurnWhileSyncing, which adds a row for each. The
 * item count taken before the first pass is what the library has to hold after either.
 */
using Orvalis.Desktop;

namespace Orvalis.Bench;

internal sealed partial class ApplicationBench
{
    /// <summary>
    /// Sends the whole library to the application's own server and fetches it back, while the body is being turned.
    /// </summary>
    private IEnumerator MeasureSync()
    {
        const string Email = "bench@example.org";
        OwnServer.Offer();
        yield return Wait.Until(() => SystemLoader.instance is { finishedLoading: true } && LoadingScreen.instance is null);
        yield return Pause(5);
        yield return new ServerRequest("sign_up.php", ("email", Email), ("password", FormClient.Password)).Send();
        UserAccountManager.Instance.email = Email;
        UserAccountManager.Instance.LogUserIn(showSlidingAlert: false, triggerSync: false);
        int count = ShareableContentManager.instance.NumContent();
        yield return TurnWhileSyncing("sync, sending", count);
        ShareableContentManager.instance.DeleteAllLocalContent();
        yield return TurnWhileSyncing("sync, fetching", count);
        Host.Quit(0);
    }

    private IEnumerator TurnWhileSyncing(string row, int count)
    {
        ShareableContentDatabaseManager sync = ShareableContentDatabaseManager.Instance;
        List<double> frames = [];
        // The pointer swings to and fro, so a sync of any length keeps it within one span: 150
        // gives x = 140, 300 gives 740, 450 gives 140 again.
        int moves = 150;
        void Turn() => SyntheticInput.MoveTo(new Vector2(140 + 4 * Math.Abs(moves++ % 300 - 150), Screen.Height / 2));

        yield return Pause(1);
        SyntheticInput.MoveTo(new Vector2(100, Screen.Height / 2));
        SyntheticInput.Press();

        // What the first frames of a turn cost has a row of its own.
        for (int step = 0; step < 20; step++)
        {
            Turn();
            yield return Wait.EndOfFrame;
        }

        StartRoutine(sync.StartSync());
        // TimeFrames asks before its first frame, so IsBusy has to be true by then: without a
        // single frame, Max and Average below would throw.
        yield return TimeFrames(frames, () =>
        {
            Turn();
            return sync.IsBusy;
        });
        SyntheticInput.Release();
        bool isWhole = !sync.m_syncError && ShareableContentManager.instance.NumContent() == count;
        string fault = isWhole ? "" : ", FAILED";
        report.AddTime(row, frames.Max(),
            $"{count} items in {frames.Sum() / 1000:F0} s{fault}, frames of {frames.Average():F0} ms, longest {frames.Max():F0} ms",
            UnnoticedPause, isSound: isWhole);
    }
}
