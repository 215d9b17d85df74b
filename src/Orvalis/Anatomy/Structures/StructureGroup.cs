namespace Orvalis.Anatomy;

/// <summary>Structures that one action reaches together, each with everything below it.</summary>
/// <param name="m_structures">Kept, not copied.</param>
public class StructureGroup(List<SceneObject> m_structures)
{
    public StructureGroup()
        : this([]) { }

    public StructureGroup(SceneObject structure)
        : this([structure]) { }

    public virtual void Apply(Action<SceneObject> action) => m_structures.ForEach(member => ApplyToChildren(member, action));

    /// <summary>Depth first, the object itself before its children.</summary>
    public virtual void ApplyToChildren(SceneObject structure, Action<SceneObject> action)
    {
        action(structure);
        foreach (SceneObject child in structure.Children)
        {
            ApplyToChildren(child, action);
        }
    }

    /// <summary>Descendants of members do not count.</summary>
    public bool IncludesSceneObject(SceneObject structure) => m_structures.Contains(structure);

    public string Print() => string.Concat(m_structures.Select(member => member.Name + ", "));
}
