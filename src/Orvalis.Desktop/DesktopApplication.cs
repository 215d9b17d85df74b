using Orvalis.App;
using Stage.Hosting;

namespace Orvalis.Desktop;

/// <summary>Opens the application's window and runs it to its end.</summary>
internal static class DesktopApplication
{
    private const string Title = "Orvalis";
    private const int LeastPhoneSide = 420;

    /// <summary>Gives the exit code.</summary>
    public static int Run(CommandLine options, string[] arguments)
    {
        try
        {
            using var sole = SoleInstance.Claim(Startup.DataFolderFor(options.Start), arguments);
            if (sole is null)
            {
                Console.Error.WriteLine("Orvalis is open already; its window takes over.");
                if (options.Start.Server is null)
                {
                    return 0;
                }

                Console.Error.WriteLine("It keeps its server. To change that, close it and start it with --server again.");
                return 1;
            }

            if (!options.Start.KeepsLog)
            {
                Terminal.Leave();
            }

            sole.Listen(later => SecondStart.Take(CommandLine.Parse(later).Start));
            OwnServer.Offer();

            // A window on another data folder is a trial, and does not take the user's links.
            if (options.Start.DataFolder is null)
            {
                Task.Run(() => LinkRegistration.Register(null));
            }

            return RunWindow(options);
        }
        catch (StartupException lack)
        {
            Host.Report(lack, new HostOptions { Title = Title });
            return 1;
        }
    }

    private static int RunWindow(CommandLine options)
    {
        Startup.ReadAhead(options.Start);
        CodeWarmUp.Begin(typeof(Startup).Assembly);
        (int width, int height) = options.Size ?? (options.Start.Phone ? (480, 854) : (1280, 800));
        var window = new HostOptions
        {
            Title = Title,
            Width = width,
            Height = height,
            MinimumWidth = options.Start.Phone ? LeastPhoneSide : ScalingManager.LeastTabletWidth,
            MinimumHeight = options.Start.Phone ? LeastPhoneSide : ScalingManager.LeastTabletHeight,
        };
        return Host.Run(window, () => Startup.Begin(options.Start));
    }
}
