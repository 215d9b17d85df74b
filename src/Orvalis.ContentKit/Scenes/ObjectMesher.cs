namespace Orvalis.ContentKit.Scenes;

/// <summary>Gives a scene object its meshes: its shape, mirrored, cut and moved as the tables say.</summary>
internal sealed class ObjectMesher(BodyTables body, ShapeLibrary library, ShapeCache cache)
{
    private const float RoomBlend = 1;

    public ShapeRow ShapeOf(SceneRow row, Treatment treatment) => treatment.Shape ?? body.Shape(row.Shape, row.Source);

    /// <returns>Nothing when a cut takes the whole object away.</returns>
    public ObjectMesh? MeshOf(SceneRow row, Treatment treatment)
    {
        ShapeRow shape = ShapeOf(row, treatment);
        var mesh = new ObjectMesh(library.Finished(shape, row.Grow), library.KeyOf(shape, row.Grow));
        mesh = row.IsRegion ? Region(mesh, row) : mesh;
        mesh = row.IsMirrored ? new ObjectMesh(mesh.Levels.Map(level => level.Mirrored()), mesh.Key + " mirrored") : mesh;
        if (treatment.Cut is { } plane)
        {
            mesh = Derived(mesh, FormattableString.Invariant($"{plane.Normal} {plane.D} {treatment.Face}"),
                level => MeshCutter.Slice(level, plane, treatment.Face));
        }

        if (mesh.Levels.Fine.TriangleCount == 0)
        {
            return null;
        }

        Levels levels = mesh.Levels.Coarse.TriangleCount > 0 ? mesh.Levels : mesh.Levels with { Coarse = mesh.Levels.Fine };
        Matrix4x4 pose = Matrix4x4.CreateRotationX(float.DegreesToRadians(treatment.Tilt), treatment.Hinge)
            * Matrix4x4.CreateTranslation(row.IsMirrored ? treatment.Move.Mirrored() : treatment.Move);
        return pose.IsIdentity
            ? mesh with { Levels = levels }
            : new ObjectMesh(levels.Map(level => level.Transformed(pose)),
                FormattableString.Invariant($"{mesh.Key} {treatment.Tilt} {treatment.Hinge} {treatment.Move}"));
    }

    private ObjectMesh Derived(ObjectMesh source, string how, Func<ShapeMesh, ShapeMesh> change)
    {
        string key = ShapeCache.KeyOf(source.Key, how);
        return new ObjectMesh(cache.Get(key, () => source.Levels.Map(level => TriangleOrder.ForDrawing(change(level)))), key);
    }

    /// <summary>
    /// Regions are taken off one after the other, each from what the last one left. Cutting each out of the whole would leave
    /// pinholes where three of them meet. Those with a room of their own come first, and the seeds share what they leave.
    /// </summary>
    private ObjectMesh Region(ObjectMesh whole, SceneRow row)
    {
        SceneRow[] regions =
            [.. body.Scene.Rows.Where(other => other.Shape == row.Shape && other.IsRegion).OrderBy(other => other.Room is null)];
        int own = Array.IndexOf(regions, row);
        string seeds = string.Join('|', regions.Select(region => region.Source["flags"]));
        ObjectMesh share = Derived(whole, $"{seeds} {own}", rest =>
        {
            for (int i = 0; i <= own && i < regions.Length - 1; i++)
            {
                Field territory = regions[i].Room?.ToField(RoomBlend)
                    ?? new Territory([.. regions[i].Seeds], [.. regions.Skip(i + 1).SelectMany(later => later.Seeds)]);
                rest = MeshCutter.Share(rest, territory, isInside: i == own);
            }

            return rest;
        });
        return share.Levels.Fine.TriangleCount > 0
            ? share
            : throw row.Source.Error("no surface lies nearest to these seeds or in this room");
    }
}
