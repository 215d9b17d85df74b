using SDL;
using static SDL.SDL3;

namespace Stage.Hosting;

// The window lies within what the system's bars leave free of its display, frame included, whatever size is asked for.
public static unsafe partial class Window
{
    /// <summary>
    /// The smallest size may take this much of the display. What it is to leave for the frame is not known until the window
    /// is shown, and a minimum that does not fit would push even a maximised window over the edge.
    /// </summary>
    private const float MostForLeast = 0.9f;

    /// <summary>In points.</summary>
    private static (int Width, int Height) least;

    // macOS and Wayland measure windows in points already, Windows and X11 in pixels.
    private static float UnitsPerPoint => SDL_GetWindowDisplayScale(Handle) / SDL_GetWindowPixelDensity(Handle);

    /// <summary>To be called when the display or the frame may have another size.</summary>
    internal static void FitDisplay()
    {
        if (Exists && isShown && !FillsDisplay)
        {
            Resize(RestoredSize.Width, RestoredSize.Height);
        }
    }

    /// <summary>To be called when the scale may be another. The window stays as it is, since it may be under way to that display.</summary>
    internal static void FollowScale()
    {
        if (Exists)
        {
            SetLeast(RoomWithinFrame());
        }

        Measure();
    }

    private static int ToUnits(int points) => (int)MathF.Round(points * UnitsPerPoint);

    private static void Resize(int widthInPoints, int heightInPoints)
    {
        SDL_Rect room = RoomWithinFrame();
        SetLeast(room);
        int width = Math.Clamp(ToUnits(widthInPoints), 1, room.w), height = Math.Clamp(ToUnits(heightInPoints), 1, room.h);
        int x = room.x + ((room.w - width) / 2), y = room.y + ((room.h - height) / 2);
        if (isShown)
        {
            SDL_GetWindowPosition(Handle, &x, &y);
        }

        SDL_SetWindowSize(Handle, width, height);
        (x, y) = (Math.Clamp(x, room.x, room.x + room.w - width), Math.Clamp(y, room.y, room.y + room.h - height));

        // A window manager may take it for no move when the frame is to go just where the window itself lies.
        SDL_SetWindowPosition(Handle, x, y + 1);
        SDL_SetWindowPosition(Handle, x, y);
        SDL_SyncWindow(Handle);
        Measure();
    }

    private static void SetLeast(SDL_Rect room) => SDL_SetWindowMinimumSize(
        Handle, Math.Min(ToUnits(least.Width), (int)(room.w * MostForLeast)), Math.Min(ToUnits(least.Height), (int)(room.h * MostForLeast)));

    private static SDL_Rect RoomWithinFrame()
    {
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(Handle), &room))
        {
            return new SDL_Rect { w = short.MaxValue, h = short.MaxValue };
        }

        int top, left, bottom, right;
        if (SDL_GetWindowBordersSize(Handle, &top, &left, &bottom, &right))
        {
            room = new SDL_Rect { x = room.x + left, y = room.y + top, w = room.w - left - right, h = room.h - top - bottom };
        }

        return room;
    }
}
