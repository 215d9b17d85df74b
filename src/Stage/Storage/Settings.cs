namespace Stage.Storage;

/// <summary>
/// Small values that outlive the program. Reading and writing touch only memory and are cheap enough for every frame;
/// changes reach the disk a moment later from another thread. A key holds one type: read as another, it gives the default.
/// </summary>
public static class Settings
{
    private static readonly TimeSpan writeDelay = TimeSpan.FromSeconds(1);
    private static readonly Timer lazyWrite = new(_ => Save());
    private static readonly Lock memory = new();
    private static readonly Lock disk = new();

    private static Dictionary<string, object> values = [];
    private static SettingsFile? file;
    private static bool hasUnsavedChanges;

    static Settings()
    {
        World.Cleared += () => Open(null);
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Save();
        AppDomain.CurrentDomain.UnhandledException += (_, _) => Save();
    }

    /// <summary>Whether the last attempt to write them failed. Another follows every second.</summary>
    public static bool CannotBeSaved { get; private set; }

    public static int GetInt(string key, int fallback = 0) => Get(key, fallback);

    public static float GetFloat(string key, float fallback = 0) => Get(key, fallback);

    public static string GetText(string key, string fallback = "") => Get(key, fallback);

    public static void SetInt(string key, int value) => Set(key, value);

    public static void SetFloat(string key, float value) => Set(key, value);

    public static void SetText(string key, string value) => Set(key, value);

    public static bool Has(string key)
    {
        lock (memory)
        {
            return values.ContainsKey(key);
        }
    }

    public static void Delete(string key)
    {
        lock (memory)
        {
            if (values.Remove(key))
            {
                NoteChange();
            }
        }
    }

    /// <summary>
    /// Returns once every change is safely on disk, at once if there is none. False (and a log line) if writing failed.
    /// </summary>
    public static bool Save()
    {
        lock (disk)
        {
            KeyValuePair<string, object>[] copy;
            lock (memory)
            {
                if (!hasUnsavedChanges || file is null)
                {
                    return true;
                }

                copy = [.. values];
                hasUnsavedChanges = false;
            }

            CannotBeSaved = !file.Write(copy);
            if (!CannotBeSaved)
            {
                return true;
            }

            lock (memory)
            {
                NoteChange();
            }

            return false;
        }
    }

    /// <summary>Saves, then goes on with the values of that file; without one, with none and in memory only.</summary>
    internal static void Open(string? path)
    {
        lock (disk)
        {
            Save();
            lock (memory)
            {
                file = path is null ? null : new SettingsFile(path);
                values = file?.Read() ?? [];
                hasUnsavedChanges = CannotBeSaved = false;
            }
        }
    }

    private static T Get<T>(string key, T fallback)
    {
        lock (memory)
        {
            return values.GetValueOrDefault(key) is T value ? value : fallback;
        }
    }

    private static void Set<T>(string key, T value)
        where T : IEquatable<T>
    {
        lock (memory)
        {
            if (values.GetValueOrDefault(key) is T before && before.Equals(value))
            {
                return;
            }

            values[key] = value;
            NoteChange();
        }
    }

    // Only the first change starts the wait, or a value that changes in every frame would put the write off for ever.
    private static void NoteChange()
    {
        if (!hasUnsavedChanges && file is not null)
        {
            lazyWrite.Change(writeDelay, Timeout.InfiniteTimeSpan);
        }

        hasUnsavedChanges = true;
    }
}
