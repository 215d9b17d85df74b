/*
 * Bakes one map for all landmark groups with the same map name and works out how each landmark is
 * best seen. Write adds the finished picture to the pack files, then searches that picture for the
 * sights and stores them for SightOf. Both results are kept in the cache, so unchanged input needs
 * neither step again.
 */
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Stage.Rendering;

namespace Orvalis.ContentKit.Landmarks;

/// <summary>Bakes the maps of the landmarks, and finds the direction from which each landmark is seen best.</summary>
internal sealed class LandmarkMaps(BodyMeshes meshes)
{
    /// <summary>
    /// Begins the key of each map, so a change in either part leads to new keys and away from maps
    /// cached before.
    /// </summary>
    private static readonly string Method = MapBaker.Method + ShapeCache.HashOfSources("landmarks/");

    /// <summary>
    /// LandmarkGroup is a record whose lists compare by reference, so SightOf finds a sight only
    /// for the groups that were given to Write, not for equal ones read anew.
    /// </summary>
    private readonly ConcurrentDictionary<(LandmarkGroup, Landmark), Sight> sights = [];

    /// <summary>Known after <see cref="Write"/>. Its area is 0 for a landmark that shows nowhere.</summary>
    public Sight SightOf(LandmarkGroup group, Landmark landmark) => sights[(group, landmark)];

    public void Write(IEnumerable<LandmarkGroup> groups, PackFiles files) =>
        Together.Run(groups.GroupBy(group => group.MapName).Select(sharing => (Action)(() => Write([.. sharing], files))));

    private void Write(List<LandmarkGroup> groups, PackFiles files)
    {
        string atlas = groups[0].AtlasName;
        var places = groups.SelectMany(group => group.Landmarks.Select(landmark => (group, landmark))).ToList();
        // Colours belong in the key beside the places: they are dealt out by position in a view,
        // so a new line in a table can recolour landmarks that did not move.
        string key = ShapeCache.KeyOf([Method, meshes.KeyOf(meshes.RowsIn(atlas)),
            .. groups.SelectMany(group => group.Places),
            .. places.Select(place => place.landmark.Colour.ToHex())]);
        byte[] map =
            meshes.Cache.GetFile(key, () => MapBaker.Bake(meshes.AtlasOf(atlas),
                Specks.TakenOut(meshes.AtlasOf(atlas), groups.SelectMany(group => group.Coats()))));
        files.Add(ContentPaths.LandmarkMap(groups[0].MapName) + ".png", map);

        byte[] seen = meshes.Cache.GetFile(ShapeCache.KeyOf(key, "sights"), () =>
        {
            Texture texture = Texture.TryDecode(map)!;
            // The sights are stored as plain memory, so Sight must hold no references. No names go
            // with them: their order has to match that of the places, with which they are zipped
            // below.
            return [.. MemoryMarshal.AsBytes<Sight>([.. groups.SelectMany(group => LookAt(group, texture))])];
        });
        foreach (var (place, sight) in places.Zip(MemoryMarshal.Cast<byte, Sight>(seen).ToArray()))
        {
            sights[place] = sight;
        }
    }

    private IEnumerable<Sight> LookAt(LandmarkGroup group, Texture map)
    {
        // Female meshes are left out unless the structure itself is female, so a sight is measured
        // on one body and not on two that overlap.
        Mesh[] shown = [.. group.Meshes.Where(row => row.Sex != Sex.Female || group.Structure.Sex == Sex.Female)
            .Select(row => meshes.AtlasOf(group.AtlasName).LevelsOf(row).Fine)
            .Select(mesh => new Mesh([.. mesh.Vertices.Select(vertex => SceneFrame.InApplication(vertex.Position))], mesh.Indices)
            {
                TextureCoordinates = [.. mesh.Vertices.Select(vertex => vertex.Across)],
            })];
        Dictionary<Stage.Color, Sight> best = SightLines.Best(shown, map);
        // The map knows landmarks by colour alone. A colour that was not seen gives a default
        // Sight, whose area of 0 marks it as hidden.
        return group.Landmarks.Select(landmark => best.GetValueOrDefault(landmark.Colour));
    }
}
