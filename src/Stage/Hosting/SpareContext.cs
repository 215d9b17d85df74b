using SDL;
using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>
/// Draws on another thread, in a context that shares nothing with the host's. All that the host gains by it is what the
/// driver keeps in its cache of compiled shaders.
/// </summary>
internal sealed unsafe class SpareContext : IDisposable
{
    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;
    private readonly Task work;
    private volatile bool isCancelled;

    /// <summary>Where the system gives no second context, the steps are left undone.</summary>
    /// <param name="steps">They must touch nothing of the world, and dispose every graphics object that they make.</param>
    public SpareContext(IReadOnlyList<Action> steps)
    {
        SDL_GLContextState* hosts = SDL_GL_GetCurrentContext();
        window = SDL_CreateWindow("", 1, 1, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        context = window is null ? null : SDL_GL_CreateContext(window);
        SDL_GL_MakeCurrent(Window.Handle, hosts);
        work = context is null ? Task.CompletedTask : Task.Factory.StartNew(() => Run(steps), TaskCreationOptions.LongRunning);

        // The driver must not be unloaded while it compiles.
        AppDomain.CurrentDomain.ProcessExit += Stop;
    }

    public bool IsDone => work.IsCompleted;

    /// <summary>Waits for the step that is under way, and leaves out the rest.</summary>
    public void Dispose()
    {
        AppDomain.CurrentDomain.ProcessExit -= Stop;
        Stop(this, EventArgs.Empty);
        SDL_DestroyWindow(window);
    }

    private void Stop(object? sender, EventArgs unused)
    {
        isCancelled = true;
        work.Wait();
    }

    private void Run(IReadOnlyList<Action> steps)
    {
        try
        {
            Gpu.IsSpareThread = SDL_GL_MakeCurrent(window, context);
            foreach (Action step in steps.TakeWhile(_ => Gpu.IsSpareThread && !isCancelled))
            {
                step();
            }
        }
        catch (Exception error)
        {
            Log.Error($"Shaders could not be compiled ahead: {error}");
        }
        finally
        {
            SDL_GL_DestroyContext(context);
        }
    }
}
