using System.Diagnostics;

namespace Orvalis.ContentKit.Pack;

/// <summary>
/// Says every few seconds how far the stages under way are, in whole lines, because a build log cannot redraw one. A short build
/// says nothing. Any thread may call.
/// </summary>
public sealed class Progress(Action<string> report)
{
    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(4);

    private readonly Stopwatch sinceReport = Stopwatch.StartNew();
    private readonly OrderedDictionary<string, string> underWay = [];

    /// <returns>To be called after each of the steps.</returns>
    public Action Begin(string stage, int steps)
    {
        int done = 0;
        Show(stage, done, steps);
        return () =>
        {
            lock (underWay)
            {
                Show(stage, ++done, steps);
            }
        };
    }

    private void Show(string stage, int done, int steps)
    {
        lock (underWay)
        {
            underWay[stage] = $"{stage} {done} of {steps}";
            if (done >= steps)
            {
                underWay.Remove(stage);
            }

            if (underWay.Count > 0 && sinceReport.Elapsed > Interval)
            {
                sinceReport.Restart();
                report(string.Join(", ", underWay.Values));
            }
        }
    }
}
