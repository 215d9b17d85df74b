namespace Orvalis.Overlays;

/// <summary>
/// Makes the objects of a pin set. A pin stands where its head is and looks away from the body, along its needle.
/// </summary>
internal static class PinModels
{
    private const int Sides = 14, HeadRings = 8;

    /// <summary>In radii of the head.</summary>
    private const float NeedleRadius = 0.24f, TipRadius = 0.1f;

    // Linear light. The heads are brighter than any muscle or paint that they are seen against.
    private static readonly Vector4 Steel = new(0.62f, 0.66f, 0.7f, 1);
    private static readonly Vector4 OriginHead = new(1, 0.075f, 0.015f, 1), InsertionHead = new(0.015f, 0.13f, 0.95f, 1);

    // Still of their kind, and unlike a selected muscle, which the head would vanish on.
    private static readonly Vector4 SelectedOriginHead = new(1, 0.62f, 0.01f, 1), SelectedInsertionHead = new(0.62f, 0.03f, 1, 1);

    // Alike for all, and there are thousands of pins.
    private static readonly (float Sin, float Cos)[] Around =
        [.. Enumerable.Range(0, Sides).Select(side => MathF.SinCos(MathF.Tau * side / Sides))];

    private static readonly int[] Triangles =
    [
        .. from ring in Enumerable.Range(0, HeadRings + 2)
           from side in Enumerable.Range(0, Sides)
           let here = ring * Sides + side
           let next = ring * Sides + (side + 1) % Sides
           from corner in (int[])[here, next, next + Sides, here, next + Sides, here + Sides]
           select corner,
    ];

    /// <summary>How far the needle's tip lies beyond its foot.</summary>
    private const float Depth = 0.3f;

    public static SceneObject Build(string name, PinSetJSON set, SceneObject parent)
    {
        var root = new SceneObject(name, parent);
        var material = new Material(Shader.Lit, "Pin") { Gloss = 0.8f };
        foreach (PinJSON pin in set.Pins)
        {
            Vector3 needle = pin.Head - pin.Foot;
            var model = new SceneObject(pin.Name, root)
            {
                LocalPosition = pin.Head,
                LocalRotation = Rotations.Looking(needle, Vector3.UnitY),
                LocalScale = new Vector3(set.HeadRadius),
            };
            Mesh mesh = Turned(needle.Length() / set.HeadRadius, HeadColour(pin.Name, isSelected: false));
            model.Add(new MeshRenderer { Mesh = mesh, SharedMaterial = material });
        }

        return root;
    }

    public static void ShowSelected(SceneObject pin, bool isSelected)
    {
        MeshRenderer renderer = pin.Require<MeshRenderer>();
        Mesh before = renderer.Mesh!;
        renderer.Mesh = Turned(-before.Bounds.Min.Z - Depth, HeadColour(pin.Name, isSelected));
        before.Dispose();
    }

    public static void Destroy(SceneObject set)
    {
        set.GetAllInChildren<MeshRenderer>(includeInactive: true).ForEach(pin => pin.Mesh?.Dispose());
        set.Destroy();
    }

    private static Vector4 HeadColour(string name, bool isSelected) => (PinNames.IsInsertion(name), isSelected) switch
    {
        (true, true) => SelectedInsertionHead,
        (true, false) => InsertionHead,
        (false, true) => SelectedOriginHead,
        (false, false) => OriginHead,
    };

    /// <summary>As on a lathe: rings around the z axis, from the tip to the top of a head of radius 1.</summary>
    private static Mesh Turned(float length, Vector4 headColour)
    {
        List<(float Z, float Radius, Vector2 Normal, Vector4 Colour)> rings =
            [(-length - Depth, TipRadius, Vector2.UnitX, Steel), (-0.9f, NeedleRadius, Vector2.UnitX, Steel)];
        for (int ring = 0; ring <= HeadRings; ring++)
        {
            (float radius, float z) = MathF.SinCos(MathF.PI * (HeadRings - ring) / HeadRings);
            rings.Add((z, radius, new Vector2(radius, z), headColour));
        }

        return new Mesh(
            [.. rings.SelectMany(ring => Around.Select(at => new Vector3(ring.Radius * at.Cos, ring.Radius * at.Sin, ring.Z)))],
            Triangles,
            [.. rings.SelectMany(ring =>
                Around.Select(at => new Vector3(ring.Normal.X * at.Cos, ring.Normal.X * at.Sin, ring.Normal.Y)))])
        {
            Colors = [.. rings.SelectMany(ring => Enumerable.Repeat(ring.Colour, Sides))],
        };
    }
}
