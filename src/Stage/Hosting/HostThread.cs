using System.Collections.Concurrent;

namespace Stage.Hosting;

/// <summary>
/// A windowless host on one thread of its own, open until the process ends. It serves callers that cannot promise to
/// stay on one thread, as tests cannot.
/// </summary>
public static class HostThread
{
    private static readonly BlockingCollection<Task> jobs = [];
    private static readonly Thread thread = new(Serve) { IsBackground = true, Name = "Windowless host" };

    static HostThread() => thread.Start();

    /// <summary>Runs the work there and waits for it; what it throws is thrown here.</summary>
    public static void Run(Action work) => Run(() =>
    {
        work();
        return true;
    });

    public static T Run<T>(Func<T> work)
    {
        if (Thread.CurrentThread == thread)
        {
            return work();
        }

        var job = new Task<T>(() =>
        {
            if (!Host.IsOpen)
            {
                Host.Open(new HostOptions { Windowless = true });
            }

            return work();
        });
        jobs.Add(job);

        // Waiting on the task itself could run it on this thread.
        ((IAsyncResult)job).AsyncWaitHandle.WaitOne();
        return job.GetAwaiter().GetResult();
    }

    private static void Serve()
    {
        foreach (Task job in jobs.GetConsumingEnumerable())
        {
            job.RunSynchronously(TaskScheduler.Default);
        }
    }
}
