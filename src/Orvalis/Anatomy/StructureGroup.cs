namespace Orvalis.Anatomy;

/// <summary>Structures that one action reaches together, each with everything below it.</summary>
/// <param name="structures">Kept, not copied.</param>
public class StructureGroup(List<SceneObject> structures)
{
    public void Apply(Action<SceneObject> action)
    {
        foreach (SceneObject reached in structures.SelectMany(member => member.SelfAndDescendants()))
        {
            action(reached);
        }
    }

    /// <summary>Descendants of members do not count.</summary>
    public bool IncludesSceneObject(SceneObject structure) => structures.Contains(structure);
}
