using System.Diagnostics;

namespace Orvalis.ContentKit.Pack;

/// <summary>
/// Reports a long step every two seconds, in whole lines, because a build log cannot redraw one. Any thread may call.
/// </summary>
public sealed class Progress(string step, Action<string> report)
{
    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(2);

    private readonly Stopwatch sinceReport = Stopwatch.StartNew();

    public void Show(int done, int total)
    {
        lock (sinceReport)
        {
            if (sinceReport.Elapsed > Interval)
            {
                sinceReport.Restart();
                report($"{step}: {done} of {total}");
            }
        }
    }
}
