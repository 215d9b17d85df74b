using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;

namespace Stage;

/// <summary>
/// Threads that stand by for work within a frame. The thread pool wakes its own one after the other, and by the time all are up
/// such work is done.
/// </summary>
internal static class Crew
{
    /// <summary>Waking more would take longer than they save.</summary>
    private const int MostHelpers = 15;

    private static readonly ConcurrentQueue<Action> Calls = [];
    private static readonly AutoResetEvent[] Bells = Hire(Math.Min(Environment.ProcessorCount - 1, MostHelpers));

    /// <summary>Does the work for every number below the count, on all cores, and returns once all is done.</summary>
    public static void ForEach(int count, Action<int> work)
    {
        (int next, int done, Exception? failure) = (0, 0, null);
        void Help()
        {
            for (int number = Interlocked.Increment(ref next); number <= count; number = Interlocked.Increment(ref next))
            {
                try
                {
                    work(number - 1);
                }
                catch (Exception exception)
                {
                    failure = exception;
                }

                Interlocked.Increment(ref done);
            }
        }

        foreach (AutoResetEvent bell in Bells.AsSpan(0, Math.Clamp(count - 1, 0, Bells.Length)))
        {
            Calls.Enqueue(Help);
            bell.Set();
        }

        Help();
        SpinWait wait = default;
        while (Volatile.Read(ref done) < count)
        {
            wait.SpinOnce(sleep1Threshold: -1);
        }

        if (failure is not null)
        {
            ExceptionDispatchInfo.Throw(failure);
        }
    }

    private static AutoResetEvent[] Hire(int count)
    {
        AutoResetEvent[] bells = [.. Enumerable.Range(0, count).Select(_ => new AutoResetEvent(false))];
        Array.ForEach(bells, bell => new Thread(() => Answer(bell)) { IsBackground = true, Name = "Crew" }.Start());
        return bells;
    }

    private static void Answer(AutoResetEvent bell)
    {
        while (bell.WaitOne())
        {
            while (Calls.TryDequeue(out Action? call))
            {
                call();
            }
        }
    }
}
