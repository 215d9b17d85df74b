using SDL;
using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>An alert of the system's own, for what the program's own letters or window cannot tell.</summary>
internal static unsafe class MessageBox
{
    /// <summary>
    /// Any thread may call. It appears in the next frame, and frames stand still while it is up. Without a real window there
    /// is none.
    /// </summary>
    public static void Show(string title, string message) => Background.Post(() =>
    {
        if (Window.Exists)
        {
            ShowNow(title, message);
            Host.DropPendingInput();
        }
    });

    public static void ShowNow(string title, string message)
    {
        CLibrary.UseUtf8For(title + message);
        if (!SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION, title, message, Window.Handle))
        {
            Log.Error($"The message \"{message}\" could not be shown: {SDL_GetError()}");
        }
    }
}
