using System.Runtime.InteropServices;

namespace Stage.Hosting;

/// <summary>Knows what the program needs of the machine, and how to tell a user what is missing.</summary>
public static class SystemRequirements
{
    private const int OldestIcu = 60;
    private const int NewestIcu = 99;

    internal static bool DisplayIsX11 =>
        OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null or "";

    /// <summary>
    /// A program calls this before anything else: without ICU the runtime aborts with a stack trace at the first
    /// number it formats or text it compares. Says what to install and ends the process if the library is missing.
    /// </summary>
    public static void ExitWithoutUnicodeSupport()
    {
        bool doesWithout = Environment.GetEnvironmentVariable("DOTNET_SYSTEM_GLOBALIZATION_INVARIANT") is "1" or "true";
        if (!OperatingSystem.IsLinux() || doesWithout || HasIcu())
        {
            return;
        }

        AppContext.SetSwitch("System.Globalization.Invariant", true);
        Console.Error.WriteLine("The system library ICU is missing: install the package libicu (libicu72 on Debian 12).");
        Environment.Exit(1);
    }

    internal static StartupException NoDisplay() => new(
        "No display was found: start the program from a desktop session, or install the package xvfb and use xvfb-run.");

    internal static StartupException NoOpenGL() => new(
        "OpenGL 4.1 is not available: install the current driver for your graphics card"
        + (OperatingSystem.IsLinux() ? ", or the packages libgl1, libegl1 and libgl1-mesa-dri." : "."));

    /// <summary>A library that is missing would otherwise end the program with a page of loader errors when first used.</summary>
    internal static void CheckLibraries(bool needsDisplay)
    {
        if (!OperatingSystem.IsLinux())
        {
            return;
        }

        Require("libfontconfig.so.1", "libfontconfig1");
        if (needsDisplay && DisplayIsX11)
        {
            Require("libX11.so.6", "libx11-6");
            Require("libXext.so.6", "libxext6");
        }
    }

    private static bool HasIcu()
    {
        for (uint version = OldestIcu; version <= NewestIcu; version++)
        {
            // Not an interpolated string: that would ask for the culture, and so for ICU.
            if (NativeLibrary.TryLoad("libicuuc.so." + version.ToString(System.Globalization.NumberFormatInfo.InvariantInfo), out _))
            {
                return true;
            }
        }

        return NativeLibrary.TryLoad("libicuuc.so", out _);
    }

    private static void Require(string library, string package)
    {
        if (!NativeLibrary.TryLoad(library, out _))
        {
            throw new StartupException($"The system library {library} is missing: install the package {package}.");
        }
    }
}
