namespace Orvalis.ContentKit.Attachments;

/// <summary>Bakes the red and blue map of each group of bones.</summary>
internal static class PaintMaps
{
    private static readonly string Method = MapBaker.Method + ShapeCache.HashOfSources("attachments/");

    public static void Write(AttachmentTable table, BodyMeshes meshes, PackFiles files) =>
        Together.Run(PaintGroups.Names.Select(group =>
            (Action)(() => files.Add(PaintGroups.MapPath(group) + ".png", MapOf(group, table, meshes)))));

    private static byte[] MapOf(string group, AttachmentTable table, BodyMeshes meshes)
    {
        // A mirrored bone shows the texels of the left one.
        SceneRow[] bones = [.. meshes.RowsIn(group)];
        var patches = table.All.Where(place => place.Patch is not null)
            .SelectMany(place => place.Host!.Subtree().Intersect(bones).Select(bone => (Place: place, Bone: bone)))
            .Where(each => !each.Bone.IsMirrored)
            .DistinctBy(each => (each.Bone.Shape, each.Place.IsMirrored, each.Place.Source["region"]))
            .ToList();
        string key = ShapeCache.KeyOf([Method, meshes.KeyOf(bones), .. patches.Select(each => each.Place.Source.Text)]);
        return meshes.Cache.GetFile(key, () => MapBaker.Bake(meshes.AtlasOf(group), patches
            .Select(each => new Coat(each.Bone.Shape, PatchOf(each.Place, meshes), each.Place.PatchColour))
            .OrderByDescending(coat => AreaOf(coat.Region.Reach.Size))));
    }

    /// <summary>Roughly. Large patches are painted first, so that they cover no small ones.</summary>
    private static float AreaOf(Vector3 size) => size.X * size.Y + size.Y * size.Z + size.Z * size.X;

    /// <summary>A patch goes along with its pin: bones get reshaped, and those of the midline are not quite symmetric.</summary>
    private static Region PatchOf(Attachment place, BodyMeshes meshes) =>
        place.Patch!.Moved(PinPlacer.FootOf(place, meshes) - place.Point);
}
