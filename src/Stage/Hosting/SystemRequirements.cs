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
    /// A program calls this before anything else: without ICU the runtime aborts with a stack trace at the first number it
    /// formats or text it compares, without OpenSSL at the first hash. Says what to install and ends the process.
    /// </summary>
    public static void ExitWithoutRuntimeLibraries()
    {
        if (!OperatingSystem.IsLinux())
        {
            return;
        }

        // Set on many servers. It takes away the sorting and comparing of words, and so most of the search.
        Environment.SetEnvironmentVariable("DOTNET_SYSTEM_GLOBALIZATION_INVARIANT", null);
        if (!HasIcu())
        {
            AppContext.SetSwitch("System.Globalization.Invariant", true);
            Exit("The system library ICU is missing: install the package libicu (libicu72 on Debian 12).");
        }

        if (!NativeLibrary.TryLoad("libssl.so.3", out _) && !NativeLibrary.TryLoad("libssl.so.1.1", out _))
        {
            Exit("The system library OpenSSL is missing: install the package libssl3.");
        }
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

            // Without it an alert of the system ends the program.
            Require("libXrandr.so.2", "libxrandr2");
        }
    }

    private static bool HasIcu()
    {
        for (int version = OldestIcu; version <= NewestIcu; version++)
        {
            // Letter by letter: whatever formats a number asks for the culture, and so for ICU.
            if (NativeLibrary.TryLoad("libicuuc.so." + (char)('0' + (version / 10)) + (char)('0' + (version % 10)), out _))
            {
                return true;
            }
        }

        return NativeLibrary.TryLoad("libicuuc.so", out _);
    }

    private static void Exit(string lack)
    {
        Console.Error.WriteLine(lack);
        Environment.Exit(1);
    }

    private static void Require(string library, string package)
    {
        if (!NativeLibrary.TryLoad(library, out _))
        {
            throw new StartupException($"The system library {library} is missing: install the package {package}.");
        }
    }
}
