using System.Collections.Concurrent;

namespace Stage;

/// <summary>Runs work on other threads and hands its results to a later frame, ahead of that frame's input.</summary>
public static class Background
{
    private static ConcurrentQueue<Action> arrivals = new();
    private static int unfinished;

    /// <summary>Whether a result is still to come. A test that moves the clock lets real time pass meanwhile.</summary>
    public static bool IsBusy => unfinished > 0;

    /// <summary>Whether some result has not even arrived yet; one that has only waits for the next frame.</summary>
    internal static bool IsWorking => unfinished > arrivals.Count;

    /// <summary>The work must not touch scene objects.</summary>
    public static Pending<T> Run<T>(Func<T> work) => Run(work, result => result);

    /// <summary>As the other, with a last step that runs on the frame's thread and may build scene objects.</summary>
    public static Pending<TResult> Run<T, TResult>(Func<T> work, Func<T, TResult> finish)
    {
        var pending = new Pending<TResult>();
        ConcurrentQueue<Action> destination = arrivals;
        unfinished++;
        Task.Run(work).ContinueWith(task => destination.Enqueue(() =>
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
}
