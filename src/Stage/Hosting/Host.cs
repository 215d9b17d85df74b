using System.Diagnostics;
using System.Reflection;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL_EventType;
using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>
/// Gives the program a window, or a context without one, and runs its frames. A program calls <see cref="Run"/>;
/// a tool with a clock of its own calls <see cref="Open"/>, then <see cref="Frame.Run"/> as it likes, then <see cref="Close"/>.
/// </summary>
public static unsafe class Host
{
    private const int UsualFrameRate = 60;
    private const int DozeMilliseconds = 50;
    private const double RestBeforeDozing = 2;

    private static SdlInput input = new();
    private static volatile bool isQuitting;
    private static int exitCode;

    static Host() => World.Cleared += () =>
    {
        FrameRate = UsualFrameRate;
        IsPaused = isQuitting = false;
        MayClose = null;
    };

    public static bool IsOpen { get; private set; }

    /// <summary>The most frames a second that <see cref="Run"/> allows, whatever the display could show.</summary>
    public static int FrameRate
    {
        get;
        set => field = value > 0 ? value : UsualFrameRate;
    } = UsualFrameRate;

    /// <summary>Frames do everything but draw; <see cref="Screenshot.Take"/> draws the picture when one is wanted.</summary>
    public static bool DrawsOnDemand { get; set; }

    /// <summary>While the window is minimised frames go on, so that loading does, but nothing is drawn.</summary>
    public static bool IsPaused { get; private set; }

    public static bool IsQuitting => isQuitting;

    /// <summary>Asked when the user closes the window, which a false answer keeps open. <see cref="Quit"/> asks nobody.</summary>
    public static Func<bool>? MayClose { get; set; }

    internal static bool IsStirring =>
        InputState.HadEvents || InputState.HasWaitingEvents || InputState.AnyKeyHeld || InputState.Touches.Count > 0
        || InputState.IsHeld(MouseButton.Left) || Background.IsBusy || (!SceneRenderer.IsSettled && !IsPaused);

    /// <summary>
    /// Opens the host, lets <paramref name="start"/> build the first scene and runs frames until the program quits.
    /// Returns the exit code; on a machine that lacks something, 1, after telling the user what to install.
    /// </summary>
    public static int Run(HostOptions options, Action start)
    {
        using PosixSignalRegistration terminate = QuitOn(PosixSignal.SIGTERM);
        using PosixSignalRegistration interrupt = QuitOn(PosixSignal.SIGINT);
        using PosixSignalRegistration hangUp = QuitOn(PosixSignal.SIGHUP);
        try
        {
            Open(options);
            start();
            RunFrames();
            Frame.AnnounceQuit();
            return exitCode;
        }
        catch (StartupException lack)
        {
            Report(lack, options);
            return 1;
        }
        finally
        {
            Close();
        }
    }

    /// <summary>
    /// Ends <see cref="Run"/> after this frame. Components hear of it and the settings are saved. Any thread may call.
    /// </summary>
    public static void Quit(int code = 0)
    {
        exitCode = code;
        isQuitting = true;
    }

    /// <summary>Makes the window or the windowless context; from now on this thread is the frame's.</summary>
    /// <exception cref="StartupException">The machine lacks something.</exception>
    public static void Open(HostOptions options)
    {
        if (IsOpen)
        {
            throw new InvalidOperationException("A host is open already.");
        }

        CLibrary.KeepFreedMemory();
        SystemRequirements.CheckLibraries(needsDisplay: !options.Windowless);
        CanvasWarmUp.Begin();
        IsOpen = true;
        try
        {
            StartVideo(options);
            Window.Create(options);
        }
        catch (StartupException)
        {
            Close();
            throw;
        }

        Gpu.Attach();
        X11EchoFilter.Install();
        LiveResize.Install();
        input = new SdlInput();
        Redraw.Scene();
    }

    /// <summary>Saves the settings and gives up window and context. The world is left as it is.</summary>
    public static void Close()
    {
        Settings.Save();
        if (!IsOpen)
        {
            return;
        }

        CanvasWarmUp.Finish();
        Speakers.Close();
        Tracking.Webcam.CloseAny();
        Gpu.Detach();
        Window.Destroy();
        SDL_Quit();
        IsOpen = DrawsOnDemand = isQuitting = false;
        exitCode = 0;
    }

    /// <summary>Tells the user why the program cannot start.</summary>
    public static void Report(StartupException lack, HostOptions options)
    {
        Console.Error.WriteLine(lack.Message);

        // Someone who started the program from its icon has no terminal to read. On Linux there is no telling them
        // from a script, which a box would block for ever.
        if (!options.Windowless && !OperatingSystem.IsLinux())
        {
            MessageBox.ShowNow(options.Title, lack.Message);
        }
    }

    /// <summary>What the user clicked and typed into the window behind an alert must not happen once it has gone.</summary>
    internal static void DropPendingInput()
    {
        SDL_PumpEvents();
        SDL_FlushEvents((uint)SDL_EVENT_KEY_DOWN, (uint)SDL_EVENT_FINGER_CANCELED);
        SDL_FlushEvents((uint)SDL_EVENT_PEN_DOWN, (uint)SDL_EVENT_PEN_AXIS);
        input.LoseFocus();
    }

    private static void PumpEvents()
    {
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            Handle(happened);
        }
    }

    private static void StartVideo(HostOptions options)
    {
        SDL_SetHint("SDL_APP_NAME", options.Title);
        SDL_SetHint("SDL_APP_ID", Assembly.GetEntryAssembly()?.GetCustomAttribute<AssemblyProductAttribute>()?.Product ?? "");
        SDL_SetHint("SDL_NO_SIGNAL_HANDLERS", "1");
        SDL_SetHint("SDL_VIDEO_ALLOW_SCREENSAVER", "1");
        SDL_SetHint("SDL_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR", "0");
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH", "1");
        SDL_SetHint("SDL_IME_IMPLEMENTED_UI", "composition");

        // Or one tap would count twice.
        SDL_SetHint("SDL_TOUCH_MOUSE_EVENTS", "0");
        SDL_SetHint("SDL_PEN_MOUSE_EVENTS", "0");
        SDL_SetHint("SDL_PEN_TOUCH_EVENTS", "0");

        // Elsewhere a hidden window does the same job.
        if (options.Windowless && OperatingSystem.IsLinux())
        {
            SDL_SetHintWithPriority("SDL_VIDEO_DRIVER", "offscreen", SDL_HintPriority.SDL_HINT_OVERRIDE);
        }
        else if (SystemRequirements.DisplayIsX11)
        {
            // Trying the other drivers prints errors, and one of them would take over a text console.
            SDL_SetHint("SDL_VIDEO_DRIVER", "x11");
        }

        CLibrary.StartNoSessionBus();

        // Without a display the library falls back on a driver that shows nothing, and the user would wait for ever.
        bool started = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        if (!started || (!options.Windowless && SDL_GetCurrentVideoDriver() is "offscreen" or "dummy"))
        {
            throw options.Windowless ? SystemRequirements.NoOpenGL() : SystemRequirements.NoDisplay();
        }
    }

    private static void RunFrames()
    {
        var clock = Stopwatch.StartNew();
        var pacer = new FramePacer();
        double last = -1.0 / FrameRate;
        for (bool isFirst = true; !isQuitting; isFirst = false)
        {
            double now = clock.Elapsed.TotalSeconds;
            PumpEvents();
            Frame.Run(now - last);
            last = now;
            if (isFirst)
            {
                Frame.AnnouncePause(false);
            }

            double sleep = pacer.SleepAfterFrame(clock.Elapsed.TotalSeconds, FrameRate);
            Clock.HasDozed = Presenter.Rest > RestBeforeDozing;
            if (Clock.HasDozed && !isQuitting)
            {
                Doze();
            }
            else if (sleep > 0 && !isQuitting && !SleepUnlessPressed(sleep))
            {
                pacer.StartAnew(clock.Elapsed.TotalSeconds);
            }
        }

        // What was typed before the window was closed still counts. It takes a frame for each key that was struck twice.
        for (int most = FrameRate; most > 0 && InputState.HasWaitingEvents; most--)
        {
            Frame.Run(1.0 / FrameRate);
        }
    }

    /// <summary>Until something happens to the window. Without one, SDL would look for that a thousand times a second.</summary>
    private static void Doze()
    {
        if (Window.Exists)
        {
            SDL_WaitEventTimeout(null, DozeMilliseconds);
        }
        else
        {
            SDL_Delay(DozeMilliseconds);
        }
    }

    /// <summary>A press or a release does not wait for its frame's turn. Says whether the whole time was slept.</summary>
    private static bool SleepUnlessPressed(double seconds)
    {
        long start = Stopwatch.GetTimestamp();
        while (!InputState.HasWaitingPress)
        {
            double left = seconds - Stopwatch.GetElapsedTime(start).TotalSeconds;
            if (left < 0.001 || !SDL_WaitEventTimeout(null, (int)(left * 1000)))
            {
                SDL_DelayNS((ulong)(Math.Max(0, seconds - Stopwatch.GetElapsedTime(start).TotalSeconds) * 1e9));
                return true;
            }

            PumpEvents();
        }

        return false;
    }

    private static void Handle(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EVENT_QUIT or SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                if (MayClose?.Invoke() ?? true)
                {
                    Quit();
                }

                break;
            case SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                Window.Measure();
                break;
            case SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                Window.FollowScale();
                break;
            case SDL_EVENT_DISPLAY_USABLE_BOUNDS_CHANGED or SDL_EVENT_DISPLAY_CURRENT_MODE_CHANGED:
                Window.FitDisplay();
                break;
            case SDL_EVENT_WINDOW_EXPOSED:
                Presenter.WindowWasExposed();
                break;
            case SDL_EVENT_WINDOW_MINIMIZED:
                SetPaused(true);
                break;
            case SDL_EVENT_WINDOW_RESTORED or SDL_EVENT_WINDOW_MAXIMIZED:
                SetPaused(false);
                break;
            case SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EVENT_WINDOW_FOCUS_LOST:
                SetFocus(happened.Type == SDL_EVENT_WINDOW_FOCUS_GAINED);
                break;
            case SDL_EVENT_CAMERA_DEVICE_ADDED or SDL_EVENT_CAMERA_DEVICE_REMOVED:
                Tracking.Webcam.Notice(happened.cdevice.which, isPresent: happened.Type == SDL_EVENT_CAMERA_DEVICE_ADDED);
                break;
            default:
                input.Translate(happened);
                break;
        }
    }

    private static void SetPaused(bool paused)
    {
        if (IsPaused == paused)
        {
            return;
        }

        IsPaused = paused;
        Presenter.WindowWasExposed();
        Frame.AnnouncePause(paused);
        Settings.Save();
    }

    private static void SetFocus(bool focused)
    {
        if (!focused)
        {
            input.LoseFocus();
        }

        Frame.AnnounceFocus(focused);
    }

    // A second signal is left to end the process, in case the frame is stuck.
    private static PosixSignalRegistration QuitOn(PosixSignal signal) => PosixSignalRegistration.Create(signal, received =>
    {
        received.Cancel = !isQuitting;
        Settings.Save();
        Quit();
    });
}
