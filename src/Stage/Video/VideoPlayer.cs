using static System.FormattableString;

namespace Stage.Video;

/// <summary>
/// Plays an MP4 or WebM file into a texture. ffmpeg decodes it in processes of its own, so a hostile file cannot take ours
/// down. The picture follows the sound, or the frame's clock where there is none. Switching it off closes the movie.
/// </summary>
[System.Diagnostics.CodeAnalysis.SuppressMessage("Design", "CA1001", Justification = "Close disposes, and OnDisable calls it.")]
public sealed class VideoPlayer : Component
{
    /// <summary>Pictures may end this much before the file does, as they do where the sound is longer.</summary>
    private const double ShortfallSeconds = 1;

    private CancellationTokenSource? probing;
    private DecodedPieces? pictures;
    private VideoSound? sound;
    private double soundBeginsAt;
    private double lastRealTime;
    private int nextFrame;
    private bool isWaiting;

    /// <summary>The first picture is in <see cref="Texture"/>.</summary>
    public event Action? Prepared;

    /// <summary>With the reason. The movie is closed by then.</summary>
    public event Action<string>? Failed;

    public event Action? Ended;

    /// <summary>The picture of the new place is in <see cref="Texture"/>.</summary>
    public event Action? SeekCompleted;

    /// <summary>None until it is prepared.</summary>
    public VideoFile? Movie { get; private set; }

    public Texture? Texture { get; private set; }

    /// <summary>The one that the texture shows.</summary>
    public int Frame { get; private set; }

    /// <summary>In seconds.</summary>
    public double Time { get; private set; }

    public bool IsPlaying { get; private set; }

    public bool IsSeeking { get; private set; }

    /// <summary>The moment of the movie that the device has reached; nothing without sound.</summary>
    public double? SoundTime => soundBeginsAt + sound?.SecondsHeard;

    public bool IsMuted
    {
        get;
        set
        {
            field = value;
            TellSound();
        }
    }

    /// <summary>Closes what was open. <see cref="Prepared"/> or <see cref="Failed"/> follows in a later frame.</summary>
    public void Prepare(string path)
    {
        Close();
        CancellationToken cancel = (probing = new CancellationTokenSource()).Token;
        Background.Run(() => TryProbe(path, cancel), found =>
        {
            if (cancel.IsCancellationRequested)
            {
                return false;
            }

            if (found.Movie is not { } movie)
            {
                Fail(found.Failure);
                return false;
            }

            (Movie, Texture) = (movie, new Texture(movie.Width, movie.Height));
            Decode(movie, 0, () => Prepared?.Invoke());
            return true;
        });
    }

    public void Play()
    {
        (IsPlaying, lastRealTime) = (Movie is not null, Clock.RealTime);
        TellSound();
    }

    public void Pause()
    {
        IsPlaying = false;
        TellSound();
    }

    /// <summary>Of several seeks in a row only the last one completes.</summary>
    public void Seek(double seconds)
    {
        if (Movie is { } movie)
        {
            Decode(movie, (int)Math.Clamp(Math.Round(seconds * movie.FrameRate), 0, movie.FrameCount - 1), () =>
                SeekCompleted?.Invoke());
        }
    }

    public void Close()
    {
        probing?.Cancel();
        probing?.Dispose();
        StopDecoding();
        (probing, Movie, Texture, Frame, Time, IsPlaying) = (null, null, null, 0, 0, false);
    }

    protected override void OnDisable() => Close();

    protected override void OnQuit() => Close();

    protected override void OnUpdate()
    {
        double passed = Clock.RealTime - lastRealTime;
        lastRealTime = Clock.RealTime;
        if (!IsPlaying || IsSeeking || Movie is not { } movie || pictures is not { } source)
        {
            return;
        }

        // The frame's clock waits for a slow decoder. The sound does not, and pictures are dropped to catch up with it.
        sound?.TopUp();
        Time = SoundTime ?? (isWaiting ? Time : Time + Math.Min(passed, Clock.LongestFrame));
        int due = (int)(Time * movie.FrameRate + 1e-6);
        while (nextFrame <= due && source.TryTake(ShowPicture))
        {
        }

        if (nextFrame > due)
        {
            return;
        }

        if (!source.IsOver)
        {
            WaitFor(source, null, () => { });
        }
        else if (source.Failure is { } failure && nextFrame / movie.FrameRate < movie.Seconds - ShortfallSeconds)
        {
            Fail(failure);
        }
        else if (SoundTime is null)
        {
            Pause();
            Ended?.Invoke();
        }
    }

    private static (VideoFile? Movie, string Failure) TryProbe(string path, CancellationToken cancel)
    {
        try
        {
            return (VideoFile.Probe(path, cancel), "");
        }
        catch (IOException error)
        {
            return (null, error.Message);
        }
    }

    private void Decode(VideoFile movie, int frame, Action whenShown)
    {
        pictures?.Dispose();
        isWaiting = false;

        // A little early, so that rounding never skips the frame that is meant.
        double from = Math.Max(0, (frame - 0.25) / movie.FrameRate);
        string[] input =
            ["-nostdin", .. VideoFile.Limits, "-threads", "2", "-ss", Invariant($"{from:F4}"), "-i", "file:" + movie.Path];
        string[] rest = ["-t", Invariant($"{movie.Seconds - from:F4}")];
        string filters = Invariant($"fps={movie.FrameRate:F6}:start_time=0,scale={movie.Width}:{movie.Height}");
        DecodedPieces source = pictures = new(
            [.. input, "-map", "0:v:0", "-vf", filters, .. rest, "-pix_fmt", "rgba", "-f", "rawvideo", "-"],
            4 * movie.Width * movie.Height, piecesAhead: 4);
        if (movie.HasSound)
        {
            BeginSound(
            [
                .. input, "-map", "0:a:0", "-af", Invariant($"aresample={VideoSound.SampleRate}:async=1"), .. rest,
                "-ac", Invariant($"{VideoSound.Channels}"), "-f", "f32le", "-",
            ]);
        }

        (nextFrame, Time, soundBeginsAt, IsSeeking) = (frame, frame / movie.FrameRate, from, true);
        WaitFor(source, sound, () =>
        {
            // A seek may land behind the last picture; the movie then ends as soon as it plays.
            if (!source.TryTake(ShowPicture) && (frame == 0 || source.Failure is not null))
            {
                Fail(source.Failure ?? "The file gave no picture.");
                return;
            }

            IsSeeking = false;
            TellSound();
            whenShown();
        });
    }

    private void BeginSound(string[] decoding)
    {
        if (sound is null)
        {
            sound = VideoSound.Open(decoding);
        }
        else
        {
            sound.Restart(decoding);
        }
    }

    private void WaitFor(DecodedPieces source, VideoSound? withSound, Action then)
    {
        if (isWaiting)
        {
            return;
        }

        isWaiting = true;
        Background.Run(() => source.WaitForNews() && withSound?.WaitForNews() != false, hasAnswered =>
        {
            if (source == pictures)
            {
                isWaiting = false;
                (hasAnswered ? then : () => Fail("The decoder does not answer."))();
            }

            return hasAnswered;
        });
    }

    private void ShowPicture(ReadOnlySpan<byte> pixels)
    {
        if (pixels.Length == Texture!.Pixels.Length)
        {
            Texture.Overwrite(pixels);
            Frame = nextFrame++;
        }
    }

    private void TellSound()
    {
        // While seeking, another thread is waiting to see the first of the sound.
        if (!IsSeeking)
        {
            sound?.TopUp();
            sound?.Follow(IsPlaying, IsMuted);
        }
    }

    private void StopDecoding()
    {
        pictures?.Dispose();
        sound?.Dispose();
        (pictures, sound, isWaiting, IsSeeking) = (null, null, false, false);
    }

    private void Fail(string reason)
    {
        Close();
        Failed?.Invoke(reason);
    }
}
