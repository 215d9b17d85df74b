using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>Opens web pages in the user's browser. Without a real window it only notes the address.</summary>
public static class Browser
{
    static Browser() => World.Cleared += () => (LastOpened, Failed) = (null, null);

    /// <summary>The system has no program for it, or could not start that.</summary>
    public static event Action? Failed;

    public static string? LastOpened { get; private set; }

    /// <summary>Only http and https: any other scheme could have the system start a program or open a local file.</summary>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out Uri? page) || page.Scheme is not ("http" or "https"))
        {
            Log.Warning($"\"{address}\" was not opened: it is not the address of a web page.");
            return false;
        }

        return Hand(page);
    }

    /// <summary>
    /// Opens a file or folder in the program that the system has for it. Only for what we have written ourselves.
    /// </summary>
    public static bool OpenOwnFile(string path) => Hand(new Uri(Path.GetFullPath(path)));

    private static bool Hand(Uri page)
    {
        if (Window.Exists && !SDL_OpenURL(page.AbsoluteUri))
        {
            Log.Error($"{page.AbsoluteUri} could not be opened: {SDL_GetError()}");
            Failed?.Invoke();
            return false;
        }

        LastOpened = page.AbsoluteUri;
        return true;
    }
}
