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
        string key = ShapeCache.KeyOf([Method, meshes.KeyOf(touched.Union(bones)), .. table.All.Select(place => place.Source.Text)]);
        byte[] sets = meshes.Cache.GetFile(key, () => Encoding.UTF8.GetBytes(PlaceAll(bones).ToText()));
        foreach ((string path, JsonNode? set) in JsonNode.Parse(sets)!.AsObject())
        {
            files.AddRecord(path, set!);
        }
    }

    private JsonObject PlaceAll(SceneRow[] bones)
    {
        // A bone is studied alone, a muscle among the bones around it.
        var sets = table.ByMuscle
            .Select(places => (Path: PinSetJSON.MusclePath(places.Key.Id), Places: places, Around: bones))
            .Concat(table.ByBone.Select(places => (Path: PinSetJSON.BonePath(places.Key.Id), Places: places, Around: (SceneRow[])[])));
        var placer = new PinPlacer(meshes);
        return new JsonObject(sets.AsParallel().AsOrdered().Select(set => KeyValuePair.Create(set.Path, (JsonNode?)placer.Place(
            set.Places, SizeOf(set.Places), [.. set.Around.Prepend(set.Places.Key).Select(row => (row, boxes[row]))]).ToJson())).ToList());
    }

    private float SizeOf(IGrouping<SceneRow, Attachment> places) =>
        places.Aggregate(boxes[places.Key], (box, place) => box.With(place.Point)).Size.Length();
}
