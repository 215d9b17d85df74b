using System.Runtime.InteropServices;

namespace Orvalis.Bench.Soak;

/// <summary>How long this thread has worked. What other programs take of the machine does not count, nor does waiting.</summary>
internal static partial class OwnTime
{
    private static readonly int clock = OperatingSystem.IsMacOS() ? 16 : 3;

    public static unsafe TimeSpan Now
    {
        get
        {
            long* time = stackalloc long[2];
            return OperatingSystem.IsWindows() || ReadClock(clock, time) != 0
                ? Environment.CpuUsage.TotalTime
                : new TimeSpan(time[0] * TimeSpan.TicksPerSecond + time[1] / TimeSpan.NanosecondsPerTick);
        }
    }

    /// <param name="time">Gets the seconds and the nanoseconds.</param>
    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static unsafe partial int ReadClock(int clock, long* time);
}
