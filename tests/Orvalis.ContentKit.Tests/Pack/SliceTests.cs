using Orvalis.ContentKit.Sections;

namespace Orvalis.ContentKit.Tests.Pack;

[Collection(Folders.Collection)]
public sealed class SliceTests
{
    [Fact]
    public void Every_slice_has_a_pin_in_the_first_thing_that_it_is_made_to_show_and_the_body_s_left_on_the_right()
    {
        var sources = new Sources(Folders.Content);
        List<Series> all = Series.ReadAll(sources);
        Assert.Equal((10, 43), (all.Count, all.Sum(series => series.Slices.Count)));
        foreach ((Series series, Slice slice) in all.SelectMany(series => series.Slices, (series, slice) => (series, slice)))
        {
            string file = Path.Combine(Folders.RealPack, "xsection", "slices", slice.Id + "_bottom.json");
            var pins = System.Text.Json.Nodes.JsonNode.Parse(File.ReadAllText(file))!["pins"]!.AsArray()
                .Select(pin => (Row: sources.Body.Find(((string)pin!["id"]!).Split('-')[0])!, Across: (float)pin["x"]!)).ToList();
            Assert.True(pins.Count >= 10
                && pins[0].Row.Subtree().Any(slice.Shows[0].Contains), $"{slice.Id} misses its subject.");

            // A limb and a sagittal slice are all of one side.
            var sides = pins.ToLookup(pin => SidedName.Of(pin.Row).Side, pin => pin.Across);
            if (series.Plane != CutPlane.Sagittal && sides["left"].Any() && sides["right"].Any())
            {
                Assert.True(sides["left"].Average() > 0.5f && sides["right"].Average() < 0.5f, $"{slice.Id} is mirrored.");
            }
        }
    }
}
