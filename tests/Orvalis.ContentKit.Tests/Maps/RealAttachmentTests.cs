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
            SceneRow owner = PinSetJSON.Locate(muscle.Id) is null ? muscle.Parent! : muscle;
            IReadOnlyList<PinJSON> pins = PinSetJSON.Load(PinSetJSON.MusclePath(owner.Id))?.Pins ?? [];
            int side = SidedName.Of(owner).Side switch { "left" => 1, "right" => -1, _ => 0 };
            bool IsIn(PinJSON pin, Sex body) => Sources.Body.Find(PinNames.BoneIn(pin.Name))?.Sex.IsIn(body) != false;
            bool isWhole = new[] { Sex.Male, Sex.Female }.Where(body => muscle.Sex.IsIn(body))
                .All(body => pins.Where(pin => IsIn(pin, body)).DistinctBy(pin => PinNames.IsInsertion(pin.Name)).Count() == 2);
            if (!isWhole || pins.Any(pin => pin.Foot.X * side < -0.03f) || ViewOf(owner)?.GetSubviews()?.Count != 4)
            {
                faults.Add(muscle.DisplayName);
            }
        }

        Assert.InRange(muscles.Length, 400, 1000);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_trunk_is_only_ever_shown_faded_and_unlabelled()
    {
        TableRow[] lines = [.. Sources.Read("muscles/supply.tsv").Rows.Where(line => line["artery trunks"] != "")];
        Assert.NotEmpty(lines);
        Assert.All(lines, line =>
        {
            QuickviewJSON supply = ViewOf(Sources.Body.Find(line["muscle"])!)!.GetSubviewAtIndex(1)!;
            SceneRow[] faded =
                [.. TimelineScript.Items(supply.GetTimeline()!).Where(item => item.Command == TimelineScript.Transparent)
                .SelectMany(item => Sources.Body.Find(item.StructureID)!.Subtree())];
            Assert.All(line.List("artery trunks"), trunk =>
            {
                Assert.Contains(Sources.Body.Find(trunk)!.Subtree(), faded.Contains);
                Assert.DoesNotContain(trunk, supply.fields.structureTagData ?? "");
            });
            Assert.Contains("trunk", Sources.Texts.English(supply.fields.emptySelectionTextLink!));
        });
    }

    private static QuickviewJSON? ViewOf(SceneRow structure) =>
        QuickviewJSON.Load(ContentPaths.ExploreView(EntryIds.View("explore_" + structure.Id)));
}
