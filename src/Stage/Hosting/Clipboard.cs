using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>The system's clipboard. Without a real window it is one of our own, so that tests leave the user's alone.</summary>
public static class Clipboard
{
    private static string own = "";

    static Clipboard() => World.Cleared += () => own = "";

    /// <summary>Empty when the clipboard holds no text.</summary>
    public static string Text
    {
        get => Window.Exists ? SDL_GetClipboardText() ?? "" : own;
        set
        {
            own = value;
            if (Window.Exists && !SDL_SetClipboardText(value))
            {
                Log.Warning($"The text could not be copied: {SDL_GetError()}");
            }
        }
    }
}
