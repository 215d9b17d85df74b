using System.Collections.Concurrent;

namespace Stage;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

public readonly record struct LogEntry(LogLevel Level, string Message, Exception? Exception = null)
{
    public override string ToString() => $"{Level.ToString().ToLowerInvariant()}: {Message}";
}

/// <summary>Where the program says what happened and what went wrong. Any thread may write.</summary>
public static class Log
{
    /// <summary>A stranger's record may hold names of half a million letters, each of which would be written many times.</summary>
    private const int MostLetters = 2000;

    private static readonly ConcurrentDictionary<string, bool> saidOnce = new();

    static Log() => World.Cleared += saidOnce.Clear;

    /// <summary>Raised for every entry, whatever the <see cref="Threshold"/>, on the thread that wrote it.</summary>
    public static event Action<LogEntry>? Written;

    /// <summary>Entries below this level are not printed.</summary>
    public static LogLevel Threshold { get; set; } = LogLevel.Info;

    public static TextWriter Output { get; set; } = Console.Error;

    public static void Info(string message) => Write(new LogEntry(LogLevel.Info, message));

    public static void Warning(string message) => Write(new LogEntry(LogLevel.Warning, message));

    public static void Error(string message) => Write(new LogEntry(LogLevel.Error, message));

    /// <summary>Reports a failure that nobody expected, with the place where it arose.</summary>
    public static void Error(string message, Exception exception) =>
        Write(new LogEntry(LogLevel.Error, $"{message}: {exception.Message}", exception));

    /// <summary>For a fault that is met again in every frame: only the first time is written.</summary>
    public static void Once(LogLevel level, string message)
    {
        if (saidOnce.TryAdd(message, true))
        {
            Write(new LogEntry(level, message));
        }
    }

    private static void Write(LogEntry entry)
    {
        entry = entry.Message.Length > MostLetters ? entry with { Message = entry.Message[..MostLetters] + "…" } : entry;
        Written?.Invoke(entry);
        if (entry.Level >= Threshold)
        {
            Output.WriteLine(entry.Exception is null ? entry.ToString() : $"{entry}\n{entry.Exception.StackTrace}");
        }
    }
}
