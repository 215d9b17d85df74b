using System.Collections.Concurrent;

namespace Orvalis.Authoring.Screens;

/// <summary>What the jobs have logged. They log whole entries, so beyond a limit the oldest lines are dropped.</summary>
internal sealed class LogBook
{
    private const int MostLines = 100_000;
    private const int MostCharacters = 32 << 20;

    private readonly ConcurrentQueue<LogEntry> arrivals = new();
    private readonly List<LogEntry> all = [], problems = [];
    private long characters;

    public bool ShowsOnlyProblems { get; set; }

    public IReadOnlyList<LogEntry> Lines => ShowsOnlyProblems ? problems : all;

    public bool IsEmpty => all.Count == 0;

    /// <summary>From any thread.</summary>
    public void Add(LogEntry entry) => arrivals.Enqueue(entry);

    /// <summary>Brings <see cref="Lines"/> up to date, and says whether there was anything new.</summary>
    public bool TakeArrivals()
    {
        int before = all.Count;
        while (arrivals.TryDequeue(out LogEntry entry))
        {
            all.Add(entry);
            characters += entry.Message.Length;
            if (entry.Level > LogLevel.Info)
            {
                problems.Add(entry);
            }
        }

        bool hasNews = all.Count > before;
        while (all.Count > MostLines || (characters > MostCharacters && all.Count > 1))
        {
            // Warnings and errors have a list of their own, where they outlast the chatter around them.
            all.RemoveRange(0, all.Count / 2);
            problems.RemoveRange(0, Math.Max(0, problems.Count - MostLines));
            characters = all.Sum(entry => (long)entry.Message.Length);
        }

        return hasNews;
    }

    public void Clear()
    {
        all.Clear();
        problems.Clear();
        characters = 0;
    }

    public string ToText() =>
        string.Concat(Lines.Select(entry => (entry.Level > LogLevel.Info ? $"{entry}" : entry.Message) + "\n"));
}
