/*
 * Turns the lines of the action table into saved scenes in which bones turn rigidly and muscles
 * pass through shapes worked out beforehand. The public Build hands the actions in parallel to the
 * private one, which gathers the meshes, derives a cache key, shapes the muscles, gives turning
 * bones their places and thins the bones before saving. One dictionary of meshes is passed along
 * and rewritten on the way, so the order of those steps counts.
 */
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Actions;

/// <summary>
/// Writes a moving scene for each muscle action, from the meshes of the body and the places where muscles attach.
/// </summary>
internal sealed class ActionScenes(Sources sources, ShapeCache cache)
{
    private const float WaySeconds = 1.6f, StaySeconds = 0.4f;

    /// <summary>Between two stored shapes a vertex moves in a straight line, so they must not lie too far apart.</summary>
    private const float DegreesPerShape = 15;

    /// <summary>More would cost a software renderer its frame rate, and the pack a copy of them in every scene.</summary>
    private const int MostBoneTriangles = 70_000;

    private static readonly string Method = ShapeCache.HashOfSources("actions/");

    private readonly ObjectMesher mesher = new(sources.BodyTables, new ShapeLibrary(sources.BodyTables.Shapes, cache), cache);
    private readonly AttachmentTable attachments = new(sources);

    /// <exception cref="TableException">A line of a table is wrong.</exception>
    public BuiltScene[] Build(string outputFolder, Progress progress)
    {
        MuscleAction[] actions = MuscleAction.ReadAll(sources);
        var built = new BuiltScene[actions.Length];
        Action<int> count = progress.Begin("muscle actions", actions.Length);
        // Actions with the most movers start first, so that a long one is less likely to run alone
        // at the end. Storing by index keeps the table's order, whichever finishes first.
        Together.ForEach([.. actions.Index().OrderByDescending(each => each.Item.Movers.Length)], each =>
        {
            built[each.Index] = Build(each.Item, outputFolder);
            count(1);
        });
        return built;
    }

    private static ObjectMesh Alone(ShapeMesh mesh, string key) => new(new Levels(mesh, mesh), key);

    /// <summary>
    /// Takes only as many places as the mesh has vertices, so the span may run on into other
    /// muscles. It works on a copy because the same mesh at rest is reshaped once for each step.
    /// </summary>
    private static ShapeMesh Reshaped(ShapeMesh mesh, ReadOnlySpan<Vector3> places)
    {
        ShapeMesh shape = mesh.Copy();
        for (int i = 0; i < shape.Vertices.Length; i++)
        {
            shape.Vertices[i].Position = places[i];
        }

        shape.ComputeNormals();
        return shape;
    }

    private BuiltScene Build(MuscleAction action, string outputFolder)
    {
        var meshes = action.Bones.Concat(action.Movers).ToDictionary(row => row, row => mesher.MeshOf(row, Treatment.None)!);
        // What shapes the muscles has to be in the key, or old shapes would be read back after a
        // change: the joints' columns, each mesh with its joint bits, and the attachments.
        string key = ShapeCache.KeyOf(
        [
            Method, .. ((string[])["centre", "axis", "range", "taut"]).Select(column => action.Source[column]),
            .. meshes.Select(mesh => $"{mesh.Value.Key} {mesh.Key.MaterialKind} {action.JointsOf(mesh.Key)}"),
            .. action.Movers.SelectMany(AttachmentsOf).Select(place => place.Source.Text),
        ]);
        var motion = new SceneMotion(WaySeconds, StaySeconds) { Key = key };
        MoveMuscles(action, meshes, motion);
        // Bones with the same joint bits move as one body; body 0 follows no joint and gets no
        // place.
        foreach (var body in action.Bones.GroupBy(action.JointsOf).Where(body => body.Key != 0))
        {
            Func<float, Matrix4x4> place = progress => action.PlaceAt(progress, body.Key);
            body.ToList().ForEach(bone => motion.Places[bone] = place);
        }

        // Must follow MoveMuscles, whose skeleton is made from the coarse levels, because thinning
        // replaces both levels in the dictionary.
        ThinBones(action, meshes);
        return new SceneAssembler(sources.BodyTables, meshes, SceneFrame.OfBody, motion)
            .Save(action.Scene, SceneBuilder.PathOf(outputFolder, action.Scene));
    }

    private IEnumerable<Attachment> AttachmentsOf(SceneRow mover) =>
        attachments.ByMuscle[Selections.StructureOf(mover)].Where(place => place.IsOnBone && place.Sex != Sex.Female);

    private void MoveMuscles(MuscleAction action, Dictionary<SceneRow, ObjectMesh> meshes, SceneMotion motion)
    {
        // A turn of 100 degrees gives 7 steps, so 8 shapes with the first; one of 20 degrees gives
        // 2.
        int steps = Math.Max(2, (int)MathF.Ceiling(action.Turn / DegreesPerShape));
        ShapeMesh[] atRest = Array.ConvertAll(action.Movers, mover => meshes[mover].Levels.Fine);
        // The cached file is a bare run of vectors: for each of the steps + 1 shapes, the vertices
        // of all movers in the order of action.Movers. The slicing below relies on that layout.
        Vector3[] places = [.. MemoryMarshal.Cast<byte, Vector3>(cache.GetFile(motion.Key, () =>
        {
            var flesh = new Flesh(action.Movers, atRest);
            var skeleton = new Skeleton(action, bone => meshes[bone].Levels.Coarse);
            var contraction = new Contraction(action, flesh, skeleton, new Holds(action, flesh, skeleton, AttachmentsOf));
            Vector3[] all = [.. Enumerable.Range(0, steps + 1).SelectMany(step => contraction.At((float)step / steps))];
            return MemoryMarshal.AsBytes(all.AsSpan()).ToArray();
        }).AsSpan())];

        // With 2 steps and movers of 100 and 50 vertices there are 450 places and count is 150, so
        // the second mover's shape at step 1 begins at 150 + 100 = 250.
        int first = 0, count = places.Length / (steps + 1);
        foreach ((SceneRow mover, ShapeMesh mesh) in action.Movers.Zip(atRest))
        {
            ShapeMesh[] shapes =
                [.. Enumerable.Range(0, steps + 1).Select(step => Reshaped(mesh, places.AsSpan(step * count + first)))];
            (meshes[mover], motion.Shapes[mover]) = (Alone(shapes[0], $"{motion.Key} {mover.Id}"), shapes[1..]);
            first += mesh.Vertices.Length;
        }

        motion.Components[nameof(MuscleActionSaturationManager)] = new JsonObject
        {
            [nameof(MuscleActionSaturationManager.m_saturationStartTime)] = 0,
            [nameof(MuscleActionSaturationManager.m_desaturationStartTime)] = motion.TurningFrame,
            [MuscleActionSaturationManager.FrameRateKey] = SceneMotion.FrameRate,
            [nameof(MuscleActionSaturationManager.m_muscleMeshRenderers)] =
                new JsonArray([.. action.Movers.Select(mover => (JsonNode)mover.Name)]),
        };
    }

    /// <summary>Where there is too much bone, what the camera frames keeps twice as much of its detail as the rest.</summary>
    private void ThinBones(MuscleAction action, Dictionary<SceneRow, ObjectMesh> meshes)
    {
        const int MostHalvings = 3;
        int Halvings(SceneRow bone, int level) => Math.Max(0, level - (action.Framed.Contains(bone) ? 1 : 0));
        int Total(int level) => action.Bones.Sum(bone => meshes[bone].Levels.Fine.TriangleCount >> Halvings(bone, level));
        // Levels 0 to 2 are tried in turn, and 3 is taken untested if none fits. With 40,000
        // framed triangles and 80,000 others, level 1 leaves 40,000 + 40,000, which is too many;
        // level 2 leaves 20,000 + 20,000 and is chosen.
        int level = Enumerable.Range(0, MostHalvings).FirstOrDefault(tried => Total(tried) <= MostBoneTriangles, MostHalvings);
        foreach (SceneRow bone in action.Bones)
        {
            (Levels levels, string key, _) = meshes[bone];
            // A bone of fewer than 200 triangles gets a wanted count above its own and so keeps
            // its mesh.
            int wanted = Math.Max(levels.Fine.TriangleCount >> Halvings(bone, level), 200);
            key = ShapeCache.KeyOf(key, FormattableString.Invariant($"thinned to {wanted}"));
            meshes[bone] = Alone(wanted >= levels.Fine.TriangleCount ? levels.Fine : cache.Get(key, () =>
            {
                ShapeMesh thin = TriangleOrder.ForDrawing(new Simplifier(levels.Fine).DownTo(wanted, 0.1f));
                thin.ComputeNormals();
                return new Levels(thin, new ShapeMesh([], []));
            }).Fine, key);
        }
    }
}
