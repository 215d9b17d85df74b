using System.Runtime.InteropServices;

namespace Stage.Hosting;

/// <summary>Settings of Linux's C library that the runtime leaves at defaults which do not suit us.</summary>
internal static unsafe class CLibrary
{
    private const int TrimThreshold = -1;
    private const int MappingThreshold = -3;
    private const int CharacterTypeCategory = 0;
    private const int KeepOther = 0;

    /// <summary>By default the software renderer's buffers go back to the system after every frame, doubling its time.</summary>
    public static void KeepFreedMemory()
    {
        var setOption = (delegate* unmanaged<int, int, int>)Find("mallopt");
        if (setOption is not null)
        {
            setOption(TrimThreshold, 1 << 30);

            // Thumbnails and larger things get pages of their own. In the heaps of other threads they would leave holes
            // that cannot be given back.
            setOption(MappingThreshold, 250_000);
        }
    }

    /// <summary>Gives back what <see cref="KeepFreedMemory"/> has kept. Taking it again slows the next picture.</summary>
    public static void ReturnFreedMemory()
    {
        var trim = (delegate* unmanaged<nuint, int>)Find("malloc_trim");
        if (trim is not null)
        {
            trim(0);
        }
    }

    /// <summary>
    /// By default X11 takes text for ASCII and garbles any other window title. The switch is made only when a text needs
    /// it, since afterwards older tools can no longer find a window by its title.
    /// </summary>
    public static void UseUtf8For(string text)
    {
        var setLocale = (delegate* unmanaged<int, byte*, nint>)Find("setlocale");
        if (setLocale is not null && !System.Text.Ascii.IsValid(text))
        {
            fixed (byte* name = "C.UTF-8\0"u8)
            {
                setLocale(CharacterTypeCategory, name);
            }
        }
    }

    /// <summary>
    /// Where no session bus runs, SDL's bus library would start one for us alone. For that it copies the whole process, which
    /// the start waits for while all other threads are slowed down.
    /// </summary>
    public static void StartNoSessionBus()
    {
        var setVariable = (delegate* unmanaged<byte*, byte*, int, int>)Find("setenv");
        string userBus = Path.Join(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR"), "bus");
        if (setVariable is not null && !File.Exists(userBus))
        {
            fixed (byte* name = "DBUS_SESSION_BUS_ADDRESS\0"u8, nowhere = "unix:path=/nowhere\0"u8)
            {
                setVariable(name, nowhere, KeepOther);
            }
        }
    }

    private static nint Find(string function) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), function, out nint address)
            ? address
            : 0;
}
