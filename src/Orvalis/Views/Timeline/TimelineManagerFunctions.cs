namespace Orvalis.Views;

/// <summary>Plays the script of a view.</summary>
[Placeholder]
public sealed class TimelineManagerFunctions : Manager<TimelineManagerFunctions>
{
    public void initTimeline(string script, bool skipGALLoad) { }

    public OrderedDictionary<string, int> selectionHash { get; } = [];

    public event Action? onInitTimelinePermanent { add { } remove { } }
}
