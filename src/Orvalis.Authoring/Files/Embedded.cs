namespace Orvalis.Authoring;

/// <summary>The files that the tool carries within itself: its tables and the sample.</summary>
internal static class Embedded
{
    private static readonly Dictionary<string, string> ByPath =
        typeof(Embedded).Assembly.GetManifestResourceNames().ToDictionary(name => name.Replace('\\', '/'));

    /// <summary>The rest of each path that begins so.</summary>
    public static IEnumerable<string> Below(string folder) =>
        ByPath.Keys.Where(path => path.StartsWith(folder, StringComparison.Ordinal)).Select(path => path[folder.Length..]);

    public static byte[] Bytes(string path)
    {
        using Stream stream = typeof(Embedded).Assembly.GetManifestResourceStream(ByPath[path])!;
        byte[] bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    public static string Text(string path) => Encoding.UTF8.GetString(Bytes(path));

    /// <summary>The rows of a tab-separated table, by the names in its header. Lines that begin with "#" explain it.</summary>
    public static List<Dictionary<string, string>> Table(string path)
    {
        List<string[]> lines =
            [.. Text(path).Split('\n').Where(line => line is not ("" or ['#', ..])).Select(line => line.Split('\t'))];
        return [.. lines.Skip(1).Select(cells => lines[0].Zip(cells).ToDictionary())];
    }
}
