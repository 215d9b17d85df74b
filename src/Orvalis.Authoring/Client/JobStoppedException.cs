namespace Orvalis.Authoring;

/// <summary>Ends a job for a reason that its user can mend. The message is a sentence that says where to look.</summary>
public sealed class JobStoppedException(string message) : Exception(message)
{
    public static JobStoppedException At(string file, int line, string fault) => Of(file, $"({line})", fault);

    /// <summary>About a file or folder as a whole.</summary>
    public static JobStoppedException At(string path, string fault) => Of(path, "", fault);

    // The folder comes last: a line of the log shows only its beginning, which a long path would fill.
    private static JobStoppedException Of(string path, string place, string fault)
    {
        path = Path.TrimEndingDirectorySeparator(path);
        return new($"{Path.GetFileName(path)}{place}: {fault}\nIn {Path.GetDirectoryName(path)}");
    }
}
