using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Stage.Hosting;

/// <summary>Facts about the machine. Those of display and graphics are in <see cref="Screen"/> and <see cref="Gpu"/>.</summary>
public static class Device
{
    private const int NetworkMilliseconds = 1000;

    private static string? language;
    private static NetworkState? network;

    static Device() => World.Cleared += () => (language, network) = (null, null);

    /// <summary>
    /// The user's language as a lower-case code without region ("de", "zh"); "en" if the system names none. Tests set it.
    /// </summary>
    public static string Language
    {
        get => language ??= AskForLanguage();
        set => language = value;
    }

    public static string SystemName => RuntimeInformation.OSDescription;

    /// <summary>The kind of machine, such as "Linux X64". It says nothing about its owner.</summary>
    public static string Model => $"{SDL_GetPlatform()} {RuntimeInformation.OSArchitecture}";

    public static string ProcessorType => RuntimeInformation.OSArchitecture.ToString();

    public static int ProcessorCount => Environment.ProcessorCount;

    public static int MemoryMegabytes => SDL_GetSystemRAM();

    /// <summary>
    /// Whether any network is connected; that a server can be reached through it is not promised. Asking the system is slow, so
    /// its answer holds for a second. Tests set it.
    /// </summary>
    public static bool HasNetwork
    {
        get
        {
            if (network is not { } known || Environment.TickCount64 >= known.Until)
            {
                bool isUp = NetworkInterface.GetIsNetworkAvailable();
                network = known = new NetworkState(isUp, Environment.TickCount64 + NetworkMilliseconds);
            }

            return known.IsUp;
        }
        set => network = new NetworkState(value, long.MaxValue);
    }

    private static unsafe string AskForLanguage()
    {
        int count;
        SDL_Locale** preferred = SDL_GetPreferredLocales(&count);
        string? code = count > 0 ? Marshal.PtrToStringUTF8((nint)preferred[0]->language) : null;
        SDL_free((nint)preferred);

        // "C" and "POSIX" stand for no language at all.
        return code is { Length: 2 or 3 } ? code.ToLowerInvariant() : "en";
    }

    /// <summary>One object, because several threads ask: none may see the new time with the old answer.</summary>
    private sealed record NetworkState(bool IsUp, long Until);
}
