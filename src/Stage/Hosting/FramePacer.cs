namespace Stage.Hosting;

/// <summary>
/// Says how long to sleep so that frames come at a given rate. It counts from plan to plan, so late wake-ups do not add up.
/// </summary>
internal sealed class FramePacer
{
    private double planned;

    /// <summary>Seconds to sleep before the next frame, given the time at which this one ended.</summary>
    public double SleepAfterFrame(double now, int framesPerSecond)
    {
        double period = 1.0 / framesPerSecond;
        planned += period;

        // Time lost to a slow frame is not made up for with a burst of quick ones.
        if (planned < now - period / 2)
        {
            planned = now;
        }

        return Math.Max(0, planned - now);
    }

    /// <summary>A frame that begins before its time does not make the next one late.</summary>
    public void StartAnew(double now) => planned = now;
}
