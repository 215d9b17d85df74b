namespace Orvalis.ContentKit.Pack;

/// <summary>Does several things at once. When some fail, the error of the first in the list comes out as itself.</summary>
public static class Together
{
    public static void Run(params IEnumerable<Action> jobs)
    {
        Task[] tasks = [.. jobs.Select(Task.Run)];
        Task.WhenAll(tasks).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing).GetAwaiter().GetResult();
        Array.ForEach(tasks, task => task.GetAwaiter().GetResult());
    }
}
