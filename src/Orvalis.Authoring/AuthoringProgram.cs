/*
 * Reads the options and opens one of two windows: the test scene when views were named, otherwise
 * the authoring tool. Main turns mistakes in the command line into exit code 2 and the expected
 * start failures into 1; otherwise the code comes from Run. RunTool loads the settings and checks
 * the content pack before any window opens, and works on a local practice ground when no server is
 * set.
 */
using Orvalis.Authoring.DevTools;
using Orvalis.Authoring.Screens;
using Orvalis.Authoring.StandIn;

namespace Orvalis.Authoring;

/// <summary>Opens the tool's window, or the test scene, and runs it to its end.</summary>
internal static class AuthoringProgram
{
    private static int Main(string[] arguments)
    {
        // Set before parsing, and as the default for threads started later, so that numbers and
        // texts do not depend on the machine's language.
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        try
        {
            return Run(AuthoringOptions.Parse(arguments));
        }
        catch (FormatException mistake)
        {
            Console.Error.WriteLine($"{mistake.Message} Try --help.");
            return 2;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or StartupException
            or System.Net.HttpListenerException)
        {
            Console.Error.WriteLine($"The authoring tool cannot start: {error.Message}");
            return 1;
        }
    }

    private static int Run(AuthoringOptions options)
    {
        if (options.Shared.WantsHelp)
        {
            Console.WriteLine(AuthoringOptions.Usage);
            return 0;
        }

        (int width, int height) = options.Shared.Size ?? (1280, 800);
        var window = new HostOptions
        {
            Title = "Orvalis authoring",
            Width = width,
            Height = height,
            MinimumWidth = 960,
            MinimumHeight = 600,
        };
        // From here on the folder is never null, which the null-forgiving marks in RunTool rely
        // on.
        StartOptions start = options.Shared.Start with { DataFolder = options.DataFolder };
        if (options.Views is not { } views)
        {
            return RunTool(
                window, start, Path.GetFullPath(options.SettingsFile ?? Path.Join(options.DataFolder, "authoring.json")));
        }

        return Host.Run(window, () =>
        {
            // A view asked for by itself wins; otherwise the first of the list opens, so "a,b"
            // starts at a.
            Startup.Begin(start with { View = start.View ?? views[0] });
            TestScene.Add(views, options.Widening, options.SwapsMaterials);
        });
    }

    private static int RunTool(HostOptions window, StartOptions start, string settingsFile)
    {
        // Only what is printed: the screen's log always has everything.
        Log.Threshold = start.KeepsLog ? LogLevel.Info : LogLevel.Warning;
        ToolSettings settings = ToolSettings.Load(settingsFile, Environment.GetEnvironmentVariable);
        string pack = ContentPack.Locate(start.ContentFolder);
        Resources.AddRoot(pack);
        // Checked before the window opens; Main catches the exception, prints it and returns 1.
        if (ContentPack.FindMissing() is { } missing)
        {
            throw new IOException($"the content pack lacks {Path.Join(pack, missing)}.");
        }

        // Two stand-ins would overwrite each other's state. On a real service, windows may work side by side.
        bool practises = settings[ToolSettings.BaseServer] == "";
        using SoleInstance? sole = practises ? SoleInstance.Claim(start.DataFolder!, []) : null;
        // A null claim means something else only while practising: on a real server none is
        // attempted. Another instance holding the folder counts as success, hence 0.
        if (practises && sole is null)
        {
            Console.Error.WriteLine("The authoring tool is open already on this data folder; its window comes to the front.");
            return 0;
        }

        // Each later start on this folder brings this window to the front.
        sole?.Listen(_ => Window.Raise());
        using PracticeGround? ground = practises ? new(Path.Join(start.DataFolder, "sample")) : null;
        // Host.Run lasts until the tool ends; only then are the practice ground and, after it, the
        // claim disposed, in reverse order of declaration. The folder thus stays claimed for as
        // long as the ground is in use.
        return Host.Run(window, () =>
        {
            // The folder is chosen before the two settings below are written.
            DataFolder.Use(start.DataFolder!);
            Settings.SetText(LocalizationManager.LanguageKey, start.Language ?? LocalizationManager.LanguageAtStart);
            Settings.SetText(Theme.SettingKey, start.Theme ?? Theme.Current);
            // While practising, the ground's settings replace those loaded from the file, but the
            // screen still gets the file's path.
            AuthoringScreen.Open(ground?.Settings ?? settings, ground, settingsFile);
        });
    }
}
