/*
 * Creates one saved item for each pair of acts, brings all of them to both devices, lets each
 * device act, and synchronizes until both should agree. While Act performs an act, it also notes
 * in the Pair which texts and which name must survive. FaultsOf then compares these expectations
 * with the library. Both devices run in one process and take turns, so each step first switches
 * with Go or Use. The order of acting, the calendars and the order of connecting come from Ways.
 */
using Orvalis.Accounts;

namespace Orvalis.Tests.Accounts;

/// <summary>
/// Two devices each do something to the same saved view or tour, in every pair of things to do. Whatever was written or named is
/// there afterwards, unless somebody has removed it who had seen it, and there is no copy that nobody needs.
/// </summary>
public sealed class PairTests : DeviceTest
{
    private const string Laptop = "laptop", Desktop = "desktop";
    private const string Nothing = "nothing", Rename = "rename", Delete = "delete", Write = "write", Draw = "draw",
        Label = "label", WriteLate = "write into what was open before", SecondStop = "write at the second stop",
        BothStops = "write at both stops";

    /// <summary>
    /// Has to stand before the two lists of acts, because static fields are initialized in the
    /// order of the text and both lists read it.
    /// </summary>
    private static readonly bool areAll = Environment.GetEnvironmentVariable("ORVALIS_PAIRS") is not null;
    private static readonly string[] viewActs =
        areAll ? [Nothing, Rename, Delete, Write, WriteLate, Draw, Label] : [Nothing, Rename, Delete, Write, WriteLate];

    private static readonly string[] tourActs =
        areAll ? [Nothing, Rename, Delete, WriteLate, SecondStop, BothStops] : [WriteLate, BothStops];

    /// <summary>
    /// Holds what each device had open before either acted; WriteLate saves from here, not from the
    /// item's present state.
    /// </summary>
    private readonly Dictionary<(string Device, string ID), QuickviewJSON> opened = [];

    /// <summary>When the two act.</summary>
    public enum Meeting
    {
        /// <summary>Both are offline.</summary>
        Apart,

        /// <summary>Both are online, and neither has heard of the other's act.</summary>
        AtOnce,

        /// <summary>The desktop has fetched what the laptop did.</summary>
        InTurn,
    }

    /// <summary>Some of them always, and with ORVALIS_PAIRS=1 all.</summary>
    public static TheoryData<Meeting, bool, int, string> Ways()
    {
        (Meeting, bool, int, string)[] some =
        [
            (Meeting.Apart, true, 0, Laptop), (Meeting.Apart, false, 2, Desktop), (Meeting.AtOnce, true, -2, Laptop),
            (Meeting.InTurn, true, 0, Laptop),
        ];
        // Gives 30 ways: 12 each for Apart and AtOnce, and 6 for InTurn, where the desktop has to
        // be the later one. The query is deferred, so it does not run when only some are wanted.
        var all =
            from meeting in Enum.GetValues<Meeting>()
            from isDesktopLater in meeting == Meeting.InTurn ? new[] { true } : [true, false]
            from days in new[] { 0, 2, -2 }
            from first in new[] { Laptop, Desktop }
            select (meeting, isDesktopLater, days, first);
        var ways = new TheoryData<Meeting, bool, int, string>();
        foreach ((Meeting meeting, bool isDesktopLater, int days, string first) in areAll ? all : some)
        {
            ways.Add(meeting, isDesktopLater, days, first);
        }

        return ways;
    }

    /// <param name="daysAhead">How far the laptop's calendar is ahead of the desktop's.</param>
    /// <param name="first">The device that connects first.</param>
    [Theory]
    [MemberData(nameof(Ways))]
    public void Nothing_that_one_device_has_made_is_taken_away_by_an_act_on_another(
        Meeting meeting, bool isDesktopLater, int daysAhead, string first)
    {
        // The devices share one calendar, so it is set anew at each switch. With daysAhead at -2,
        // a laptop that acts second, at hour 2, stamps its change 46 hours before hour 0, and thus
        // earlier than the desktop's at hour 1.
        void Go(string device, int hours)
        {
            Use(device);
            Ahead = TimeSpan.FromHours(hours) + TimeSpan.FromDays(device == Laptop ? daysAhead : 0);
        }

        void SyncOn(int hours, params string[] devices) => Array.ForEach(devices, device =>
        {
            Go(device, hours);
            SyncNow();
            Assert.False(Sync.m_syncError);
        });

        Go(Laptop, 0);
        // Spreading into a list runs the lazy PairsOf now, while the laptop is in use.
        List<Pair> pairs = [.. PairsOf("view", viewActs), .. PairsOf("tour", tourActs)];
        SyncOn(0, Laptop, Desktop, Laptop);
        foreach (string device in new[] { Laptop, Desktop })
        {
            Use(device);
            pairs.ForEach(pair => opened[(device, pair.ID)] = Open(Library.GetContentWithID(pair.ID)!));
        }

        string[] order = isDesktopLater ? [Laptop, Desktop] : [Desktop, Laptop];
        foreach ((int index, string device) in order.Index())
        {
            if (meeting == Meeting.InTurn)
            {
                SyncOn(index, device);
            }

            Go(device, index + 1);
            // Must follow Go, because Use asks for the server's address and thereby starts the
            // server again.
            if (meeting == Meeting.Apart)
            {
                GoOffline();
            }

            pairs.ForEach(pair => Act(pair, device, isKnowing: meeting == Meeting.InTurn));

            // There is no screen to picture, after which what was written would be sent.
            pairs.Select(pair => Library.GetContentWithID(pair.ID)).OfType<ShareableContent>()
                .Where(item => item.Past.ChangedFrom is not null).ToList().ForEach(Sync.OnModifyContent);
            Rest();
        }

        string second = first == Laptop ? Desktop : Laptop;
        // The first device connects twice: the second can add its own changes only after the first
        // has sent, and the first then has to fetch them. The first is still in use when its
        // library is listed below.
        SyncOn(3, first, second, first);
        string[] here = Everything;
        Use(second);
        Assert.Equal(here, Everything);
        Assert.Equal("", string.Join('\n', pairs.SelectMany(pair => FaultsOf(pair, meeting == Meeting.InTurn))));
    }

    /// <summary>
    /// The fingerprint does not change with the name, so the name is listed beside it.
    /// </summary>
    private static string[] Everything =>
        [.. Library.GetAllContent().Select(item => $"{item.GetId()} {item.GetName()} {item.Fingerprint}").Order()];

    private static IEnumerable<Pair> PairsOf(string type, string[] acts)
    {
        foreach ((string onLaptop, string onDesktop) in acts.SelectMany(one => acts.Select(other => (one, other))))
        {
            // The count grows with each item, which keeps keys apart. The final point keeps one
            // key from being the start of another, as view1 would be of view12; FaultsOf searches
            // by that start.
            string key = $"{type}{Library.NumContent()}.";
            static QuickviewJSON NewView() => QuickviewJSON.Create("{0||enableRender|~1}", "male", "");
            QuickviewJSON view = type == "view" ? NewView()
                : QuickviewJSON.CreateForShareableContentTour(key, [NewView(), NewView()]);
            var item = new ShareableContent(view, type, key);
            Library.AddContentFromUserInputOrConversion(item, shouldSort: false, triggerEvent: false);
            yield return new Pair(key, item.GetId(), onLaptop, onDesktop);
        }
    }

    /// <summary>As it is on the screen.</summary>
    private static QuickviewJSON Open(ShareableContent item)
    {
        var shown = QuickviewJSON.CreateFromQuickviewJSON(item.View!);
        item.NoteOpened(shown);
        shown.BeginWithoutWork();
        return shown;
    }

    private void Act(Pair pair, string device, bool isKnowing)
    {
        string act = device == Laptop ? pair.OnLaptop : pair.OnDesktop, mark = $"<{pair.Key}{device}>";
        ShareableContent? item = Library.GetContentWithID(pair.ID);
        void Save(QuickviewJSON? root, Action<QuickviewJSONFields> change, params int[] stops)
        {
            // If the item is gone there is nothing to write into, and no mark is expected.
            if (root is null)
            {
                return;
            }

            foreach (int stop in stops)
            {
                root.currentSubviewIndex = stop;
                change(root.GetCurrentActiveView().fields);
                root.NoteAnnotation();
            }

            // Added once even for two stops, because FaultsOf takes more than one mark to mean
            // that both devices wrote.
            pair.Marks.Add(mark);
            Library.SaveOpened(root);
        }

        QuickviewJSON? fresh = item is null ? null : Open(item);
        switch (act)
        {
            case Rename when item is not null:
                Library.ModifyContentName(item, pair.Key + device);
                // Who knew of the other's act wins by whatever calendar; otherwise the later stamp
                // does. If the laptop is two days ahead and renames at hour 1, its stamp is hour
                // 49, so the desktop's name from hour 2 is not expected to stay.
                if (isKnowing || item.m_lastModified > pair.Named.Time)
                {
                    pair.Named = (pair.Key + device, item.m_lastModified);
                }

                break;
            case Delete when item is not null:
                // Only marks that this device can see are given up. A text that the other wrote
                // unseen must outlive the deletion, and likewise a name.
                pair.Marks.RemoveAll(one => TextsIn(item).Contains(one));
                pair.Named = pair.Named.Name == item.GetName() ? default : pair.Named;
                Library.DeleteElement(item);
                break;
            case Write: Save(fresh, fields => fields.notepadData += mark, 0); break;
            case Draw: Save(fresh, fields => fields.drawingData += mark, 0); break;
            case Label: Save(fresh, fields => fields.structureTagData += mark, 0); break;
            case SecondStop: Save(fresh, fields => fields.notepadData += mark, 1); break;
            case BothStops: Save(fresh, fields => fields.notepadData += mark, 0, 1); break;
            // Works without an item: what was open can still be saved after a deletion was
            // fetched, and its mark is then expected.
            case WriteLate: Save(opened[(device, pair.ID)], fields => fields.notepadData += mark, 0); break;
        }
    }

    /// <summary>
    /// A plain view has no subviews, and Concat takes null fields as empty.
    /// </summary>
    private static string TextsIn(ShareableContent item) => string.Concat((item.View!.GetSubviews() ?? []).Prepend(item.View)
        .SelectMany(view => new[] { view.fields.notepadData, view.fields.drawingData, view.fields.structureTagData }));

    private static IEnumerable<string> FaultsOf(Pair pair, bool isInTurn)
    {
        ShareableContent[] items = [.. Library.GetAllContent().Where(item => item.GetName().StartsWith(pair.Key))];
        string texts = string.Concat(items.Select(TextsIn));
        foreach (string mark in pair.Marks.Where(mark => !texts.Contains(mark)))
        {
            yield return $"{pair}: {mark} is lost";
        }

        if (pair.Named.Name is { } name && !items.Any(item => item.GetName() == name))
        {
            yield return $"{pair}: it is not called {name}";
        }

        // Who writes into what he has just opened has seen what was there.
        bool areTwo = pair.Marks.Count > 1 && (!isInTurn || pair.OnDesktop == WriteLate);
        // Two items may remain only where both wrote without seeing each other's text. Delete on
        // both sides allows none; Write against an unknowing Delete allows one, for the mark;
        // Nothing on both sides allows one, since nobody deleted.
        int most = areTwo ? 2 : pair.Marks.Count > 0 || pair.Named.Name is not null || !pair.IsDeleted ? 1 : 0;
        if (items.Length > most || items.DistinctBy(item => item.GetName()).Count() < items.Length)
        {
            yield return $"{pair}: {items.Length} items, {string.Join(", ", items.Select(item => item.GetName()))}";
        }
    }

    private sealed record Pair(string Key, string ID, string OnLaptop, string OnDesktop)
    {
        /// <summary>What was written, and removed by nobody who had seen it.</summary>
        public List<string> Marks { get; } = [];

        /// <summary>
        /// The name that must be found at the end, with its stamp. A null name demands none, and
        /// its zero time lets the next rename count.
        /// </summary>
        public (string? Name, long Time) Named { get; set; }

        public bool IsDeleted => OnLaptop == Delete || OnDesktop == Delete;

        public override string ToString() => $"{Key} ({OnLaptop}; {OnDesktop})";
    }
}
