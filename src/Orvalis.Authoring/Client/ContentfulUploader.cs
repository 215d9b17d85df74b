namespace Orvalis.Authoring;

/// <summary>
/// The authoring tool: a client of the content service's management interface, and the batch jobs that use it. A job makes
/// one request at a time and reads the answer from the result slots, so only one job runs at a time.
/// </summary>
public sealed partial class ContentfulUploader(ToolSettings settings) : Component
{
    private double lastFrameBegan;
    private Routine? supervision;

    /// <summary>The clock's own frame time is capped, and so would stretch a budget on a slow machine.</summary>
    private double frameLength;

    /// <summary>Raised before the job's first step.</summary>
    public event Action<JobRun>? JobStarted;

    public event Action<JobRun>? JobEnded;

    public ToolSettings Configuration => settings;

    /// <summary>The job that is running, or else the last one.</summary>
    public JobRun Run { get; private set; } = new("") { IsOver = true };

    public bool IsBusy => !Run.IsOver;

    /// <summary>
    /// The answer to the last request for one thing. Absent after a failure, and when a query had no single hit.
    /// </summary>
    public JsonNode? currentJSON { get; private set; } = "";

    [Promised] public JsonNode? extraJSON { get; } = "";

    /// <summary>What the last listing gathered, or the hits of a query that had several.</summary>
    public List<JsonNode> currentJSONList { get; } = [];

    /// <summary>One entry for each row of the CSV file that was converted last.</summary>
    public List<JsonNode> currentCSVJSONList { get; } = [];

    [Promised] public Dictionary<string, string> currentStringDict { get; } = [];

    /// <summary>Tells "not found" from "not answered" when <see cref="currentJSON"/> is absent.</summary>
    public bool LastRequestFailed { get; private set; }

    public bool LastListIsIncomplete { get; private set; }

    /// <summary>Starts a job under the name of its method. While another one runs, it is refused.</summary>
    public void StartJob(Func<IEnumerator> job) => StartJob(job.Method.Name, job);

    /// <inheritdoc cref="StartJob(Func{IEnumerator})"/>
    public void StartJob(string name, Func<IEnumerator> job)
    {
        if (IsBusy)
        {
            Log.Error($"{name} was not started: {Run.Name} is still running.");
            return;
        }

        Run = new JobRun(name);
        JobStarted?.Invoke(Run);
        supervision = StartRoutine(Supervise(Run, job));
    }

    /// <summary>Ends the running job where it stands. What it has saved by then stays saved.</summary>
    public void CancelJob()
    {
        if (IsBusy)
        {
            Log.Warning(Run.StoppedBy = $"{Run.Name} was cancelled.");
            supervision?.Stop();
        }
    }

    protected override void OnUpdate() => (frameLength, lastFrameBegan) = (Clock.RealTime - lastFrameBegan, Clock.RealTime);

    private static IEnumerator Call(Func<IEnumerator> job)
    {
        yield return job();
    }

    private IEnumerator Supervise(JobRun run, Func<IEnumerator> job)
    {
        void Count(LogEntry entry) => run.Errors += entry.Level == LogLevel.Error ? 1 : 0;

        Log.Written += Count;
        try
        {
            yield return Guarded(Call(job));
        }
        finally
        {
            Log.Written -= Count;
            run.IsOver = true;
            JobEnded?.Invoke(run);
        }
    }

    /// <summary>An error at any depth ends all the steps that wait for it, and is told as a sentence.</summary>
    private IEnumerator Guarded(IEnumerator steps)
    {
        using var closing = steps as IDisposable;
        while (!Run.WasStopped && Advance(steps))
        {
            yield return steps.Current is IEnumerator inner ? Guarded(inner) : steps.Current;
        }
    }

    private bool Advance(IEnumerator steps)
    {
        try
        {
            return steps.MoveNext();
        }
        catch (Exception error) when (error is JobStoppedException or IOException or UnauthorizedAccessException)
        {
            Log.Error(Run.StoppedBy = error.Message);
        }
        catch (Exception error)
        {
            Run.StoppedBy = error.Message;
            Log.Error($"{Run.Name} failed", error);
        }

        return false;
    }

    /// <summary>Goes through a list and has the run's progress follow.</summary>
    private IEnumerable<T> Each<T>(IEnumerable<T> items)
    {
        List<T> all = [.. items];
        foreach ((int index, T item) in all.Index())
        {
            Run.Progress = (index, all.Count);
            yield return item;
        }

        Run.Progress = (all.Count, all.Count);
    }
}
