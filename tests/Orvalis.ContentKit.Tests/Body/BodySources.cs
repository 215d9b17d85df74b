namespace Orvalis.ContentKit.Tests.Body;

/// <summary>Finds the tables of the real body.</summary>
internal static class BodySources
{
    public static string Folder { get; } = Find();

    private static string Find()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "Orvalis.slnx")))
        {
            folder = folder.Parent ?? throw new DirectoryNotFoundException("The tests run outside the project.");
        }

        return Path.Combine(folder.FullName, "content", "body");
    }
}
