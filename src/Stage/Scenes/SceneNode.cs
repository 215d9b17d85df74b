using System.Text.Json;

namespace Stage.Scenes;

/// <summary>What a scene file says about one object, in our left-handed coordinates.</summary>
/// <param name="Parent">Its parent's place in <see cref="SceneFile.Nodes"/>, or -1.</param>
internal sealed record SceneNode(string Name, int Parent)
{
    /// <summary>Beyond this the squares of lengths are no longer numbers, and nothing of the scene could be framed.</summary>
    private const float LargestFigure = 1e15f;

    public Vector3 Position { get; private init; }

    public Quaternion Rotation { get; private init; }

    public Vector3 Scale { get; private init; }

    public int? Mesh { get; private init; }

    public int? CoarseMesh { get; private init; }

    /// <summary>A node that names none lies on its parent's.</summary>
    public int? Layer { get; private init; }

    public string Tag { get; private init; } = "";

    public bool IsActive { get; private init; }

    /// <summary>Type names with their settings, or undefined.</summary>
    public JsonElement Components { get; private init; }

    /// <summary>A broken placement is logged with the file's path; the object then stands where its parent does.</summary>
    public static SceneNode Read(JsonElement node, int index, int parent, string path)
    {
        string name = node.Text("name") ?? $"node {index}";
        (Vector3 position, Quaternion rotation, Vector3 scale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        try
        {
            (position, rotation, scale) = PlacementOf(node);
        }
        catch (Exception error) when (Damage.Is(error))
        {
            Log.Error($"{path}: the placement of \"{name}\" is broken: {Damage.Describe(error)}");
        }

        JsonElement extras = node.Member("extras");
        return new SceneNode(name, parent)
        {
            Position = position with { Z = -position.Z },
            Rotation = rotation.LengthSquared() > 1e-12f
                ? Quaternion.Normalize(new Quaternion(-rotation.X, -rotation.Y, rotation.Z, rotation.W))
                : Quaternion.Identity,
            Scale = scale,
            Mesh = node.Whole("mesh"),
            CoarseMesh = extras.Whole("coarse"),
            Layer = extras.Whole("layer") is int layer and >= 0 and < 32 ? layer : null,
            Tag = extras.Text("tag") ?? "",
            IsActive = extras.Flag("active") ?? true,
            Components = extras.Member("components") is { ValueKind: JsonValueKind.Object } found ? found.Clone() : default,
        };
    }

    private static (Vector3, Quaternion, Vector3) PlacementOf(JsonElement node)
    {
        if (FiguresOf(node, "matrix") is { Length: 16 } figures)
        {
            Matrix4x4 matrix = System.Runtime.InteropServices.MemoryMarshal.Cast<float, Matrix4x4>(figures)[0];
            Matrix4x4.Decompose(matrix, out Vector3 scale, out Quaternion rotation, out Vector3 position);
            return (position, rotation, scale);
        }

        return (
            FiguresOf(node, "translation") is [var x, var y, var z] ? new Vector3(x, y, z) : Vector3.Zero,
            FiguresOf(node, "rotation") is [var i, var j, var k, var w] ? new Quaternion(i, j, k, w) : Quaternion.Identity,
            FiguresOf(node, "scale") is [var width, var height, var depth] ? new Vector3(width, height, depth) : Vector3.One);
    }

    private static float[] FiguresOf(JsonElement node, string name)
    {
        float[] figures = node.Numbers(name);
        return Array.TrueForAll(figures, figure => MathF.Abs(figure) < LargestFigure)
            ? figures
            : throw new InvalidDataException($"its {name} is out of all bounds");
    }
}
