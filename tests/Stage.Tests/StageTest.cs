namespace Stage.Tests;

/// <summary>Gives a test an empty world, a clock to move and the log to read.</summary>
public abstract class StageTest : IDisposable
{
    protected StageTest()
    {
        World.Clear();
        Log.Output = TextWriter.Null;
        Log.Written += Remember;
    }

    protected List<LogEntry> Logged { get; } = [];

    protected IEnumerable<string> Errors => Logged.Where(entry => entry.Level == LogLevel.Error).Select(entry => entry.Message);

    public virtual void Dispose()
    {
        World.Clear();
        Log.Written -= Remember;
        GC.SuppressFinalize(this);
    }

    /// <summary>Runs frames at 60 a second.</summary>
    protected static void RunFrames(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            Frame.Run(1 / 60.0);
        }
    }

    private void Remember(LogEntry entry)
    {
        lock (Logged)
        {
            Logged.Add(entry);
        }
    }

    /// <summary>Runs frames while other threads work, until it holds.</summary>
    protected static void RunUntil(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            RunFrames();
            return condition();
        },
        TimeSpan.FromMinutes(2)));
}
