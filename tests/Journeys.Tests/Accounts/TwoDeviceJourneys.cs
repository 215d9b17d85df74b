using System.Diagnostics;
using static Journeys.Tests.Accounts.Member;
using static Journeys.Tests.Library.Shelf;

namespace Journeys.Tests.Accounts;

/// <summary>
/// One person works on two computers at once, which do not agree on the date. The line between them and the server is cut, and all
/// three are killed, over and over.
/// </summary>
public sealed class TwoDeviceJourneys
{
    private const string Deleted = "-";

    /// <summary>ORVALIS_SYNC_STEPS=1000 gives the full count.</summary>
    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void No_work_is_lost_but_what_a_later_change_replaced_and_both_libraries_end_the_same()
    {
        int steps = Numbers.ParseIntOr(Environment.GetEnvironmentVariable("ORVALIS_SYNC_STEPS"), 20);
        using ScratchFolder data = new(), first = new(), second = new();
        ServerIn(data.Path).Dispose();
        using var line = new ShakyLine(data.Path);
        string root = line.Root;
        string[] homes = [first.Path, second.Path];
        Parallel.ForEach(homes, home =>
        {
            File.WriteAllText(JournalIn(home), "");
            while (Acts(home).Count(act => act.IsDone) < steps / 2)
            {
                Live(JournalIn(home), daysAhead: 2 * Random.Shared.Next(-1, 2), Device(root, home));
            }
        });

        line.IsSteady = true;
        Array.ForEach([homes[0], homes[1], homes[0]], home => SyncAndList(Device(root, home)));
        string[] kept = File.ReadAllLines(Path.Combine(first.Path, "list"));
        Assert.Equal(kept, File.ReadAllLines(Path.Combine(second.Path, "list")));
        foreach (IGrouping<string, Act> story in homes.SelectMany(Acts).GroupBy(act => act.Item))
        {
            string end = kept.SingleOrDefault(one => one.StartsWith(story.Key + " "))?.Split(' ')[1] ?? Deleted;
            Assert.True(!story.Any(act => act.IsDone) || story.Any(act => act.Name == end && !story.Any(act.IsReplacedBy)),
                $"{story.Key} ends as {end}:\n{string.Join('\n', story)}");
        }
    }

    private static string JournalIn(string home) => Path.Combine(home, "journal");

    /// <summary>In their order. What was begun and not done may or may not have happened.</summary>
    private static List<Act> Acts(string home)
    {
        List<Act> acts = [];
        foreach (string[] entry in File.ReadLines(JournalIn(home)).Select(entry => entry.Split(' ')))
        {
            if (entry is ["done", var time])
            {
                acts[^1] = acts[^1] with { Time = long.Parse(time) };
            }
            else
            {
                acts.Add(new Act(home, acts.Count, entry[0], entry[1], null));
            }
        }

        return acts;
    }

    private static void Live(string journal, int daysAhead, StartOptions options) => Journey.RunUntilKilled(user =>
    {
        Log.Output = TextWriter.Null;
        ShareableContent.Calendar = new WrongCalendar { Ahead = TimeSpan.FromDays(daysAhead) };
        user.StartSignedIn();
        user.CloseEyes();
        Journey.InviteKill();
        while (true)
        {
            Step(journal);
            for (int frames = Random.Shared.Next(40); frames > 0; frames--)
            {
                user.Frames();
                Thread.Sleep(5);
            }
        }
    }, options, TimeSpan.FromSeconds(0.5 + 3 * Random.Shared.NextDouble()));

    private static void Step(string journal)
    {
        void Note(string id, string name, Func<long> act)
        {
            File.AppendAllText(journal, $"{id} {name}\n");
            File.AppendAllText(journal, $"done {act()}\n");
        }

        ShareableContent? old = Items.GetAllContent().Where(item => !item.IsSample).Shuffle().FirstOrDefault();
        string fresh = "n" + Stopwatch.GetTimestamp();
        switch (Random.Shared.Next(10))
        {
            case < 5 when old is not null:
                Note(old.GetId(), fresh, () =>
                {
                    Items.ModifyContentName(old, fresh);
                    return old.m_lastModified;
                });
                break;
            case < 7 when old is not null:
                Note(old.GetId(), Deleted, () =>
                {
                    Items.DeleteElement(old);
                    return Math.Max(old.m_lastModified + TimeSpan.TicksPerSecond, ShareableContent.Calendar.GetUtcNow().Ticks);
                });
                break;
            case < 9:
                ShareableContent item = NewView(fresh);
                Note(item.GetId(), fresh, () =>
                {
                    Items.AddContentFromUserInputOrConversion(item, shouldSort: true, triggerEvent: true);
                    return item.m_lastModified;
                });
                break;
            default:
                UniversalAppMaster.instance.StartRoutine(Sync.StartSync());
                break;
        }
    }

    private static void SyncAndList(StartOptions options) => Journey.RunFromLaunch(user =>
    {
        user.StartSignedIn();
        user.SyncNow();
        Assert.False(Sync.m_syncError);
        File.WriteAllLines(DataFolder.Resolve("list")!, Items.GetAllContent().Select(item =>
            $"{item.GetId()} {item.GetName()} {item.m_lastModified} {item.View?.fields.name} {item.LoadThumbTex().GetPixel(0, 0)}").Order());
    }, options);

    /// <param name="Time">None if it was only begun.</param>
    private sealed record Act(string Home, int Order, string Item, string Name, long? Time)
    {
        public bool IsDone => Time is not null;

        /// <summary>
        /// On one device by whatever follows, and across devices by what is later. Within a second either may win: an act that
        /// meets another of its own second is sent as one of the next.
        /// </summary>
        public bool IsReplacedBy(Act other) => other.IsDone
            && (other.Home == Home ? other.Order > Order : other.Time > Time + TimeSpan.TicksPerSecond);
    }
}
