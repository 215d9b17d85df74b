using Orvalis.Desktop;
using Orvalis.Desktop.Viewer;

StartOptions options;
try
{
    options = StartOptions.Parse(args);
}
catch (FormatException mistake)
{
    Console.Error.WriteLine($"{mistake.Message} Try --help.");
    return 2;
}

if (options.WantsHelp)
{
    Console.WriteLine(StartOptions.Usage);
    return 0;
}

if (options.Scene is not null)
{
    return SceneViewer.Run(options);
}

return 0;
