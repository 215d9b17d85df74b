using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Stage.Hosting;

/// <summary>
/// On Windows no frame runs while the user drags an edge of the window. Until it is let go, the last picture is stretched to the window's
/// size.
/// </summary>
internal static unsafe class LiveResize
{
    public static void Install()
    {
        if (Window.Exists && OperatingSystem.IsWindows())
        {
            SDL3.SDL_AddEventWatch(&Follow, 0);
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Follow(nint nothing, SDL_Event* happened)
    {
        int width, height;
        if (happened->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && Window.Exists
            && SDL3.SDL_GetWindowSizeInPixels(Window.Handle, &width, &height) && (width, height) != (Screen.Width, Screen.Height))
        {
            Presenter.CopyToWindow(width, height);
        }

        return true;
    }
}
