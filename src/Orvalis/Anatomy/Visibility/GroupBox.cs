namespace Orvalis.Anatomy;

/// <summary>Measures the box around the structures below an object, relative to the body's position.</summary>
public static class GroupBox
{
    /// <summary>Inside out, so that the first structure replaces it. Its centre is the origin.</summary>
    public static readonly Bounds Empty = new(new Vector3(100), new Vector3(-100));

    /// <summary>Hidden structures count; what lies below a structure that has a mesh does not.</summary>
    public static Bounds Widen(Bounds box, SceneObject group)
    {
        Vector3 body = Main_ZQ.instance.FullBody.Position;
        foreach (SceneObject child in group.Children)
        {
            box = child.Get<MeshRenderer>()?.Bounds is { } bounds
                ? box.Including(new Bounds(bounds.Min - body, bounds.Max - body))
                : Widen(box, child);
        }

        return box;
    }
}
