using System.Collections.Concurrent;
using Stage.Web;

namespace Orvalis.Bench.Soak;

/// <summary>Runs the frames of a soak, and ends it in the very frame in which the log complains.</summary>
internal sealed class Pace : IDisposable
{
    private readonly ConcurrentQueue<LogEntry> complaints = [];
    private readonly Stopwatch sinceLastFrame = Stopwatch.StartNew();
    private readonly bool inRealTime;

    public Pace(bool inRealTime)
    {
        this.inRealTime = inRealTime;
        Log.Written += Hear;
    }

    public double FrameSeconds { get; set; } = 1 / 60.0;

    /// <summary>Drawing is nearly all of a frame's cost on a software renderer.</summary>
    public int FramesToADrawing { get; init; } = 4;

    /// <summary>For whoever asks the application what it shows instead of looking.</summary>
    public bool DrawsNothing { get; init; }

    /// <summary>For whoever opens what is not sound, of which the log has to complain.</summary>
    public bool BearsComplaints { get; init; }

    /// <summary>The longest time for which this thread did not let the window answer. Whoever reads it may begin anew.</summary>
    public TimeSpan LongestFrame { get; set; }

    /// <summary>A frame is not over before its picture is complete.</summary>
    public bool TimesDrawing { get; init; }

    /// <summary>The clock stands still while the server is asked, however long that takes on this machine.</summary>
    public bool WaitsForServer { get; init; }

    public void Frames(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Run(FrameSeconds);
        }
    }

    public void Seconds(double seconds)
    {
        double end = Clock.RealTime + seconds;
        while (Clock.RealTime < end)
        {
            Frames();
        }
    }

    public void UntilTaken()
    {
        while (InputState.HasWaitingEvents)
        {
            Frames();
        }
    }

    /// <summary>One frame of this length, as on a machine that stalls.</summary>
    public void Run(double seconds)
    {
        Host.DrawsOnDemand = DrawsNothing || (!inRealTime && Clock.FrameCount % FramesToADrawing != 0);
        if (WaitsForServer && WebTransfer.AnyUnderWay)
        {
            seconds = 0;
            Thread.Sleep(1);
        }

        seconds = inRealTime ? WaitOut(seconds) : seconds;
        RunTimed(seconds);

        // Whatever loads is there in the next frame, on any machine: that makes a seed repeatable.
        if (!inRealTime && !SpinWait.SpinUntil(() => !Background.IsWorking, TimeSpan.FromMinutes(2)))
        {
            throw new SoakFailure("Work on another thread does not end.");
        }

        if (complaints.TryDequeue(out LogEntry complaint) && !BearsComplaints)
        {
            throw new SoakFailure($"The log complains: {complaint}\n{complaint.Exception?.StackTrace}".TrimEnd());
        }
    }

    public void Dispose() => Log.Written -= Hear;

    private void RunTimed(double seconds)
    {
        TimeSpan start = OwnTime.Now;
        Frame.Run(seconds);
        if (TimesDrawing)
        {
            Gpu.GL.Finish();
        }

        TimeSpan used = OwnTime.Now - start;
        LongestFrame = used > LongestFrame ? used : LongestFrame;
    }

    private double WaitOut(double seconds)
    {
        Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, seconds - sinceLastFrame.Elapsed.TotalSeconds)));
        double elapsed = sinceLastFrame.Elapsed.TotalSeconds;
        sinceLastFrame.Restart();
        return elapsed;
    }

    private void Hear(LogEntry entry)
    {
        if (entry.Level >= LogLevel.Warning)
        {
            complaints.Enqueue(entry);
        }
    }
}
