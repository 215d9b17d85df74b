namespace Orvalis.Authoring;

/// <summary>One run of a job: how far it is and what it has done.</summary>
public sealed class JobRun(string name)
{
    public string Name => name;

    public bool IsOver { get; internal set; }

    /// <summary>The error that ended it before its last step.</summary>
    public string? StoppedBy { get; internal set; }

    public bool WasStopped => StoppedBy is not null;

    /// <summary>Of the list that it is working through. A job may have several, one after the other.</summary>
    public (int Done, int Total) Progress { get; internal set; }

    public int Requests { get; internal set; }

    /// <summary>New entries and assets.</summary>
    public int Created { get; internal set; }

    /// <summary>Changed entries and assets.</summary>
    public int Saved { get; internal set; }

    public int Errors { get; internal set; }

    /// <summary>What has been said about its files.</summary>
    internal HashSet<string> Complaints { get; } = [];
}
