namespace Orvalis.Anatomy;

/// <summary>Structures of a scene that are shown, faded and hidden together.</summary>
public sealed class VisibilityStructureGroup : StructureGroup
{
    public VisibilityStructureGroup() { }

    public VisibilityStructureGroup(SceneObject structure)
        : base(structure) { }

    public VisibilityStructureGroup(List<SceneObject> structures)
        : base(structures) { }
}
