using System.Text.Json.Nodes;

namespace Orvalis.ContentKit.Scenes;

/// <summary>
/// How the objects of a scene move there and back again, in the millimetres of the tables. Progress runs from 0 to 1.
/// </summary>
/// <param name="Way">Seconds that each direction takes.</param>
/// <param name="Stay">Seconds of rest at the far end.</param>
internal sealed record SceneMotion(float Way, float Stay)
{
    public const int FrameRate = 30;

    /// <summary>The share of its length at which every motion has just about arrived.</summary>
    public const float ArrivedAt = 0.4f;

    private const float StayAtStart = 0.4f;

    /// <summary>Where an object is at a progress. Objects that move together share one function.</summary>
    public Dictionary<SceneRow, Func<float, Matrix4x4>> Places { get; } = [];

    /// <summary>
    /// The shapes that an object's mesh passes through, at even steps of progress; the mesh itself is that at 0.
    /// </summary>
    public Dictionary<SceneRow, ShapeMesh[]> Shapes { get; } = [];

    /// <summary>What the scene's root gets besides, by type name.</summary>
    public JsonObject Components { get; } = new() { ["AnimatedSceneController"] = new JsonObject() };

    /// <summary>Changes whenever the motion does.</summary>
    public required string Key { get; init; }

    /// <summary>The frame at which the way back begins.</summary>
    public int TurningFrame => (int)MathF.Round((Way + Stay) * FrameRate);

    public float[] Times() =>
        [.. Enumerable.Range(0, (int)MathF.Round((2 * Way + Stay + StayAtStart) * FrameRate) + 1)
            .Select(frame => (float)frame / FrameRate)];

    public float ProgressAt(float time)
    {
        float share = Math.Clamp(MathF.Min(time, 2 * Way + Stay - time) / Way, 0, 1);
        return share * share * (3 - 2 * share);
    }

    /// <summary>Around all places that an object takes on its way.</summary>
    public Bounds Sweep(SceneRow row, ShapeMesh mesh, Matrix4x4 frame)
    {
        const int Steps = 4;
        IEnumerable<(ShapeMesh Shape, Matrix4x4 Place)> poses = Places.TryGetValue(row, out var place)
            ? Enumerable.Range(0, Steps + 1).Select(step => (mesh, place((float)step / Steps) * frame))
            : Shapes.GetValueOrDefault(row, []).Prepend(mesh).Select(shape => (shape, frame));
        Bounds all = Bounds.Empty;
        foreach ((ShapeMesh shape, Matrix4x4 matrix) in poses)
        {
            Array.ForEach(shape.Vertices, vertex => all = all.With(Vector3.Transform(vertex.Position, matrix)));
        }

        return all;
    }
}
