using System.Collections;

namespace Stage;

/// <summary>
/// Work that is spread over frames, written as an iterator. It may yield null (next frame), a <see cref="Wait"/>,
/// another iterator (run in its place, from now to its end) or a started routine (go on the moment that one ends).
/// An error is logged and ends it together with those that wait for it.
/// </summary>
public sealed class Routine
{
    private readonly Component host;
    private readonly Stack<IEnumerator> nested = [];
    private List<Routine>? followers;
    private bool isStepping;

    private Routine(Component host) => this.host = host;

    public bool IsRunning { get; private set; }

    public bool HasFailed { get; private set; }

    internal Wait? Waiting { get; private set; }

    /// <summary>Ends it where it stands; its <c>finally</c> blocks run. Whoever waits for it goes on.</summary>
    public void Stop()
    {
        if (!IsRunning)
        {
            return;
        }

        IsRunning = false;
        Waiting = null;
        host.Routines!.Remove(this);
        if (!isStepping)
        {
            Unwind();
        }
    }

    internal static Routine Start(Component host, IEnumerator steps)
    {
        var routine = new Routine(host);
        if (!host.IsOnLiveObject())
        {
            Log.Info($"A routine was not started: {host} is inactive.");
            return routine;
        }

        (host.Routines ??= []).Add(routine);
        routine.nested.Push(steps);
        routine.IsRunning = true;
        routine.Resume();
        return routine;
    }

    /// <summary>Goes on if its wait is over, and says whether it is still held by that same wait.</summary>
    internal bool StillWaits()
    {
        try
        {
            if (Waiting is { IsOver: false })
            {
                return true;
            }
        }
        catch (Exception error)
        {
            Fail(error);
        }

        Resume();
        return false;
    }

    private void Resume()
    {
        Waiting = null;
        isStepping = true;
        try
        {
            while (IsRunning && Waiting is null)
            {
                Step();
            }
        }
        catch (Exception error)
        {
            Fail(error);
        }

        isStepping = false;
        if (!IsRunning)
        {
            Unwind();
            ReleaseFollowers();
        }
    }

    private void Step()
    {
        IEnumerator current = nested.Peek();
        if (!current.MoveNext())
        {
            nested.Pop();
            if (nested.Count == 0)
            {
                Stop();
            }
        }
        else if (current.Current is IEnumerator inner)
        {
            nested.Push(inner);
        }
        else if (IsRunning)
        {
            Begin(current.Current switch
            {
                null => Wait.NextFrame,
                Wait wait => wait,
                Routine other => new Wait.RoutineWait(other, sharesFailure: true),
                var unknown => throw new InvalidOperationException($"a {unknown.GetType().Name} cannot be waited for"),
            });
        }
    }

    private void Begin(Wait wait)
    {
        if (wait.CanBeSkipped && wait.IsOver)
        {
            ShareFailure(wait);
            return;
        }

        Waiting = wait;
        Scheduler.Add(this, wait);
        if (wait is Wait.RoutineWait { Routine: var other })
        {
            (other.followers ??= []).Add(this);
        }
    }

    private void ShareFailure(Wait wait)
    {
        if (wait is Wait.RoutineWait { SharesFailure: true, Routine.HasFailed: true })
        {
            HasFailed = true;
            Stop();
        }
    }

    private void Fail(Exception error)
    {
        Log.Error($"A routine of {host} failed", error);
        HasFailed = true;
        Stop();
    }

    private void ReleaseFollowers()
    {
        List<Routine> released = followers ?? [];
        followers = null;
        foreach (Routine follower in released)
        {
            if (follower.Waiting is Wait.RoutineWait wait && wait.Routine == this)
            {
                follower.ShareFailure(wait);
                follower.Resume();
            }
        }
    }

    private void Unwind()
    {
        while (nested.TryPop(out IEnumerator? steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception error)
            {
                Log.Error($"A routine of {host} failed while it ended", error);
            }
        }
    }
}
