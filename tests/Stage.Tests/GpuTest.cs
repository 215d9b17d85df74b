namespace Stage.Tests;

/// <summary>For tests that draw: their body goes into <see cref="OnGpu"/>, where frames are really drawn.</summary>
public abstract class GpuTest : StageTest
{
    /// <summary>Runs the body on the thread of the windowless context, and clears the world there afterwards.</summary>
    protected static void OnGpu(Action body) => HostThread.Run(() =>
    {
        try
        {
            body();
        }
        finally
        {
            Host.DrawsOnDemand = false;
            World.Clear();
        }
    });
}
