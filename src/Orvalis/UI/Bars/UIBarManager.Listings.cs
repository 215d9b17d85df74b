using Orvalis.Anatomy;

namespace Orvalis.UI;

// For developers: which objects of a scene lack their texts. Each finding follows a line break, children before parents.
public sealed partial class UIBarManager
{
    public string FindObjectsWithoutDefinitions(SceneObject root) => ListBelow(root, structure =>
        LocalizationManager.instance.HasDefinition(UtilityFunctions.getID(structure)) ? null : structure.Name);

    public string FindObjectsWithoutStructureLists(SceneObject root) => ListBelow(root, structure =>
        UtilityFunctions.getID(structure) is var id && StructureManager.GetStructureName(id) is null ? id : null);

    /// <summary>Always empty.</summary>
    [Promised]
    public string FindStructureListsWithoutEntries(SceneObject root) => "";

    private static string ListBelow(SceneObject root, Func<SceneObject, string?> findingFor)
    {
        string below = string.Concat(root.Children.Select(child => ListBelow(child, findingFor)));
        return root != KestruneSceneManager.instance.Owner && findingFor(root) is { } finding ? $"{below}\n{finding}" : below;
    }
}
