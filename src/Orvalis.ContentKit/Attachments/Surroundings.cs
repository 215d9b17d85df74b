/*
 * Finds for each muscle the structures to show around it, and sorts them into those that stay
 * solid and those that hide too much of it. Of handles all muscles at once, so that one cache
 * entry holds the whole result as text, one line per muscle. Find does the work for one muscle: it
 * gathers hosts and nearby bones, then compares depth pictures taken from the muscle's camera
 * direction.
 */
using System.Text;

namespace Orvalis.ContentKit.Attachments;

/// <summary>The structures that a muscle is shown among: what it holds on to, and the bones that it lies against.</summary>
/// <param name="InTheWay">Those that would hide much of it, and are therefore faded.</param>
internal sealed record Surroundings(SceneRow[] Solid, SceneRow[] InTheWay)
{
    /// <summary>A bone within so many millimetres is one that the muscle lies against.</summary>
    private const float Against = 7;

    /// <summary>The share of the muscle that one structure may hide.</summary>
    private const float MostHidden = 0.14f;

    private const int Probes = 80, Pixels = 2500;

    private static readonly string Method = ShapeCache.HashOfSources("surroundings/") + MapBaker.Method;

    public static List<Surroundings> Of(List<Muscle> muscles, BuiltScene body, BodyMeshes meshes)
    {
        BuiltObject[] bones = [.. body.Objects.Where(built => Atlas.NameFor(built.Row) is not (null or Atlas.Teeth))];
        // The invariant format keeps the key the same on machines with another decimal sign.
        string key = ShapeCache.KeyOf(muscles
            .SelectMany(muscle => muscle.Own.Concat(muscle.Hosts).Select(mesh => mesh.Id + mesh.Hash)
                .Append(FormattableString.Invariant($"{muscle.Camera.Yaw} {muscle.Camera.Pitch}")))
            .Concat(bones.Select(bone => bone.Id + bone.Hash)).Append(Method));
        // Line n belongs to muscle n, so the order must be kept. A muscle with nothing around it
        // still gives a line with "|".
        byte[] lines = meshes.Cache.GetFile(key, () => Encoding.UTF8.GetBytes(
            string.Join('\n', muscles.AsParallel().AsOrdered().Select(muscle => Find(muscle, bones, meshes)))));

        var rows = body.Objects.Where(built => built.Id != "").ToDictionary(built => built.Id, built => built.Row);
        SceneRow[] RowsIn(string ids) => [.. ids.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(id => rows[id])];

        return [.. Encoding.UTF8.GetString(lines).Split('\n').Select(line => line.Split('|'))
            .Select(halves => new Surroundings(RowsIn(halves[0]), RowsIn(halves[1])))];
    }

    /// <returns>The IDs of the two lists, with "|" between them.</returns>
    private static string Find(Muscle muscle, BuiltObject[] bones, BodyMeshes meshes)
    {
        ShapeMesh flesh = ShapeMesh.Join(muscle.Own.Select(mesh => meshes.FineOf(mesh.Row)));
        // Takes evenly spaced vertices, never more than 80: of 1000, every 13th, which makes 77.
        // Adding 1 keeps the divisor above zero for small meshes.
        Vector3[] probes = [.. flesh.Vertices.Where((_, index) => index % (flesh.Vertices.Length / Probes + 1) == 0)
            .Select(vertex => vertex.Position)];
        // The box is tested first, which spares the costlier measuring for bones far away.
        bool IsAgainst(BuiltObject bone) => SceneFrame.InMillimetres(bone.Bounds) is var box && probes.Any(probe =>
            box.DistanceSquared(probe) < Against * Against && meshes.SurfaceOf(bone.Row).Measure(probe).Distance < Against);

        Vector3[] points = PointsOf(flesh);
        DepthPicture PictureOf(ShapeMesh mesh)
        {
            // Each picture is set up with the muscle's own points, whatever is drawn, so that the
            // same index means the same spot in both and depths can be compared.
            var picture = new DepthPicture(muscle.Camera.Yaw, muscle.Camera.Pitch, points, Pixels);
            picture.Draw(PointsOf(mesh), mesh.Indices);
            return picture;
        }

        IReadOnlyList<float> own = PictureOf(flesh).Depths;
        // Counts the pixels of the muscle where the structure is nearer to the camera. If the
        // muscle covers 1000 pixels, more than 140 must be hidden.
        bool Hides(SceneRow structure) =>
            PictureOf(ShapeMesh.Join(structure.Subtree().Where(row => row.HasShape).Select(meshes.FineOf))).Depths
                .Where((depth, pixel) => float.IsFinite(own[pixel]) && depth < own[pixel])
                .Count() > MostHidden * own.Count(float.IsFinite);

        // Hosts belong here at any distance. Meshes are reduced to their structures first, so that
        // hiding is judged for a structure as a whole.
        var around = muscle.Hosts.Union(bones.Where(IsAgainst)).Except(muscle.Own)
            .Select(mesh => Selections.StructureOf(mesh.Row)).Distinct().ToLookup(Hides, structure => structure.Id);
        // IDs must contain no space, "|" or line break, as Of splits the text at these.
        return $"{string.Join(' ', around[false])}|{string.Join(' ', around[true])}";
    }

    private static Vector3[] PointsOf(ShapeMesh mesh) =>
        Array.ConvertAll(mesh.Vertices, vertex => SceneFrame.InApplication(vertex.Position));

    /// <param name="Camera">Only its direction counts.</param>
    public sealed record Muscle(List<BuiltObject> Own, List<BuiltObject> Hosts, CameraPose Camera);
}
