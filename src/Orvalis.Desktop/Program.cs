using Orvalis.Desktop;
using Orvalis.Desktop.Viewer;

Terminal.Join();
CommandLine options;
try
{
    options = CommandLine.Parse(args);
}
catch (FormatException mistake)
{
    Terminal.Complain($"{mistake.Message} Try --help.");
    return 2;
}

if (options.WantsHelp || options.WantsVersion)
{
    Console.WriteLine(options.WantsHelp ? CommandLine.Usage : $"Orvalis {Orvalis.App.AssetStoreAnalytics.appVersion}");
    return 0;
}

if (options.RegistersLinks)
{
    bool isDone = LinkRegistration.Register(options.Start.DataFolder);
    Console.WriteLine(isDone ? "Links now open in Orvalis." : "This system did not take the registration.");
    return isDone ? 0 : 1;
}

return options.Scene is null ? DesktopApplication.Run(options, args) : SceneViewer.Run(options);
