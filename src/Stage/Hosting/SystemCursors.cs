/*
 * Creates a system cursor the first time its shape is shown, reuses it on later calls, and
 * destroys them all when the window is torn down.
 */
using SDL;
using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>Keeps the system's own cursor for each shape that has been shown.</summary>
internal static unsafe class SystemCursors
{
    /// <summary>
    /// Held as nint because C# allows no pointer type as a generic argument.
    /// </summary>
    private static readonly Dictionary<CursorShape, nint> made = [];

    public static void Show(CursorShape shape)
    {
        if (!made.TryGetValue(shape, out nint cursor))
        {
            made[shape] = cursor = (nint)SDL_CreateSystemCursor(shape switch
            {
                CursorShape.Hand => SDL_SystemCursor.SDL_SYSTEM_CURSOR_POINTER,
                CursorShape.Text => SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT,
                CursorShape.Crosshair => SDL_SystemCursor.SDL_SYSTEM_CURSOR_CROSSHAIR,
                _ => SDL_SystemCursor.SDL_SYSTEM_CURSOR_DEFAULT,
            });
        }

        SDL_SetCursor((SDL_Cursor*)cursor);
    }

    public static void ReleaseAll()
    {
        foreach (nint cursor in made.Values)
        {
            SDL_DestroyCursor((SDL_Cursor*)cursor);
        }

        // Were the entries kept, a later Show would find a destroyed cursor and set it.
        made.Clear();
    }
}
