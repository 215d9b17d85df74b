namespace Orvalis.ContentKit.Scenes;

/// <summary>The meshes of one scene object, still in the millimetres of the tables.</summary>
/// <param name="Key">The same for objects whose meshes are the same.</param>
internal sealed record ObjectMesh(Levels Levels, string Key);
