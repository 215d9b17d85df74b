namespace Orvalis.ContentKit.Scenes;

/// <summary>The meshes of one scene object, still in the millimetres of the tables.</summary>
/// <param name="Key">The same for objects whose meshes are the same.</param>
/// <param name="IsInAtlas">The "across" of its vertices is their place in the maps of its group.</param>
internal sealed record ObjectMesh(Levels Levels, string Key, bool IsInAtlas = false);
