using System.Runtime.InteropServices;

namespace Stage.Hosting;

/// <summary>Knows what the program needs of the machine, and how to tell a user what is missing.</summary>
internal static class SystemRequirements
{
    public static StartupException NoDisplay() => new(
        "No display was found: start the program from a desktop session, or install the package xvfb and start it with xvfb-run.");

    public static StartupException NoOpenGL() => new(OperatingSystem.IsLinux()
        ? "OpenGL 4.1 is not available: install the driver for your graphics card, or the packages libgl1, libegl1 and libgl1-mesa-dri."
        : "OpenGL 4.1 is not available: install the current driver for your graphics card.");

    /// <summary>A library that is missing would otherwise end the program with a page of loader errors when first used.</summary>
    public static void CheckLibraries(bool needsDisplay)
    {
        if (!OperatingSystem.IsLinux())
        {
            return;
        }

        Require("libfontconfig.so.1", "libfontconfig1");
        if (needsDisplay && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null or "")
        {
            Require("libX11.so.6", "libx11-6");
            Require("libXext.so.6", "libxext6");
        }
    }

    private static void Require(string library, string package)
    {
        if (!NativeLibrary.TryLoad(library, out _))
        {
            throw new StartupException($"The system library {library} is missing: install the package {package}.");
        }
    }
}
