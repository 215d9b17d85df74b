using Orvalis.Desktop;
using Orvalis.Desktop.Viewer;

CommandLine options;
try
{
    options = CommandLine.Parse(args);
}
catch (FormatException mistake)
{
    Console.Error.WriteLine($"{mistake.Message} Try --help.");
    return 2;
}

if (options.WantsHelp || options.WantsVersion)
{
    Console.WriteLine(options.WantsHelp ? CommandLine.Usage : $"Orvalis {Orvalis.App.AssetStoreAnalytics.appVersion}");
    return 0;
}

return options.Scene is null ? DesktopApplication.Run(options, args) : SceneViewer.Run(options);
