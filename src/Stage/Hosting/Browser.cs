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

        return Hand(page.AbsoluteUri);
    }

    /// <summary>
    /// Opens a file or folder in the program that the system has for it. Only for what we have written ourselves.
    /// </summary>
    public static bool OpenOwnFile(string path) => Hand(AddressOf(Path.GetFullPath(path), OperatingSystem.IsWindows()));

    /// <summary>Windows reads the escaped bytes of an address as letters of its old alphabets, and finds no file in C:\Users\José.</summary>
    internal static string AddressOf(string file, bool isForWindows) => isForWindows ? file : new Uri(file).AbsoluteUri;

    private static bool Hand(string address)
    {
        if (Window.Exists && !SDL_OpenURL(address))
        {
            Log.Error($"{address} could not be opened: {SDL_GetError()}");
            Failed?.Invoke();
            return false;
        }

        LastOpened = address;
        return true;
    }
}
