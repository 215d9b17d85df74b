namespace Orvalis.Views;

/// <summary>Plays the script of a view.</summary>
[Placeholder]
public sealed class TimelineManagerFunctions : Manager<TimelineManagerFunctions>
{
    public void initTimeline(string script, bool skipGALLoad) { }
}
