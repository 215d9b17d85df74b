/*
 * Turns the rows of samples.tsv into the JSON of the sample tours and a list of thumbnails to
 * take. Rows with the same sample key form one tour, each row a stop, while the notecard's key is
 * set apart and yields pictures only. Stage turns a row into meshes and a camera, for the
 * timelines and the pictures alike.
 */
using System.Text.Json.Nodes;
using Orvalis.Accounts;

namespace Orvalis.ContentKit.Views;

/// <summary>Writes the tours that the library holds at the first start, and names the pictures of the samples.</summary>
public sealed class SampleRecords(Sources sources, BuiltScene body)
{
    private const string Notecard = "sample_notecard";
    private const int NotecardPixels = 1200;

    public IEnumerable<Thumbnail> Write(PackFiles files)
    {
        // The lookup keeps keys in order of first appearance, which fixes both the order of the
        // tours and the numbers of their pictures.
        var samples = sources.Read("views/samples.tsv").Rows.ToLookup(row => sources.Texts.KeyIn(row, "sample"));
        var tours = samples.Where(sample => sample.Key != Notecard).ToList();
        files.AddRecord(LibrarySamples.ToursPath, new JsonArray([.. tours.Select(RecordOf)]));

        TableRow card = samples[Notecard].First();
        // Only first stops are pictured. The card comes last, so with three tours it is picture 4,
        // besides its own larger picture below.
        List<TableRow> pictured = [.. tours.Select(tour => tour.First()), card];
        return
        [
            .. pictured.Select((row, index) =>
                Picture(LibrarySamples.TourPicturePath + (index + 1), row, ShareableContent.thumbWidth)),
            Picture(LibrarySamples.NotecardPath, card, NotecardPixels),
        ];
    }

    private JsonObject RecordOf(IGrouping<string, TableRow> tour) => new()
    {
        ["name"] = tour.Key,
        ["stops"] = new JsonArray([.. tour.Select(stop => new JsonObject
        {
            ["gender"] = stop.OneOf("sex", "male", "female"),
            ["timeline"] = Stage(stop).Timeline(sources.Selections),
        })]),
    };

    private Thumbnail Picture(string resource, TableRow row, int pixels) =>
        new(resource, Stage(row), row.Choice<Sex>("sex"), pixels);

    /// <summary>
    /// A mesh both shown and faded stays solid. The camera fits the "frame" meshes alone, so it can
    /// close in on part of what is shown; without any, Framing would have no points to measure.
    /// </summary>
    private Staging Stage(TableRow row)
    {
        List<BuiltObject> Meshes(string column) => row[column] == "" ? [] : body.Meshes(sources.Selections.In(row, column));
        List<BuiltObject> solid = Meshes("show");
        var boxes = Meshes("frame").Select(mesh => mesh.Bounds).ToList();
        return solid.Count > 0 && boxes.Count > 0
            ? new Staging(body, solid, [.. Meshes("fade").Except(solid)],
                CameraPose.Framing(boxes, row.Number("yaw"), row.Number("pitch"), row.Number("zoom", 1)))
            : throw row.Error("a sample needs something to show and something to frame");
    }
}
