namespace Orvalis.ContentKit.Scenes;

/// <summary>What the rest of the content needs to know about a scene file that was written.</summary>
/// <param name="Hash">Changes whenever the file does.</param>
/// <param name="Objects">Parents before their children; the first is the root.</param>
public sealed record BuiltScene(string Name, string Path, string Hash, IReadOnlyList<BuiltObject> Objects)
{
    /// <summary>Around everything in the scene, in the application's coordinates.</summary>
    public Bounds Bounds => Objects[0].Bounds;
}
