using System.Collections.Concurrent;

namespace Stage.Hosting;

/// <summary>
/// A windowless host on one thread of its own, open until the process ends. It serves callers that cannot promise to
/// stay on one thread, as tests cannot.
/// </summary>
public static class HostThread
{
    private static readonly BlockingCollection<Task> jobs = [];
    private static readonly Lock starting = new();
    private static Thread? thread;

    /// <summary>
    /// Makes the calling thread the host's, and runs the program on another meanwhile. A tool wraps its work in this,
    /// once, because macOS gives graphics to the main thread only.
    /// </summary>
    public static void LendThisThread(Action program)
    {
        lock (starting)
        {
            thread = thread is null ? Thread.CurrentThread : throw new InvalidOperationException("The host has a thread.");
        }

        Task running = Task.Factory.StartNew(program, TaskCreationOptions.LongRunning);
        running.ContinueWith(_ => jobs.CompleteAdding(), TaskScheduler.Default);
        Serve();
        running.GetAwaiter().GetResult();
    }

    /// <summary>Runs the work there and waits for it; what it throws is thrown here.</summary>
    public static void Run(Action work) => Run(() =>
    {
        work();
        return true;
    });

    public static T Run<T>(Func<T> work)
    {
        if (Thread.CurrentThread == StartedThread())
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

    private static Thread StartedThread()
    {
        lock (starting)
        {
            if (thread is null)
            {
                thread = new Thread(Serve) { IsBackground = true, Name = "Windowless host" };
                thread.Start();
            }

            return thread;
        }
    }

    private static void Serve()
    {
        foreach (Task job in jobs.GetConsumingEnumerable())
        {
            job.RunSynchronously(TaskScheduler.Default);
        }
    }
}
