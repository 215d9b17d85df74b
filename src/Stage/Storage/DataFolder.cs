namespace Stage.Storage;

/// <summary>The folder that holds what the user makes and chooses.</summary>
public static class DataFolder
{
    private static string? chosen;
    private static string? scratch;

    static DataFolder()
    {
        World.Cleared += Forget;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Forget();
    }

    /// <summary>
    /// The folder's full path. Until <see cref="Use"/> names one it is a temporary folder that goes with the world,
    /// so that no test or tool touches a user's data.
    /// </summary>
    public static string Location => chosen ?? (scratch ??= Directory.CreateTempSubdirectory("stage-").FullName);

    /// <summary>Free bytes on the folder's volume.</summary>
    public static long FreeBytes => new DriveInfo(Location).AvailableFreeSpace;

    /// <summary>Where this system expects a program of that name to keep a user's data.</summary>
    public static string StandardFor(string programName)
    {
        Environment.SpecialFolder place = OperatingSystem.IsWindows()
            ? Environment.SpecialFolder.ApplicationData
            : Environment.SpecialFolder.LocalApplicationData;
        return Path.Combine(Environment.GetFolderPath(place, Environment.SpecialFolderOption.DoNotVerify), programName);
    }

    /// <summary>Makes this the data folder, creates it if need be, and reads the <see cref="Settings"/> kept in it.</summary>
    /// <exception cref="StartupException">It cannot be created: going on would lose whatever the user makes.</exception>
    public static void Use(string folder)
    {
        try
        {
            chosen = Directory.CreateDirectory(folder).FullName;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new StartupException($"The folder {folder} for your settings and work cannot be created: choose another.");
        }

        Settings.Open(Path.Combine(chosen, "settings.json"));
    }

    /// <summary>The full path of something inside the folder, or null (and a log line) for a path that could lead out.</summary>
    public static string? Resolve(string relativePath) =>
        RelativePath.Split(relativePath) is { } names ? Path.Combine([Location, .. names]) : null;

    private static void Forget()
    {
        if (Directory.Exists(scratch))
        {
            Directory.Delete(scratch, recursive: true);
        }

        chosen = scratch = null;
    }
}
