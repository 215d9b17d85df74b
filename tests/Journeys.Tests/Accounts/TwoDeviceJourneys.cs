/*
 * Lets two programs take random steps against one server and then holds their journals against the
 * libraries they end with. Live runs a program until it is killed, and Step notes each act before
 * and after it happens, so that Acts can tell what was done from what was only begun. Once both
 * journals are long enough the line becomes steady, and SyncAndList lets the devices catch up and
 * write their libraries to files. New names and words carry a timestamp, which lets the checks
 * trace them to the act they came from.
 */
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
    private const string Wordless = "words";

    private enum Kind
    {
        Name,
        Word,
        Deletion,
    }

    /// <summary>ORVALIS_SYNC_STEPS=1000 gives the full count.</summary>
    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void No_work_is_lost_but_what_somebody_has_seen_and_removed_and_both_libraries_end_the_same()
    {
        int steps = Numbers.ParseIntOr(Environment.GetEnvironmentVariable("ORVALIS_SYNC_STEPS"), 20);
        using ScratchFolder data = new(), first = new(), second = new();
        // Only the account is needed. This server must be gone before the line starts its own on
        // the same folder.
        ServerIn(data.Path).Dispose();
        using var line = new ShakyLine(data.Path);
        string root = line.Root;
        string[] homes = [first.Path, second.Path];
        Parallel.ForEach(homes, home =>
        {
            File.WriteAllText(JournalIn(home), "");
            while (Acts(home).Count(act => act.IsDone) < steps / 2)
            {
                // Next(-1, 2) gives -1, 0 or 1, so the calendar of each run is two days behind,
                // right or two days ahead.
                Live(JournalIn(home), daysAhead: 2 * Random.Shared.Next(-1, 2), Device(root, home));
            }
        });

        line.IsSteady = true;
        // The first device goes again because the second may have brought changes to the server
        // after its first sync.
        Array.ForEach([homes[0], homes[1], homes[0]], home => SyncAndList(Device(root, home)));
        string[] kept = File.ReadAllLines(Path.Combine(first.Path, "list"));
        Assert.Equal(kept, File.ReadAllLines(Path.Combine(second.Path, "list")));
        Item[] items =
            [.. kept.Select(line => line.Split(' ')).Select(line => new Item(line[0], line[1], [.. WordsIn(line[2])]))];
        Act[] acts = [.. homes.SelectMany(Acts)];
        HashSet<string> removed = [.. acts.Where(act => act.Kind == Kind.Deletion).SelectMany(act => WordsIn(act.Text))];
        // A finished word must be in some item or among the words of a deletion. Deletions that
        // were only begun count too, since they may have happened.
        Assert.Empty(acts.Where(act => act is { Kind: Kind.Word, IsDone: true }).Select(act => act.Text)
            .Except(removed).Except(items.SelectMany(item => item.Words)));
        // Two items may share words only if each has one that the other lacks: n1.n2 beside n1.n3
        // is fine, but n1 beside n1.n2 is a leftover copy. Items without words are left out, as
        // the empty set is a subset of any other.
        Assert.Empty(items.Where(item => item.Words.Count > 0
            && items.Any(other => other != item && item.Words.IsSubsetOf(other.Words))).Select(item => item.Name));
        foreach (IGrouping<string, Act> story in acts.GroupBy(act => act.Item))
        {
            // Of two new names the later one stays, unless the item was deleted where it was given.
            Item? end = items.SingleOrDefault(item => item.ID == story.Key);
            Act[] names = [.. story.Where(act => act is { Kind: Kind.Name, IsDone: true } && !story.Any(act.IsDeletedBy))];
            // If the item is gone, nothing may have been finished or there must be a deletion. If
            // it is there, its name must come from an act that none of the names above replaces;
            // that act may be one that was only begun.
            Assert.True(end is null ? !story.Any(act => act.IsDone) || story.Any(act => act.Kind == Kind.Deletion)
                : names.Length == 0 || story.Any(act => act.Text == end.Name && !names.Any(act.IsReplacedBy)),
                $"{story.Key} ends as {end}:\n{string.Join('\n', story)}");
        }
    }

    /// <summary>
    /// The first part is the text that an item begins with, so "words.n1.n2" gives n1 and n2.
    /// </summary>
    private static IEnumerable<string> WordsIn(string text) => text.Split('.', StringSplitOptions.RemoveEmptyEntries).Skip(1);

    private static string JournalIn(string home) => Path.Combine(home, "journal");

    /// <summary>In their order. What was begun and not done may or may not have happened.</summary>
    private static List<Act> Acts(string home)
    {
        List<Act> acts = [];
        foreach (string[] entry in File.ReadLines(JournalIn(home)).Select(entry => entry.Split(' ')))
        {
            // A done line belongs to the act just before it, as a program finishes one act before
            // it begins the next. After a kill in between, the next line is another act, and the
            // earlier one keeps its empty time.
            if (entry is ["done", var time])
            {
                acts[^1] = acts[^1] with { Time = long.Parse(time) };
            }
            else
            {
                acts.Add(new Act(home, acts.Count, Enum.Parse<Kind>(entry[0]), entry[1], entry[2], null));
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
        // The entry is written before the act and the done line after it, since act() runs while
        // the second text is put together. A kill between the two leaves an act that was begun and
        // not done.
        void Note(Kind kind, string id, string text, Func<long> act)
        {
            File.AppendAllText(journal, $"{kind} {id} {text}\n");
            File.AppendAllText(journal, $"done {act()}\n");
        }

        ShareableContent? old = Items.GetAllContent().Where(item => !item.IsSample).Shuffle().FirstOrDefault();
        string fresh = "n" + Stopwatch.GetTimestamp();
        // With an item at hand, 3 of 10 steps rename it, 3 add a word, 1 deletes it, 2 make a new
        // item and 1 starts a sync. Without one, the values 0 to 8 all end up making an item.
        switch (Random.Shared.Next(10))
        {
            case < 3 when old is not null:
                Note(Kind.Name, old.GetId(), fresh, () =>
                {
                    Items.ModifyContentName(old, fresh);
                    return old.m_lastModified;
                });
                break;
            case < 6 when old is not null:
                Note(Kind.Word, old.GetId(), fresh, () =>
                {
                    QuickviewJSON view = QuickviewJSON.CreateFromQuickviewJSON(old.View!);
                    old.NoteOpened(view);
                    view.fields.infoLink += "." + fresh;
                    Items.SaveOpened(view);
                    return old.m_lastModified;
                });
                break;
            case < 7 when old is not null:
                // These are the words that this device knows of. One that the other device added
                // meanwhile is not among them, so its loss would not be excused.
                Note(Kind.Deletion, old.GetId(), old.View!.fields.infoLink!, () =>
                {
                    Items.DeleteElement(old);
                    return old.m_lastModified;
                });
                break;
            case < 9:
                ShareableContent item = NewView(fresh);
                item.View!.fields.infoLink = Wordless;
                Note(Kind.Name, item.GetId(), fresh, () =>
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
        // Sorting makes the two files comparable. Underscores replace the spaces in a name because
        // the first three fields are later found by splitting at spaces.
        File.WriteAllLines(DataFolder.Resolve("list")!, Items.GetAllContent().Select(item =>
            $"{item.GetId()} {item.GetName().Replace(' ', '_')} {(item.IsSample ? Wordless : item.View?.fields.infoLink)} "
            + $"{item.m_lastModified} {item.View?.fields.name} {PictureOf(item)}").Order());
    }, options);

    /// <summary>That of a view which was written into may still have been on its way when the program was killed.</summary>
    private static string PictureOf(ShareableContent item) =>
        item.View?.fields.infoLink == Wordless ? item.LoadThumbTex().GetPixel(0, 0).ToString() : "";

    private sealed record Item(string ID, string Name, HashSet<string> Words);

    /// <param name="Text">The new name or word, or the words that were deleted.</param>
    /// <param name="Time">None if it was only begun.</param>
    private sealed record Act(string Home, int Order, Kind Kind, string Item, string Text, long? Time)
    {
        public bool IsDone => Time is not null;

        /// <summary>By another name. On one device by whatever follows, and across devices by what is later.</summary>
        public bool IsReplacedBy(Act other) =>
            other.Home == Home ? other.Order > Order : other.Time > Time + TimeSpan.TicksPerSecond;

        /// <summary>What another device has changed meanwhile goes on without it.</summary>
        public bool IsDeletedBy(Act other) => other.Kind == Kind.Deletion && other.Home == Home && other.Order > Order;
    }
}
