using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Orvalis.Bench;

/// <summary>The least program with a window: the runtime, SDL, an OpenGL context and one empty picture.</summary>
internal static unsafe class BareWindow
{
    /// <summary>The argument that makes the bench be this program.</summary>
    public const string Mode = "bare-window";

    private const string ShownMessage = "shown";

    public static int Run()
    {
        if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null or "")
        {
            // As the program does: trying the other driver first prints errors.
            SDL_SetHint("SDL_VIDEO_DRIVER", "x11");
        }

        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 4);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_Window* window = SDL_CreateWindow("Yardstick", 1280, 800, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        if (window is null || SDL_GL_CreateContext(window) is null)
        {
            return 1;
        }

        var gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        gl.ClearColor(1, 1, 1, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        SDL_GL_SwapWindow(window);
        gl.Finish();
        Console.WriteLine(ShownMessage);
        return 0;
    }

    /// <summary>Milliseconds from the start of such a process to its picture; not a number without a display.</summary>
    public static double Time()
    {
        string[] arguments = [typeof(BareWindow).Assembly.Location, Mode];
        long start = Stopwatch.GetTimestamp();
        using Process program = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true })!;
        bool isShown = program.StandardOutput.ReadLine() == ShownMessage;
        double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        program.WaitForExit();
        return isShown ? time : double.NaN;
    }
}
