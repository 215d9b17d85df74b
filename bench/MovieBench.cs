/*
 * Checks that a movie keeps its frame rate, stays with its sound, seeks quickly and leaves no
 * decoder process behind. Measure watches the playing movie for eight seconds, times five seeks
 * from the request to the end of a frame after it, then leaves the player and counts processes.
 */
using SDL;
using Stage.Video;

namespace Orvalis.Bench;

/// <summary>Plays the heartbeat, in which every picture differs, and seeks about in it.</summary>
internal static class MovieBench
{
    private const double PlayedSeconds = 8;

    public static IEnumerator Measure(Report report)
    {
        // This driver takes sound at the pace of a real device.
        SDL3.SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
        AnimationsLoader.instance.animationsByID["heartbeat"].Watch();
        VideoPlayer video = MoviePlayer.Instance!.m_videoPlayer;
        yield return Wait.Until(() => video.Time > 1 || MoviePlayer.Instance.trouble.IsRunning);
        VideoFile movie = video.Movie ?? throw new InvalidOperationException("The movie does not play.");

        (int first, long start) = (video.Frame, Stopwatch.GetTimestamp());
        HashSet<int> shown = [];
        List<double> lags = [];
        while (Stopwatch.GetElapsedTime(start).TotalSeconds < PlayedSeconds)
        {
            yield return Wait.EndOfFrame;
            Gpu.GL.Finish();
            // Add lets a picture count once, however many screen frames show it. A picture for
            // which no sound time is known still counts as shown but gives no lag.
            if (video.Frame > first && shown.Add(video.Frame) && video.SoundTime is { } heard)
            {
                lags.Add(1000 * Math.Abs(heard - video.Frame / movie.FrameRate));
            }
        }

        // Without a single lag the result is NaN, and since NaN < 50 is false, the sound goal is
        // then missed.
        double rate = shown.Count / PlayedSeconds, lag = lags.Count == 0 ? double.NaN : lags.Max();
        // At 30 pictures a second the bar is 29.4, so 236 different pictures must be seen in the
        // eight seconds.
        report.Add("movie", $"{rate:F1} pictures a second at {movie.Height}p", $"all {movie.FrameRate:F0}",
            rate > 0.98 * movie.FrameRate);
        report.Add("movie sound", $"pictures at most {lag:F0} ms from it", "under 50 ms", lag < 50);

        List<double> seeks = [];
        foreach (double second in (double[])[31.9, 7.5, 43.2, 19.9, 0])
        {
            start = Stopwatch.GetTimestamp();
            video.Seek(second);
            yield return Wait.While(() => video.IsSeeking);
            yield return Wait.EndOfFrame;
            seeks.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        report.AddTime("movie seek", seeks.Max(), $"{Report.Median(seeks):F0} ms, at most {seeks.Max():F0}", 500);
        MoviePlayer.Instance.Exit();
        yield return ApplicationBench.Pause(1);
        int left = Process.GetProcessesByName("ffmpeg").Length;
        report.Add("movie decoders", $"{left} ffmpeg processes on this machine afterwards", "none", left == 0);
    }
}
