/*
 * Checks the pins and explore views of muscles. The first test loads them from the real pack,
 * which the constructor adds as a resource root, and gathers the names of faulty muscles so that
 * one run reports them all. The second changes one supply row in a copy of the content, writes the
 * records in memory and inspects the resulting supply view.
 */
using System.Text.Json.Nodes;
using Orvalis.ContentKit.Tests.Pack;
using Orvalis.Overlays;
using Orvalis.Views;
using Stage.Storage;
using Stage.Tests;

namespace Orvalis.ContentKit.Tests.Maps;

[Collection(Folders.Collection)]
public sealed class RealAttachmentTests : StageTest
{
    private static readonly Sources Sources = new(Folders.Content);

    public RealAttachmentTests() => Resources.AddRoot(Folders.RealPack);

    [Fact]
    public void Every_muscle_has_an_origin_and_an_insertion_on_its_own_side_in_each_body_and_a_view_of_four_parts()
    {
        SceneRow[] muscles = [.. Sources.Body.Rows.Where(row => row.MaterialName == "Muscles").Select(Selections.StructureOf)
            .Where(row => row.Systems.Contains("muscular")).Distinct()];
        List<string> faults = [];
        foreach (SceneRow muscle in muscles)
        {
            // A muscle without a pin set of its own is judged by the pins and the view of its
            // parent.
            SceneRow owner = PinSetJSON.Locate(muscle.Id) is null ? muscle.Parent! : muscle;
            IReadOnlyList<PinJSON> pins = PinSetJSON.Load(PinSetJSON.MusclePath(owner.Id))?.Pins ?? [];
            // Left is positive X. A pin may cross the middle by 0.03: on the right, X = 0.05 gives
            // -0.05 and is a fault. Side 0 makes the product zero, so an unsided muscle can't fail
            // this.
            int side = SidedName.Of(owner).Side switch { "left" => 1, "right" => -1, _ => 0 };
            // A bone that isn't found gives null, which counts as present. A pin is left out only
            // if its bone is known and missing from this body.
            bool IsIn(PinJSON pin, Sex body) => Sources.Body.Find(PinNames.BoneIn(pin.Name))?.Sex.IsIn(body) != false;
            // DistinctBy on a yes or no leaves two pins only if there is at least one origin and
            // one insertion. This must hold in each sex that has the muscle.
            bool isWhole = new[] { Sex.Male, Sex.Female }.Where(body => muscle.Sex.IsIn(body))
                .All(body => pins.Where(pin => IsIn(pin, body)).DistinctBy(pin => PinNames.IsInsertion(pin.Name)).Count() == 2);
            // A view that is missing gives null, which differs from 4 and so counts as a fault
            // too.
            if (!isWhole || pins.Any(pin => pin.Foot.X * side < -0.03f) || ViewOf(owner)?.GetSubviews()?.Count != 4)
            {
                faults.Add(muscle.DisplayName);
            }
        }

        // An empty or shrunken selection would otherwise pass without testing much.
        Assert.InRange(muscles.Length, 400, 1000);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_trunk_is_only_ever_shown_faded_and_unlabelled()
    {
        const string LongHead = "400631", BrachialArtery = "401227";
        using var content = new ScratchFolder(Folders.Content);
        string path = content["muscles/supply.tsv"];
        // Only the row of this muscle is replaced. Its first three cells stay, and the artery goes
        // into the last one.
        File.WriteAllLines(path, File.ReadAllLines(path).Select(line => line.Split('\t') is [LongHead, var name, var nerves, ..]
            ? string.Join('\t', LongHead, name, nerves, "", "elbow_flexion", "", "", BrachialArtery)
            : line));
        (var sources, var files) = (new Sources(content.Path), new PackFiles());
        PackBuilder.WriteRecords(sources, RealScenes.For(sources), files);

        byte[] record = files.Contents[ContentPaths.ExploreView(EntryIds.View("explore_" + LongHead)) + PackFiles.RecordExtension];
        QuickviewJSON supply = QuickviewJSON.GetQuickviewJSON(JsonNode.Parse(record)).GetSubviewAtIndex(1)!;
        // An item may fade a whole group, so each is widened to its subtree before the artery's
        // parts are looked up.
        var faded = TimelineScript.Items(supply.GetTimeline()!).Where(item => item.Command == TimelineScript.Transparent)
            .SelectMany(item => sources.Body.Find(item.StructureID)!.Subtree());
        Assert.Contains(sources.Body.Find(BrachialArtery)!.Subtree(), faded.Contains);
        Assert.DoesNotContain(BrachialArtery, supply.fields.structureTagData ?? "");
        Assert.Contains("trunk", sources.Texts.English(supply.fields.emptySelectionTextLink!));
    }

    private static QuickviewJSON? ViewOf(SceneRow structure) =>
        QuickviewJSON.Load(ContentPaths.ExploreView(EntryIds.View("explore_" + structure.Id)));
}
