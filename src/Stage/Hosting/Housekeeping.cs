using SkiaSharp;

namespace Stage.Hosting;

/// <summary>
/// Gives memory back to the system while the user rests. The garbage collector, the C library and the driver each keep
/// the most that they ever needed, and together that is as much again as the program uses.
/// </summary>
public static class Housekeeping
{
    private const long WorthGivingBack = 32 << 20;

    // The second holds up a frame for a tenth of a second or two, so it waits for a rest that is likely to last.
    private static readonly Chore[] chores =
    [
        new(RestBefore: 0.4, () => Task.Run(CLibrary.ReturnFreedMemory)),
        new(RestBefore: 3.5, GiveBackAll),
    ];

    /// <summary>Whoever keeps something large only in case it is wanted again lets go of it now.</summary>
    public static event Action? Tidying;

    /// <param name="rest">Seconds since anything was touched, drawn or loaded.</param>
    internal static void Continue(double rest)
    {
        foreach (Chore chore in chores)
        {
            chore.Consider(rest);
        }
    }

    internal static void GiveBackAll()
    {
        Tidying?.Invoke();
        if (Gpu.IsSoftware)
        {
            SceneRenderer.ReleaseUnused();
        }

        // What the collection finds dead lets go of its native memory only in its finalizer.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        GpuObject.Tidy();
        SKGraphics.PurgeResourceCache();
        CLibrary.ReturnFreedMemory();
    }

    /// <summary>Done once in a rest, and only if the program has grown since the least that it was after the last time.</summary>
    private sealed record Chore(double RestBefore, Action Work)
    {
        private long least;
        private bool isResting;

        public void Consider(double rest)
        {
            bool wasResting = isResting;
            isResting = rest >= RestBefore;
            if (isResting && !wasResting)
            {
                long resident = Environment.WorkingSet;
                if (resident > least + WorthGivingBack)
                {
                    Work();
                    resident = least = Environment.WorkingSet;
                }

                least = Math.Min(least, resident);
            }
        }
    }
}
