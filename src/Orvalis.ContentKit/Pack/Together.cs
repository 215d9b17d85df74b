using System.Runtime.ExceptionServices;

namespace Orvalis.ContentKit.Pack;

/// <summary>
/// Does several things at once, starting them in their order. When some fail, the error of the first in the list comes out as
/// itself. The threads are not the pool's: jobs wait for each other, and a pool full of waiting threads stands still for seconds.
/// </summary>
public static class Together
{
    public static void Run(params IEnumerable<Action> jobs) => ForEach([.. jobs], job => job());

    /// <param name="threads">One for each core unless said.</param>
    public static void ForEach<T>(IReadOnlyList<T> items, Action<T> work, int? threads = null)
    {
        var errors = new Exception?[items.Count];
        int taken = -1;
        OnThreads(Math.Min(threads ?? Environment.ProcessorCount, items.Count), () =>
        {
            while (Interlocked.Increment(ref taken) is var index && index < items.Count)
            {
                try
                {
                    work(items[index]);
                }
                catch (Exception error)
                {
                    errors[index] = error;
                    Interlocked.Exchange(ref taken, items.Count);
                }
            }
        });
        if (errors.FirstOrDefault(error => error is not null) is { } first)
        {
            ExceptionDispatchInfo.Throw(Unwrapped(first));
        }
    }

    internal static void OnThreads(int count, Action work) =>
        Task.WaitAll(Enumerable.Range(0, count).Select(_ => Task.Factory.StartNew(work, TaskCreationOptions.LongRunning)));

    /// <summary>A parallel loop within a job wraps what went wrong in it.</summary>
    internal static Exception Unwrapped(Exception error) => error is AggregateException all ? all.Flatten().InnerExceptions[0] : error;
}
