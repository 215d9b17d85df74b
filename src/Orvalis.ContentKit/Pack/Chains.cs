using System.Runtime.ExceptionServices;

namespace Orvalis.ContentKit.Pack;

/// <summary>
/// Does jobs that need each other's results, on every core. A job starts only when all that it needs is done, so no core waits
/// while there is other work; of those that can start, the one with the longest chain of work behind it goes first.
/// </summary>
public sealed class Chains<T> where T : notnull
{
    private readonly Dictionary<T, Job> jobs = [];
    private readonly PriorityQueue<Job, int> ready = new();
    private int left;
    private Exception? failure;

    /// <param name="needsOf">What it names is done too. There must be no circle.</param>
    /// <param name="costOf">A guess, in any unit.</param>
    public Chains(IEnumerable<T> goals, Func<T, IEnumerable<T>> needsOf, Func<T, int> costOf)
    {
        Job Add(T item)
        {
            if (!jobs.TryGetValue(item, out Job? job))
            {
                jobs[item] = job = new Job(item, costOf(item));
                foreach (T needed in needsOf(item).Distinct())
                {
                    Add(needed).Followers.Add(job);
                    job.Awaited++;
                }
            }

            return job;
        }

        goals.ToList().ForEach(goal => Add(goal));
        ready.EnqueueRange(jobs.Values.Where(job => job.Awaited == 0).Select(job => (job, -job.Chain)));
        left = jobs.Count;
    }

    public IEnumerable<T> Items => jobs.Keys;

    /// <summary>After an error no further job starts, and it comes out as itself.</summary>
    public void Run(Action<T> work)
    {
        Together.OnThreads(Math.Min(Environment.ProcessorCount, jobs.Count), () => Serve(work));
        if (failure is not null)
        {
            ExceptionDispatchInfo.Throw(Together.Unwrapped(failure));
        }
    }

    private void Serve(Action<T> work)
    {
        for (Job? job = Next(null); job is not null; job = Next(job))
        {
            try
            {
                work(job.Item);
            }
            catch (Exception error)
            {
                Interlocked.CompareExchange(ref failure, error, null);
            }
        }
    }

    private Job? Next(Job? done)
    {
        lock (ready)
        {
            if (done is not null)
            {
                left--;
                foreach (Job follower in done.Followers.Where(follower => --follower.Awaited == 0))
                {
                    ready.Enqueue(follower, -follower.Chain);
                }

                Monitor.PulseAll(ready);
            }

            while (ready.Count == 0 && left > 0 && failure is null)
            {
                Monitor.Wait(ready);
            }

            return left > 0 && failure is null ? ready.Dequeue() : null;
        }
    }

    private sealed class Job(T item, int cost)
    {
        private int? chain;

        public T Item => item;

        public List<Job> Followers { get; } = [];

        public int Awaited { get; set; }

        public int Chain => chain ??= cost + Followers.Select(follower => follower.Chain).DefaultIfEmpty().Max();
    }
}
