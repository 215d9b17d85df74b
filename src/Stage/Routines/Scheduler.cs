namespace Stage;

/// <summary>Holds the waiting routines and lets them go on in the order in which they began to wait.</summary>
internal static class Scheduler
{
    private static readonly List<Entry>[] waiting = [[], [], []];

    public static int WaitingCount => waiting.Sum(list => list.Count(entry => entry.Routine.Waiting == entry.Wait));

    public static void Add(Routine routine, Wait wait) =>
        waiting[(int)wait.Point].Add(new Entry(routine, wait, Clock.FrameCount));

    /// <summary>One pass. A wait that begins during it belongs to the next.</summary>
    public static void Resume(ResumePoint point)
    {
        List<Entry> list = waiting[(int)point];
        int kept = 0;
        int count = list.Count;
        for (int i = 0; i < count; i++)
        {
            Entry entry = list[i];
            if (entry.Routine.Waiting != entry.Wait)
            {
                continue;
            }

            bool tooEarly = point == ResumePoint.Update && entry.Frame == Clock.FrameCount;
            if (tooEarly || entry.Routine.StillWaits())
            {
                list[kept++] = entry;
            }
        }

        list.RemoveRange(kept, count - kept);
    }

    public static void Reset() => Array.ForEach(waiting, list => list.Clear());

    private readonly record struct Entry(Routine Routine, Wait Wait, long Frame);
}
