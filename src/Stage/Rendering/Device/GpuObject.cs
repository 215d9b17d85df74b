using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>Holds graphics memory, and gives it back even when its owner was only dropped and never disposed.</summary>
internal abstract class GpuObject : IDisposable
{
    private static readonly ConcurrentQueue<GpuObject> abandoned = [];
    private static GL? currentContext;
    private static int liveCount;

    private GL? context = Gpu.Gl;

    protected GpuObject() => liveCount++;

    ~GpuObject() => abandoned.Enqueue(this);

    /// <summary>Everything that was made in the earlier context has gone with it.</summary>
    public static event Action? ContextLost;

    /// <summary>How many hold memory now.</summary>
    public static int LiveCount => liveCount;

    public bool IsUsable => context is not null && context == currentContext;

    /// <summary>Comes before any drawing. Finalizers run on a thread that has no context, so their work is done here.</summary>
    public static void Tidy()
    {
        if (currentContext != Gpu.Gl)
        {
            currentContext = Gpu.Gl;
            ContextLost?.Invoke();
        }

        while (abandoned.TryDequeue(out GpuObject? found))
        {
            found.Dispose();
        }
    }

    public void Dispose()
    {
        if (context is null)
        {
            return;
        }

        if (Gpu.IsReady && context == Gpu.Gl)
        {
            Delete(context);
        }

        context = null;
        liveCount--;
        GC.SuppressFinalize(this);
    }

    protected abstract void Delete(GL gl);
}
