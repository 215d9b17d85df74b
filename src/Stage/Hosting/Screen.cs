namespace Stage.Hosting;

/// <summary>The surface the program draws on, in pixels. It follows the window, and has a size without one too.</summary>
public static class Screen
{
    private const float StandardDpi = 96;

    /// <summary>What a new world starts with, whatever a test made of the screen before.</summary>
    private static (int Width, int Height, float Scale) given = (1280, 800, 1);

    static Screen() => World.Cleared += () =>
    {
        SafeArea = default;
        Resize(given.Width, given.Height, given.Scale);
    };

    /// <summary>The size, the scale or the safe area has changed. Subscribers are kept when the world is cleared.</summary>
    public static event Action? Resized;

    public static int Width { get; private set; } = given.Width;

    public static int Height { get; private set; } = given.Height;

    public static Vector2 Size => new(Width, Height);

    /// <summary>How much larger than on a standard display the user wants things: 1, 1.5, 2.</summary>
    public static float DisplayScale { get; private set; } = given.Scale;

    /// <summary>The nominal density that goes with the <see cref="DisplayScale"/>; desktops do not tell the true one.</summary>
    public static float Dpi => StandardDpi * DisplayScale;

    /// <summary>All zero on a desktop.</summary>
    public static Insets SafeArea
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Announce();
            }
        }
    }

    /// <summary>For work without a real window. A real one is resized through <see cref="Window.Size"/>.</summary>
    public static void Resize(int width, int height, float displayScale = 1)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        if ((Width, Height, DisplayScale) != (width, height, displayScale))
        {
            (Width, Height, DisplayScale) = (width, height, displayScale);
            Announce();
        }
    }

    internal static void FollowHost(int width, int height, float displayScale)
    {
        given = (width, height, displayScale);
        Resize(width, height, displayScale);
    }

    private static void Announce()
    {
        Redraw.Scene();
        Redraw.Canvas();
        foreach (Action subscriber in Delegate.EnumerateInvocationList(Resized))
        {
            try
            {
                subscriber();
            }
            catch (Exception error)
            {
                Log.Error("Something failed to follow the screen's new size", error);
            }
        }
    }
}
