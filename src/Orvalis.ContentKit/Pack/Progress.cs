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

    /// <param name="work">How much there is to do, in any unit.</param>
    /// <returns>To be told of each piece that is done.</returns>
    public Action<int> Begin(string stage, int work)
    {
        long done = 0;
        void Add(int piece)
        {
            lock (underWay)
            {
                Show(stage, done += piece, work);
            }
        }

        Add(0);
        return Add;
    }

    private void Show(string stage, long done, int work)
    {
        if (done < work)
        {
            underWay[stage] = $"{stage} {100 * done / work} %";
        }
        else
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
