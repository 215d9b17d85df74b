namespace Stage.Audio;

/// <summary>
/// Plays one clip at a time. It keeps time by <see cref="Clock.RealTime"/>, so it behaves the same with and without a
/// sound device. Switching it or its object off stops the sound.
/// </summary>
public sealed class AudioSource : Component
{
    /// <summary>A device that had to wake up first is behind our clock; letting go of it at once would cut off the end.</summary>
    private const double DeviceGrace = 1;

    private double startsAt;
    private double endsAt = double.NegativeInfinity;

    /// <summary>The last sound, a clip's or a movie's, found no device to play on.</summary>
    public static bool DeviceIsMissing { get; internal set; }

    /// <summary>Setting another clip stops the one that plays.</summary>
    public AudioClip? Clip
    {
        get;
        set
        {
            if (field != value)
            {
                Stop();
                field = value;
            }
        }
    }

    /// <summary>A muted clip runs on unheard.</summary>
    public bool IsMuted
    {
        get;
        set
        {
            field = value;
            Speakers.FollowMute(this);
        }
    }

    public bool IsPlaying => Clock.RealTime < endsAt;

    /// <summary>Seconds into the clip; 0 when it is not playing.</summary>
    public float Position => IsPlaying ? (float)(Clock.RealTime - startsAt) : 0;

    /// <summary>Starts the clip anew. Without a clip, or while switched off, nothing happens.</summary>
    public void Play(float fromSeconds = 0)
    {
        if (Clip is null || !IsRunning)
        {
            return;
        }

        fromSeconds = Math.Clamp(fromSeconds, 0, Clip.Length);
        startsAt = Clock.RealTime - fromSeconds;
        endsAt = startsAt + Clip.Length;
        Speakers.Start(this, Clip, fromSeconds);
    }

    public void Stop()
    {
        endsAt = double.NegativeInfinity;
        Speakers.Stop(this);
    }

    protected override void OnUpdate()
    {
        if (Clock.RealTime > endsAt + DeviceGrace)
        {
            Stop();
        }
    }

    protected override void OnDisable() => Stop();
}
