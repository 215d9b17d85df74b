using System.Collections.Concurrent;

namespace Stage;

/// <summary>Runs work on other threads and hands its results to a later frame, ahead of that frame's input.</summary>
public static class Background
{
    private static readonly TaskScheduler twoAtATime =
        new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, maxConcurrencyLevel: 2).ConcurrentScheduler;

    private static ConcurrentQueue<Action> arrivals = new();
    private static int unfinished;

    /// <summary>Whether a result is still to come. A test that moves the clock lets real time pass meanwhile.</summary>
    public static bool IsBusy => unfinished > 0;

    /// <summary>Whether some result has not even arrived yet; one that has only waits for the next frame.</summary>
    internal static bool IsWorking => unfinished > arrivals.Count;

    /// <summary>The work must not touch scene objects.</summary>
    public static Pending<T> Run<T>(Func<T> work) => Run(work, result => result);

    /// <summary>As the other, with a last step that runs on the frame's thread and may build scene objects.</summary>
    public static Pending<TResult> Run<T, TResult>(Func<T> work, Func<T, TResult> finish) => Deliver(Task.Run(work), finish);

    /// <summary>For work that comes by the dozen, as thumbnails do: two run at a time, which leaves the frame its cores.</summary>
    public static Pending<T> RunInTurn<T>(Func<T> work) =>
        Deliver(Task.Factory.StartNew(work, CancellationToken.None, TaskCreationOptions.None, twoAtATime), result => result);

    /// <summary>From any thread: has the action run in the next frame.</summary>
    public static void Post(Action action) => arrivals.Enqueue(action);

    internal static void DeliverResults()
    {
        for (int left = arrivals.Count; left > 0 && arrivals.TryDequeue(out Action? action); left--)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Error("A result from another thread could not be taken", error);
            }
        }
    }

    // Work that is still running keeps the old queue, so its result never reaches the new world.
    internal static void Reset()
    {
        arrivals = new ConcurrentQueue<Action>();
        unfinished = 0;
    }

    private static Pending<TResult> Deliver<T, TResult>(Task<T> running, Func<T, TResult> finish)
    {
        var pending = new Pending<TResult>();
        ConcurrentQueue<Action> destination = arrivals;
        unfinished++;
        running.ContinueWith(task => destination.Enqueue(() =>
        {
            unfinished--;
            try
            {
                pending.Complete(finish(task.GetAwaiter().GetResult()));
            }
            catch (Exception error)
            {
                pending.Fail(error);
            }
        }), TaskScheduler.Default);
        return pending;
    }
}
