using System.Text.Json.Nodes;
using Orvalis.Accounts;

namespace Orvalis.Tests.Accounts;

public sealed class SyncPlanTests : LogicTest
{
    /// <summary>An entry as the server lists it, changed at that second of one minute.</summary>
    internal static ShareableContent[] Items(string id, int? second, string oldID = "7_7") => second is null ? [] :
    [
        ShareableContent.CreateFromServerEntry(new JsonObject
        {
            ["content_id"] = id, ["old_id"] = oldID, ["content_type"] = "view",
            ["creation_date"] = "2024-05-01 10:00:00", ["last_modified"] = $"\"2024-05-01 10:00:0{second}\"",
        })!,
    ];

    [Theory]
    [InlineData(5, null, false, "upload")]
    [InlineData(5, 5, false, "")]
    [InlineData(5, 6, false, "download")]
    [InlineData(5, 4, false, "download")]
    [InlineData(5, 5, true, "remove")]
    [InlineData(5, 6, true, "remove")]
    [InlineData(5, 4, true, "compare")]
    [InlineData(null, 5, false, "download")]
    [InlineData(null, 5, true, "")]
    public void The_newer_copy_wins_and_a_deletion_wins_a_tie(int? here, int? there, bool isDeleted, string outcome)
    {
        foreach (bool isFirstSync in new[] { false, true })
        {
            Assert.Equal(outcome, Outcome(here, there, isDeleted, new() { IsFirstSync = isFirstSync }));
        }
    }

    [Theory]
    [InlineData(5, false, "delete")]
    [InlineData(6, false, "forget, download")]
    [InlineData(7, false, "forget, download")]
    [InlineData(7, true, "forget")]
    [InlineData(null, false, "forget")]
    public void A_deletion_here_gives_way_to_what_was_done_elsewhere_at_the_same_time_or_later(
        int? there, bool isDeletedThere, string outcome)
    {
        var memory = new SyncMemory { Deletions = Times(6) };
        Assert.Equal(outcome, Outcome(null, there, isDeletedThere, memory));

        // After a kill, the files of what was deleted may still be there.
        Assert.Equal(outcome + ", remove", Outcome(5, there, isDeletedThere, memory));
    }

    [Theory]
    [InlineData(5, 5, false, "change")]
    [InlineData(5, 5, true, "restore")]
    [InlineData(5, 6, false, "download")]
    [InlineData(4, 4, false, "")]
    public void Of_two_changes_in_one_second_the_one_that_is_still_to_be_sent_is_not_forgotten(
        int here, int there, bool isDeleted, string outcome) =>
        Assert.Equal(outcome, Outcome(here, there, isDeleted, new() { Changes = Times(5) }));

    [Theory]
    [InlineData(5, null, "")]
    [InlineData(5, 4, "")]
    [InlineData(6, null, "upload")]
    [InlineData(5, 6, "download")]
    public void What_is_too_large_for_the_server_is_left_out_until_it_changes(int here, int? there, string outcome) =>
        Assert.Equal(outcome, Outcome(here, there, false, new() { TooLarge = Times(5) }));

    /// <param name="there">The server's copy was changed at the fourth second when this device last saw it.</param>
    [Theory]
    [InlineData(4, false, "change")]
    [InlineData(5, false, "download")]
    [InlineData(6, false, "download")]
    [InlineData(7, false, "download")]
    [InlineData(7, true, "restore")]
    public void What_was_changed_here_meets_what_was_changed_elsewhere_whichever_is_later(
        int there, bool isDeleted, string outcome)
    {
        ShareableContent item = Items("1_1", 6)[0];
        item.Past = new() { ChangedFrom = new(Items("1_1", 4)[0].m_lastModified, "") };
        Assert.Equal(outcome, OutcomeFor([item], there, isDeleted, new()));
    }

    [Fact]
    public void An_item_converted_on_two_devices_gives_way_to_the_server_only_in_the_first_sync_and_unchanged()
    {
        SyncPlan Plan(bool isFirst, params string[] deleted) =>
            new(Items("1_1", 0), Items("2_2", 5), deleted.ToHashSet(), new() { IsFirstSync = isFirst });
        Assert.Equal(
            ("2_2", 0, 1), (Plan(true).Twins.Single().ReplacementID, Plan(true).Uploads.Count, Plan(true).Downloads.Count));
        Assert.Null(Plan(true, "2_2").Twins.Single().ReplacementID);
        Assert.Single(Plan(false).Uploads);

        // The user has gone on with his.
        var changed = new SyncPlan(Items("1_1", 9), Items("2_2", 5), new HashSet<string>(), new() { IsFirstSync = true });
        Assert.Single(changed.Uploads);
    }

    [Theory]
    [InlineData(0, false, true)]
    [InlineData(9, true, false)]
    public void A_sample_gives_way_to_the_server_in_any_sync_unless_the_user_has_changed_it(int second, bool isFirst, bool givesWay)
    {
        var plan = new SyncPlan(
            Items("1_1", second, "0_1"), Items("2_2", 5, "0_1"), new HashSet<string>(), new() { IsFirstSync = isFirst });
        Assert.Equal((givesWay, !givesWay), (plan.Twins.Count == 1, plan.Uploads.Count == 1));
    }

    private static Dictionary<string, long> Times(int second) => new() { ["1_1"] = Items("1_1", second)[0].m_lastModified };

    private static string Outcome(int? here, int? there, bool isDeletedThere, SyncMemory memory) =>
        OutcomeFor(Items("1_1", here), there, isDeletedThere, memory);

    private static string OutcomeFor(ShareableContent[] library, int? there, bool isDeletedThere, SyncMemory memory)
    {
        var plan = new SyncPlan(
            library, Items("1_1", there), isDeletedThere ? new HashSet<string> { "1_1" } : [], memory);
        string outcome = string.Join(", ",
        [
            .. plan.Deletions.Select(_ => "delete"), .. plan.SettledDeletions.Select(_ => "forget"),
            .. plan.Uploads.Select(_ => "upload"), .. plan.Downloads.Select(_ => "download"),
            .. plan.Changes.Select(change => change.IsMarkedDeleted ? "restore" : "change"),
            .. plan.Doubts.Select(_ => "compare"), .. plan.Twins.Select(_ => "twin"), .. plan.Removals.Select(_ => "remove"),
        ]);
        Assert.Equal(outcome is "" or "forget", plan.IsDoneBut(_ => false));
        return outcome;
    }
}
