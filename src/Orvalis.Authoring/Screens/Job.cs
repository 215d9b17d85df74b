using System.Reflection;

namespace Orvalis.Authoring.Screens;

public enum JobEffect
{
    Reads,
    File,
    Service,

    /// <summary>Makes a second set when it runs again.</summary>
    Creates,
}

/// <summary>A job as the screen offers it: one row of "jobs.tsv".</summary>
public sealed class Job
{
    private readonly Dictionary<string, string> row;

    private Job(Dictionary<string, string> row) => this.row = row;

    /// <summary>In the order in which they build on each other.</summary>
    public static IReadOnlyList<Job> All { get; } = Embedded.Table("jobs.tsv").ConvertAll(row => new Job(row));

    public string Group => row["group"];

    public string Name => row["job"];

    public JobEffect Effect => Enum.Parse<JobEffect>(row["effect"], ignoreCase: true);

    public string Description => row[LocalizationManager.Language];

    public List<string> MissingIn(ToolSettings settings) =>
        [.. ToolSettings.Basic.Concat(row["needs"].Split(' ', StringSplitOptions.RemoveEmptyEntries))
            .Where(name => !settings.IsUsable(name))];

    public void Start(ContentfulUploader tool)
    {
        if (row["starter"] == "")
        {
            tool.StartJob(Method(Name).CreateDelegate<Func<IEnumerator>>(tool));
        }
        else
        {
            Method(row["starter"]).CreateDelegate<Action>(tool)();
        }
    }

    private static MethodInfo Method(string name) =>
        typeof(ContentfulUploader).GetMethod(name, Type.EmptyTypes)
            ?? throw new MissingMethodException(nameof(ContentfulUploader), name);
}
