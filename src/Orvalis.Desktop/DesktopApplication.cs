using Orvalis.App;
using Stage.Hosting;

namespace Orvalis.Desktop;

/// <summary>Opens the application's window and runs it to its end.</summary>
internal static class DesktopApplication
{
    /// <summary>Gives the exit code.</summary>
    public static int Run(CommandLine options)
    {
        Startup.ReadAhead(options.Start);
        CodeWarmUp.Begin(typeof(Startup).Assembly);
        (int width, int height) = options.Size ?? (options.Start.Phone ? (480, 854) : (1280, 800));
        var window = new HostOptions
        {
            Title = "Orvalis",
            Width = width,
            Height = height,
            MinimumWidth = options.Start.Phone ? 320 : 480,
            MinimumHeight = options.Start.Phone ? 320 : 480,
        };
        return Host.Run(window, () => Startup.Begin(options.Start));
    }
}
