using SDL;
using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>The program's one window. Without one on screen, everything here is harmless and does nothing.</summary>
public static unsafe partial class Window
{
    private static SDL_GLContextState* context;
    private static bool wantsMaximised;
    private static bool isShown;

    /// <summary>Whether there is a real window, as opposed to a windowless host or none.</summary>
    public static bool Exists { get; private set; }

    public static string Title
    {
        get;
        set
        {
            field = value;
            if (Exists)
            {
                CLibrary.UseUtf8For(value);
                SDL_SetWindowTitle(Handle, value);
            }
        }
    } = "";

    /// <summary>
    /// The size when not maximised, in points (pixels divided by the display scale): the one to remember for the next
    /// start. A size that does not fit the display is cut down to it.
    /// </summary>
    public static (int Width, int Height) Size
    {
        get => RestoredSize;
        set
        {
            if (Exists)
            {
                Resize(value.Width, value.Height);
            }
        }
    }

    /// <summary>Of the display that the window is on, in pixels. Without a window, that of the surface drawn on.</summary>
    public static (int Width, int Height) DisplaySize
    {
        get
        {
            SDL_DisplayMode* mode = Exists ? SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(Handle)) : null;
            return mode == null
                ? (Screen.Width, Screen.Height)
                : ((int)(mode->w * mode->pixel_density), (int)(mode->h * mode->pixel_density));
        }
    }

    public static bool IsMaximised
    {
        get => isShown ? Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) : wantsMaximised;
        set
        {
            wantsMaximised = value;
            if (Exists)
            {
                _ = value ? SDL_MaximizeWindow(Handle) : SDL_RestoreWindow(Handle);
            }
        }
    }

    public static CursorShape Cursor
    {
        get;
        set
        {
            if (field != value && Exists)
            {
                SystemCursors.Show(value);
            }

            field = value;
        }
    }

    /// <summary>Keeps the display from going to sleep, as a playing movie should.</summary>
    public static bool KeepsScreenAwake
    {
        get;
        set
        {
            field = value;
            if (Exists)
            {
                _ = value ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
            }
        }
    }

    internal static SDL_Window* Handle { get; private set; }

    /// <summary>Pixels to one of the system's window units.</summary>
    internal static float PixelDensity { get; private set; } = 1;

    private static (int Width, int Height) RestoredSize { get; set; } = (1280, 800);

    /// <summary>Brings it to the front, also out of the task bar.</summary>
    public static void Raise()
    {
        if (Exists && isShown)
        {
            _ = Has(SDL_WindowFlags.SDL_WINDOW_MINIMIZED) && SDL_RestoreWindow(Handle);
            SDL_RaiseWindow(Handle);
        }
    }

    /// <summary>Sets the icon from RGBA bytes, top row first, alpha not multiplied in.</summary>
    public static void SetIcon(ReadOnlySpan<byte> pixels, int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfNotEqual(pixels.Length, width * height * 4);
        if (!Exists)
        {
            return;
        }

        fixed (byte* start = pixels)
        {
            const SDL_PixelFormat RedFirst = SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888;
            SDL_Surface* icon = SDL_CreateSurfaceFrom(width, height, RedFirst, (nint)start, width * 4);
            SDL_SetWindowIcon(Handle, icon);
            SDL_DestroySurface(icon);
        }
    }

    /// <summary>The window stays hidden until <see cref="Show"/>, so that the user never sees it empty or jumping.</summary>
    internal static void Create(HostOptions options)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 4);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_ALPHA_SIZE, 0);

        const SDL_WindowFlags Flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN
            | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        (int width, int height) = options.Windowless ? (16, 16) : (options.Width, options.Height);
        CLibrary.UseUtf8For(options.Title);
        Handle = SDL_CreateWindow(options.Title, width, height, Flags);
        context = Handle is null ? null : SDL_GL_CreateContext(Handle);
        if (context is null)
        {
            throw SystemRequirements.NoOpenGL();
        }

        Title = options.Title;
        RestoredSize = (options.Width, options.Height);
        Exists = !options.Windowless;
        if (!Exists)
        {
            Screen.FollowHost(options.Width, options.Height, 1);
            return;
        }

        SDL_GL_SetSwapInterval(1);
        least = (options.MinimumWidth, options.MinimumHeight);
        Resize(options.Width, options.Height);
    }

    internal static void Show()
    {
        if (Exists && !isShown)
        {
            isShown = true;
            SDL_ShowWindow(Handle);
            SDL_SyncWindow(Handle);
            FitDisplay();
        }
    }

    internal static void Destroy()
    {
        SystemCursors.ReleaseAll();
        if (context is not null)
        {
            SDL_GL_DestroyContext(context);
        }

        SDL_DestroyWindow(Handle);
        Handle = null;
        context = null;
        Exists = isShown = wantsMaximised = false;
        PixelDensity = 1;
        Cursor = CursorShape.Arrow;
    }

    /// <summary>Reads the window's size and scale and passes them on to the <see cref="Screen"/>.</summary>
    internal static void Measure()
    {
        int width, height;
        if (!Exists || !SDL_GetWindowSizeInPixels(Handle, &width, &height) || width <= 0 || height <= 0)
        {
            return;
        }

        float scale = SDL_GetWindowDisplayScale(Handle);
        PixelDensity = SDL_GetWindowPixelDensity(Handle);
        if (!FillsDisplay)
        {
            RestoredSize = ((int)MathF.Round(width / scale), (int)MathF.Round(height / scale));
        }

        Screen.FollowHost(width, height, scale);
    }

    internal static void StartTextInput(Rect caret)
    {
        if (!Exists)
        {
            return;
        }

        var area = new SDL_Rect
        {
            x = (int)(caret.X / PixelDensity),
            y = (int)((Screen.Height - caret.Max.Y) / PixelDensity),
            w = Math.Max(1, (int)(caret.Width / PixelDensity)),
            h = Math.Max(1, (int)(caret.Height / PixelDensity)),
        };
        SDL_SetTextInputArea(Handle, &area, 0);
        if (!SDL_TextInputActive(Handle))
        {
            SDL_StartTextInput(Handle);
        }
    }

    internal static void StopTextInput()
    {
        if (Exists)
        {
            SDL_StopTextInput(Handle);
        }
    }

    private static bool FillsDisplay => Has(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);

    private static bool Has(SDL_WindowFlags flags) => (SDL_GetWindowFlags(Handle) & flags) != 0;
}
