namespace Orvalis.Anatomy;

/// <summary>Structures of a scene that are shown, faded and hidden together.</summary>
public sealed class VisibilityStructureGroup(List<SceneObject> structures) : StructureGroup(structures);
