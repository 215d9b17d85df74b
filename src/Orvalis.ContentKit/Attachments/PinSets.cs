/*
 * Places the pins of each muscle and each bone in the attachment table, and adds every set to the
 * pack as a record of its own. Write derives a key from all that the pins depend on, and PlaceAll
 * runs only when the cache has no result for it. The cached file is one JSON object from record
 * path to pin set, which Write splits up again.
 */
using System.Text;
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Attachments;

/// <summary>Writes a set of pins for each muscle and for each bone that a muscle holds on to.</summary>
internal sealed class PinSets(AttachmentTable table, BuiltScene body, BodyMeshes meshes)
{
    private static readonly string Method = ShapeCache.HashOfSources("attachments/");

    private readonly Dictionary<SceneRow, Bounds> boxes =
        body.Objects.ToDictionary(built => built.Row, built => SceneFrame.InMillimetres(built.Bounds));

    public void Write(PackFiles files)
    {
        SceneRow[] bones = [.. body.Objects.Select(built => built.Row).Where(row => Atlas.NameFor(row) is not null)];
        var touched = table.All.SelectMany(place => (SceneRow[])[place.Muscle, place.Host ?? place.Muscle]).Distinct()
            .SelectMany(row => row.Subtree()).Where(row => row.HasShape);
        // Bones are included even where no muscle touches them, because pin heads must stay clear
        // of them. Whatever else comes to influence the placing must go in here too, or stale pins
        // would be served.
        string key =
            ShapeCache.KeyOf([Method, meshes.KeyOf(touched.Union(bones)), .. table.All.Select(place => place.Source.Text)]);
        byte[] sets = meshes.Cache.GetFile(key, () => Encoding.UTF8.GetBytes(PlaceAll(bones).ToText()));
        foreach ((string path, JsonNode? set) in JsonNode.Parse(sets)!.AsObject())
        {
            files.AddRecord(path, set!);
        }
    }

    private JsonObject PlaceAll(SceneRow[] bones)
    {
        var placer = new PinPlacer(meshes);
        JsonNode? Place(IGrouping<SceneRow, Attachment> places, SceneRow[] around) =>
            placer.Place(places, SizeOf(places), [.. around.Prepend(places.Key).Select(row => (row, boxes[row]))]).ToJson();

        // A muscle is studied among the bones around it, a bone alone.
        return new JsonObject(
        [
            .. table.ByMuscle.AsParallel().AsOrdered()
                .Select(places => KeyValuePair.Create(PinSetJSON.MusclePath(places.Key.Id), Place(places, bones))),
            .. table.ByBone.AsParallel().AsOrdered()
                .Select(places => KeyValuePair.Create(PinSetJSON.BonePath(places.Key.Id), Place(places, []))),
        ]);
    }

    /// <summary>
    /// The diagonal in millimetres, with the pins' points included. With 176, PinPlacer makes heads
    /// of radius 0.7 + 176 / 88 = 2.7.
    /// </summary>
    private float SizeOf(IGrouping<SceneRow, Attachment> places) =>
        places.Aggregate(boxes[places.Key], (box, place) => box.With(place.Point)).Size.Length();
}
