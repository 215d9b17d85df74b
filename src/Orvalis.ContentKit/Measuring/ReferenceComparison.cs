using System.Text.RegularExpressions;
using Stage.Rendering;
using Stage.Scenes;

namespace Orvalis.ContentKit.Measuring;

/// <summary>
/// Measures the male body against a scene of real meshes, whose objects are named as the shapes of body.tsv are, with "left" or
/// "right" anywhere in the name; or against another build of the scene. The reference may have any size and place, but must
/// stand and face as the body does.
/// </summary>
internal static partial class ReferenceComparison
{
    private const int AlignmentRounds = 12;

    /// <returns>Every shape that the reference has too; of a pair the left side, where it has both.</returns>
    public static ShapeDistance[] Measure(string bodyFolder, string scenePath, string referencePath)
    {
        var body = new BodyTables(bodyFolder);
        ILookup<string, ShapeMesh> ours = ReadMeshes(scenePath, SceneFrame.MillimetresPerUnit)
            .ToLookup(each => each.Name, each => each.Mesh);
        ILookup<string, ShapeMesh> theirs = ReadMeshes(referencePath, 1)
            .ToLookup(each => Canonical(each.Name), each => each.Mesh);
        List<Pair> pairs = [];
        var objects = body.Scene.Rows.Where(row => row is { HasShape: true, Sex: not Sex.Female, Grow: 0, IsRegion: false })
            .SelectMany(row => ours[row.Name].Take(1), (row, mesh) => (row, mesh, isRight: mesh.MeasureBounds().Center.X < 0));
        foreach ((SceneRow row, ShapeMesh mesh, bool isRight) in objects.OrderBy(each => each.isRight))
        {
            ShapeRow shape = body.Shape(row.Shape, row.Source);
            string side = shape.IsPair ? (isRight ? "right" : "left") : shape.Source["side"];
            string[] names = [row.Name, $"{side} {shape.Name}", shape.Name];
            if (names.Select(Canonical).FirstOrDefault(theirs.Contains) is { } name)
            {
                pairs.Add(new Pair(shape.Id, mesh, ShapeMesh.Join(theirs[name])));
            }
        }

        if (pairs.Count < 3)
        {
            throw new IOException($"{referencePath} has too few objects that are named like shapes of the body");
        }

        pairs = [.. pairs.DistinctBy(pair => pair.Shape)];
        Matrix4x4 alignment = Align(pairs);
        return [.. pairs.AsParallel()
            .Select(pair => pair with { Theirs = pair.Theirs.Transformed(alignment) })
            .Select(pair => new ShapeDistance(
                pair.Shape, SurfaceDistance.OneWay(pair.Ours, pair.Theirs), SurfaceDistance.OneWay(pair.Theirs, pair.Ours)))
            .OrderBy(result => result.Shape, StringComparer.Ordinal)];
    }

    [GeneratedRegex(@"\w+")]
    private static partial Regex Words();

    private static string Canonical(string name) =>
        string.Join(' ',
            Words().Matches(name.ToLowerInvariant()).Select(word => word.Value).Distinct().Order(StringComparer.Ordinal));

    private static List<(string Name, ShapeMesh Mesh)> ReadMeshes(string path, float scale)
    {
        LoadedScene scene = SceneFile.Read(path).Instantiate(looksOnly: true);
        List<(string, ShapeMesh)> meshes = [];
        foreach (Stage.SceneObject item in scene.Roots.SelectMany(root => root.SelfAndDescendants()))
        {
            if (item.Get<MeshRenderer>()?.Mesh is { } mesh)
            {
                var local = new ShapeMesh(Array.ConvertAll(mesh.Positions, position => new Vertex { Position = position }),
                    mesh.GetTriangles());
                meshes.Add((item.Name, local.Transformed(item.LocalToWorld * Matrix4x4.CreateScale(scale))));
            }
        }

        scene.Unload();
        return meshes;
    }

    /// <summary>
    /// One scale and one shift for the whole reference: first by the middles of the shapes, then by nearest points.
    /// </summary>
    private static Matrix4x4 Align(List<Pair> pairs)
    {
        Matrix4x4 alignment =
            BestFit([.. pairs.Select(pair => (pair.Theirs.MeasureBounds().Center, pair.Ours.MeasureBounds().Center))]);
        var targets = pairs.AsParallel().AsOrdered()
            .Select(pair => (Index: new SurfaceIndex(pair.Ours), Points: SurfaceDistance.Spread(pair.Theirs, 100).ToArray()))
            .ToArray();
        for (int round = 0; round < AlignmentRounds; round++)
        {
            alignment = BestFit([.. targets.SelectMany(target => target.Points.Select(point =>
            {
                Vector3 placed = Vector3.Transform(point, alignment);
                (float distance, Vector3 outwards) = target.Index.Measure(placed);

                // A shape that lies far off must not pull the whole reference after it.
                return (point, placed - outwards * (2 * Math.Clamp(distance, -1, 1)));
            }))]);
        }

        return alignment;
    }

    private static Matrix4x4 BestFit((Vector3 From, Vector3 To)[] moves)
    {
        Vector3 Mean(Func<(Vector3 From, Vector3 To), Vector3> of) =>
            new(moves.Average(move => of(move).X), moves.Average(move => of(move).Y), moves.Average(move => of(move).Z));

        (Vector3 from, Vector3 to) = (Mean(move => move.From), Mean(move => move.To));
        float scale = moves.Sum(move => Vector3.Dot(move.From - from, move.To - to))
            / moves.Sum(move => (move.From - from).LengthSquared());
        return Matrix4x4.CreateTranslation(-from) * Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(to);
    }

    private sealed record Pair(string Shape, ShapeMesh Ours, ShapeMesh Theirs);
}
