using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Stage.Rendering;

/// <summary>Holds graphics memory, and gives it back even when its owner was only dropped and never disposed.</summary>
internal abstract class GpuObject : IDisposable
{
    private static readonly ConcurrentQueue<GpuObject> abandoned = [];
    private static int closedContexts;

    private readonly int context = closedContexts;
    private bool isDisposed;

    static GpuObject() => Gpu.Closing += () => closedContexts++;

    ~GpuObject() => Dispose();

    public bool IsUsable => !isDisposed && context == closedContexts;

    /// <summary>Frees what was given up on threads that have no context, as the finalizer's.</summary>
    public static void Tidy()
    {
        while (abandoned.TryDequeue(out GpuObject? found))
        {
            found.DeleteIfThere();
        }
    }

    public void Dispose()
    {
        if (isDisposed)
        {
            return;
        }

        isDisposed = true;
        GC.SuppressFinalize(this);
        if (Gpu.IsAvailable)
        {
            DeleteIfThere();
        }
        else
        {
            abandoned.Enqueue(this);
        }
    }

    protected abstract void Delete(GL gl);

    private void DeleteIfThere()
    {
        if (context == closedContexts)
        {
            Delete(Gpu.GL);
        }
    }
}
