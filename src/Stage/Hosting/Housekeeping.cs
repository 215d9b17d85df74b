using SkiaSharp;

namespace Stage.Hosting;

/// <summary>
/// Gives memory back to the system while the user rests. The garbage collector, the C library and the driver each keep
/// the most that they ever needed, and together that is as much again as the program uses. Tidying holds up a frame for a
/// tenth of a second and slows the next picture, so it waits for a rest that is likely to last, and for enough to gain.
/// </summary>
public static class Housekeeping
{
    private const double RestBefore = 3.5;

    /// <summary>More than turning the body takes again after each tidying.</summary>
    private const long MuchToGain = 160 << 20;

    private const long LittleToGain = 24 << 20;

    /// <summary>Above this resident size even a little is worth it, unless the window is so large that it never suffices.</summary>
    private const long Large = 670L << 20;

    /// <summary>Of the collector's memory, since it last compacted everything.</summary>
    private const long MuchGrowth = 40 << 20;

    /// <summary>Skia keeps smaller copies of the bitmaps that it has drawn; this is enough for several screens of them.</summary>
    private const long MostForSmallerCopies = 12 << 20;

    /// <summary>Of pictures, since the last collection that looked for dropped ones: several screens of thumbnails.</summary>
    private const long ManyPixels = 48 << 20;

    private const long TooManyPixels = 4 * ManyPixels;

    /// <summary>In bytes: a third of what the collector lets pile up before it interrupts a click for it.</summary>
    private const long MuchYoungGarbage = 2 << 20;

    /// <summary>In seconds. A tab has opened by then, and a list stands still.</summary>
    private const double ShortRest = 0.2;

    private static readonly Followers tidyingFollowers = new();

    private static long newPixels;
    private static long allocatedBefore;
    private static long residentAfterLast;
    private static long managedAfterLast;
    private static bool isResting;

    // Buffers of sizes that the window had before are seldom of use again.
    static Housekeeping() => Screen.Resized += () => residentAfterLast = 0;

    /// <summary>Whoever keeps something large only in case it is wanted again lets go of it now.</summary>
    public static event Action? Tidying
    {
        add => tidyingFollowers.Add(value);
        remove => tidyingFollowers.Remove(value);
    }

    /// <summary>
    /// For a moment that a tenth of a second more does not lengthen noticeably, such as the end of a load. Loading leaves much
    /// garbage among what lasts, where the collector would not look for minutes.
    /// </summary>
    public static void CompactAfterLoad()
    {
        if (GC.GetTotalMemory(forceFullCollection: false) - managedAfterLast > MuchGrowth)
        {
            Compact();
        }
    }

    /// <summary>
    /// The collector does not see the pixels of a picture, and so no reason to free dropped ones. Told of them, it would collect
    /// at once, and the first time after a while that can hold up three frames.
    /// </summary>
    internal static void NotePixels(int bytes) => Interlocked.Add(ref newPixels, bytes);

    /// <summary>Has the collector do in short rests what it would otherwise do in the middle of an answer.</summary>
    /// <param name="rest">Seconds since anything was touched, drawn or loaded.</param>
    internal static void Collect(double rest)
    {
        if (Interlocked.Read(ref newPixels) > (rest > ShortRest ? ManyPixels : TooManyPixels))
        {
            Interlocked.Exchange(ref newPixels, 0);
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Default, blocking: false);
        }

        if (rest > ShortRest && GC.GetTotalAllocatedBytes() is var allocated && allocated - allocatedBefore > MuchYoungGarbage)
        {
            allocatedBefore = allocated;
            GC.Collect(0);
        }
    }

    internal static void LimitCaches() => SKGraphics.SetResourceCacheTotalByteLimit(MostForSmallerCopies);

    /// <param name="rest">Seconds since anything was touched, drawn or loaded.</param>
    internal static void Continue(double rest)
    {
        bool wasResting = isResting;
        isResting = rest >= RestBefore;
        if (isResting && !wasResting && Environment.WorkingSet is var resident
            && resident - residentAfterLast > (resident > Large && residentAfterLast < Large ? LittleToGain : MuchToGain))
        {
            GiveBackAll();
        }
    }

    internal static void GiveBackAll()
    {
        Array.ForEach(tidyingFollowers.Current, letGo => letGo());
        if (Gpu.IsSoftware)
        {
            SceneRenderer.ReleaseUnused();
        }

        // What the collection finds dead lets go of its native memory only in its finalizer.
        Compact();
        GC.WaitForPendingFinalizers();
        GpuObject.Tidy();
        SKGraphics.PurgeResourceCache();
        CLibrary.ReturnFreedMemory();
        residentAfterLast = Environment.WorkingSet;
    }

    private static void Compact()
    {
        Interlocked.Exchange(ref newPixels, 0);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        managedAfterLast = GC.GetTotalMemory(forceFullCollection: false);
    }
}
