namespace Stage.Animation;

public enum WrapMode
{
    Once,
    Loop,
    PingPong,
}

/// <summary>
/// Holds one clip, a set of curves bound to properties, and plays it. The usual round is: clear, set curves that start
/// at the values reached, play, ask <see cref="IsPlaying"/> each frame. Deactivating the object stops it.
/// </summary>
public sealed class ClipPlayer : Component
{
    private static readonly List<ClipPlayer> playing = [];

    private readonly List<Track> tracks = [];
    private readonly List<(float Time, Action Action)> events = [];
    private long startFrame;
    private float eventsRaisedUpTo;

    public WrapMode Wrap { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>Seconds since it started; counts on past the end when it repeats.</summary>
    public float Time { get; private set; }

    public float Length { get; private set; }

    /// <summary>False from the moment the end values are in place, which callbacks and routines see in the next frame.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Whether any clip that will end by itself is playing.</summary>
    public static bool AnyMoving => playing.Exists(player => player.Wrap == WrapMode.Once);

    /// <summary>Adds a curve, or replaces the one that this property of this target has.</summary>
    public void SetCurve<T>(T target, AnimatedProperty<T> property, Curve curve)
        where T : class, IDestroyable
    {
        tracks.RemoveAll(track => track.Target == target && track.Property == property);
        tracks.Add(new Track(target, property, curve, value => property.Write(target, value)));
        Measure();
    }

    /// <summary>Sets a gentle curve from the value that the property has now.</summary>
    public void EaseTo<T>(T target, AnimatedProperty<T> property, float value, float seconds)
        where T : class, IDestroyable => SetCurve(target, property, Curve.Ease(property.Read(target), value, seconds));

    /// <summary>Has the action run whenever the clip passes that time.</summary>
    public void AddEvent(float time, Action action)
    {
        events.Add((time, action));
        Measure();
    }

    /// <summary>Removes all curves and events.</summary>
    public void Clear()
    {
        tracks.Clear();
        events.Clear();
        Length = 0;
    }

    /// <summary>Starts from the beginning. The first values are written in this frame, before it is drawn.</summary>
    public void Play()
    {
        if (!IsOnLiveObject())
        {
            return;
        }

        if (!IsPlaying)
        {
            playing.Add(this);
        }

        IsPlaying = true;
        Time = 0;
        eventsRaisedUpTo = float.NegativeInfinity;
        startFrame = Clock.FrameCount;
    }

    /// <summary>Values stay where they are.</summary>
    public void Stop()
    {
        if (IsPlaying)
        {
            IsPlaying = false;
            playing.Remove(this);
        }
    }

    /// <summary>Stops and puts the end values in place at once.</summary>
    public void Finish()
    {
        Stop();
        Sample(Length);
    }

    /// <summary>Writes the values of a moment, playing or not.</summary>
    public void Sample(float time)
    {
        for (int i = 0; i < tracks.Count; i++)
        {
            if (!tracks[i].Target.IsDestroyed)
            {
                tracks[i].Write(tracks[i].Curve.Evaluate(time));
            }
        }
    }

    internal static void AdvanceAll()
    {
        foreach (ClipPlayer player in playing.ToArray())
        {
            try
            {
                player.Advance();
            }
            catch (Exception error)
            {
                player.Stop();
                Log.Error($"The clip of \"{player.Owner}\" failed", error);
            }
        }
    }

    protected override void OnDisable() => Stop();

    private void Measure() => Length = tracks.Select(track => track.Curve.EndTime).Concat(events.Select(due => due.Time))
        .DefaultIfEmpty().Max();

    private void Advance()
    {
        if (!IsPlaying || !IsOnLiveObject())
        {
            Stop();
            return;
        }

        if (startFrame != Clock.FrameCount)
        {
            Time += Clock.FrameTime * Speed;
        }

        bool repeats = Wrap != WrapMode.Once && Length > 0;
        if (!repeats && Time >= Length - 1e-5f)
        {
            Time = Length;
            Stop();
        }

        Sample(!repeats ? Time : Wrap == WrapMode.Loop ? Maths.Repeat(Time, Length) : Maths.PingPong(Time, Length));
        RaiseEvents(repeats);
    }

    private void RaiseEvents(bool repeats)
    {
        (float from, float to) = (eventsRaisedUpTo, Time);
        eventsRaisedUpTo = to;
        float period = Wrap == WrapMode.PingPong ? 2 * Length : Length;
        foreach ((float time, Action action) in events.ToArray())
        {
            float latest = repeats ? time + MathF.Floor((to - time) / period) * period : time;
            if (latest >= time && latest > from && latest <= to)
            {
                action();
            }
        }
    }

    private sealed record Track(IDestroyable Target, object Property, Curve Curve, Action<float> Write);
}
