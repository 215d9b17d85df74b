namespace Stage;

/// <summary>The times of the running frame, in seconds. They stand still while a frame runs.</summary>
public static class Clock
{
    public const float PhysicsStep = 1 / 60f;

    /// <summary>A stall longer than this does not count towards <see cref="Time"/>, so that movements are not skipped.</summary>
    public const float LongestFrame = 1 / 3f;

    private const float Smoothing = 0.2f;

    private static double time;
    private static double physicsTime;
    private static float frameTime;

    /// <summary>The time that movements and waits follow.</summary>
    public static float Time => (float)time;

    /// <summary>Time since the start, stalls included.</summary>
    public static double RealTime { get; private set; }

    /// <summary>How far <see cref="Time"/> has moved since the last frame; within a physics step, that step's length.</summary>
    public static float FrameTime => InPhysicsStep ? PhysicsStep : frameTime;

    public static float SmoothedFrameTime { get; private set; }

    public static long FrameCount { get; private set; }

    internal static double ExactTime => time;

    internal static bool InPhysicsStep { get; set; }

    /// <summary>The host waited for input before this frame, which so says nothing of how long the next will take.</summary>
    internal static bool HasDozed { get; set; }

    internal static void BeginFrame(double elapsed)
    {
        double counted = Math.Min(elapsed, LongestFrame);
        FrameCount++;
        RealTime += elapsed;
        time += counted;
        frameTime = (float)counted;
        if (!HasDozed)
        {
            SmoothedFrameTime = SmoothedFrameTime == 0 ? frameTime : float.Lerp(SmoothedFrameTime, frameTime, Smoothing);
        }
    }

    internal static bool TakePhysicsStep()
    {
        const double Step = 1 / 60.0;
        if (time - physicsTime < Step - 1e-6)
        {
            return false;
        }

        physicsTime += Step;
        return true;
    }

    internal static void Reset()
    {
        time = physicsTime = RealTime = 0;
        frameTime = SmoothedFrameTime = 0;
        FrameCount = 0;
        HasDozed = false;
    }
}
