/*
 * Keeps the selection in one list that lives as long as the manager: callers change its contents,
 * while the last selected object is set separately.
 */
namespace Orvalis.Anatomy;

/// <summary>Knows which structures are selected.</summary>
[Placeholder]
public sealed class SelectionFunctions : Manager<SelectionFunctions>
{
    public SceneObject? LastSelectedObject { get; set; }

    public bool ParentSelect { get; set; }

    public List<SceneObject> SelectedObjects { get; } = [];

    public void deselectAll(string mode, bool force) { }

    public void selectObjectByID(string id, string mode, bool force) { }
}
