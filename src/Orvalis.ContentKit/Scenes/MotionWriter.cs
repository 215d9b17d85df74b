/*
 * Turns a scene's motion into one glTF animation. The constructor writes the key times once and
 * registers the animation with sampler and channel arrays that are still empty; Add then fills
 * those same arrays node by node, so it has to run before the file is saved. TargetsOf gives the
 * shape differences on which the animated weights act.
 */
using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Scenes;

/// <summary>
/// Writes a scene's motion as a glTF animation. Each object has channels of its own, so the tree stays that of the anatomy.
/// </summary>
internal sealed class MotionWriter
{
    private readonly GlbWriter file;
    private readonly SceneMotion motion;
    private readonly Matrix4x4 frame, toTables;
    private readonly float[] progress;
    private readonly int input;
    private readonly JsonArray samplers = [], channels = [];
    /// <summary>
    /// Objects whose places are the same function, or that have equally many shapes, share a
    /// sampler through this, so their values are stored once.
    /// </summary>
    private readonly Dictionary<(object Motion, string Path), int> written = [];

    public MotionWriter(GlbWriter file, SceneMotion motion, Matrix4x4 frame)
    {
        (this.file, this.motion, this.frame) = (file, motion, frame);
        Matrix4x4.Invert(frame, out toTables);
        float[] times = motion.Times();
        progress = Array.ConvertAll(times, motion.ProgressAt);
        input = file.AddKeys(times, "SCALAR", ([times[0]], [times[^1]]));
        file.Animations.Add(new JsonObject { ["name"] = "Main", ["samplers"] = samplers, ["channels"] = channels });
    }

    /// <summary>What each further shape of the object adds to the positions and the normals of its mesh.</summary>
    public (Vector3[] Positions, Vector3[] Normals)[] TargetsOf(SceneRow row, DrawnMesh mesh) =>
        Array.ConvertAll(motion.Shapes.GetValueOrDefault(row, []), shape => (
            shape.Vertices.Select((vertex, i) => Vector3.Transform(vertex.Position, frame) - mesh.Positions[i]).ToArray(),
            shape.Vertices.Select((vertex, i) => Vector3.TransformNormal(vertex.Normal, frame).Unit() - mesh.Normals[i])
                .ToArray()));

    public void Add(int node, SceneRow row)
    {
        if (motion.Places.TryGetValue(row, out var place))
        {
            // The mesh is already in scene units, so each pose takes it back to millimetres, moves
            // it there and returns it through the frame.
            T[] Keys<T>(Func<Matrix4x4, T> part) => Array.ConvertAll(progress, share => part(toTables * place(share) * frame));
            Add(node, "translation", place, () => file.AddKeys(Keys(pose => pose.Translation), "VEC3"));
            Add(node, "rotation", place,
                () => file.AddKeys(Keys(pose => Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(pose))), "VEC4"));
        }

        if (motion.Shapes.GetValueOrDefault(row)?.Length is int count)
        {
            // A shape's weight peaks when the progress reaches it and fades linearly towards its
            // neighbours. With two shapes, a progress of 0.25 gives 0.5 and 0, and 0.75 gives 0.5
            // and 0.5; at 0 the mesh itself remains.
            Add(node, "weights", count, () => file.AddKeys([.. progress.SelectMany(share => Enumerable.Range(1, count)
                .Select(shape => MathF.Max(0, 1 - MathF.Abs(share * count - shape))))], "SCALAR"));
        }
    }

    private void Add(int node, string path, object shared, Func<int> writeValues)
    {
        if (!written.TryGetValue((shared, path), out int sampler))
        {
            // The count is taken before the sampler is added, so it is that sampler's index.
            written[(shared, path)] = sampler = samplers.Count;
            samplers.Add(new JsonObject { ["input"] = input, ["output"] = writeValues() });
        }

        channels.Add(new JsonObject { ["sampler"] = sampler, ["target"] = new JsonObject { ["node"] = node, ["path"] = path } });
    }
}
