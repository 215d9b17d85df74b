namespace Orvalis.ContentKit.Scenes;

/// <summary>An object of a written scene. For a group, the figures cover all that lies below it.</summary>
/// <param name="Bounds">In the application's coordinates; empty when there is no mesh at or below the object.
/// Of a moving object it covers the whole way.</param>
/// <param name="Hash">Changes whenever the object could look different.</param>
public sealed record BuiltObject(SceneRow Row, Bounds Bounds, int Triangles, int CoarseTriangles, string Hash)
{
    /// <summary>Where a label points: inside the mesh or the largest "^" part; for a mere group the middle of its box.</summary>
    public Vector3 Anchor { get; init; } = Bounds.Center;

    public string Name => Row.Name;

    public string Id => Row.Id;
}
