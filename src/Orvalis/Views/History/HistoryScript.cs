using System.Text;

namespace Orvalis.Views;

/// <summary>
/// Boils a run of actions down to the structure items that give the same model on the current body, starting from
/// one that is all hidden. A change that later ones have wholly overwritten goes, and so does one that changes nothing;
/// the rest keep their order, because a command reaches beyond its own branch of the tree.
/// </summary>
public sealed class HistoryScript(IReadOnlyList<HistoryAction> actions, HistoryStructures structures)
{
    /// <summary>Empty when nothing of the current body is to be seen.</summary>
    public string VisibilityItems()
    {
        var script = new StringBuilder();
        Dictionary<SceneObject, RecordedVisibility> model = [];
        List<(HistoryStructure, HistoryAction)> written = [];
        bool showsAnything = false;
        foreach ((HistoryStructure structure, HistoryAction action) in StillInForce(IsLook, structure => structure.Reach))
        {
            RecordedVisibility look = action.Look!.Value;
            bool changes = false, uncovers = false;
            foreach (SceneObject mesh in structure.Reach)
            {
                RecordedVisibility before = model.GetValueOrDefault(mesh, RecordedVisibility.Hidden);
                changes |= before != look;
                uncovers |= before == RecordedVisibility.Hidden;
                model[mesh] = look;
            }

            if (!changes)
            {
                continue;
            }

            written.Add((structure, action));

            // It is the word "enableRender" that makes a script start from a hidden model, so a fade may need it too.
            if (look != RecordedVisibility.Hidden && (uncovers || !showsAnything))
            {
                script.Append(structure.Item(TimelineScript.EnableRender));
                showsAnything |= !structure.IsOfOtherBody;
            }
            else if (look == RecordedVisibility.Shown)
            {
                script.Append(structure.Item(TimelineScript.Solid));
            }

            if (look != RecordedVisibility.Shown)
            {
                bool fades = look == RecordedVisibility.Faded;
                script.Append(structure.Item(fades ? TimelineScript.Transparent : TimelineScript.DisableRender));
            }
        }

        return showsAnything ? CopiesBefore(written) + script : "";
    }

    /// <summary>
    /// To follow the visibility items, some of which deselect. A group that has lost a member is written as what is left
    /// of it, since "deselect" would show that member.
    /// </summary>
    public string SelectionItems()
    {
        var inForce =
            StillInForce(action => action.selected is not null, structure => structure.Meshes, HistoryAction.DeselectAll);
        HashSet<SceneObject> unwritten = [];
        foreach ((HistoryStructure structure, HistoryAction action) in inForce)
        {
            if (action.selected == true)
            {
                unwritten.UnionWith(structure.Meshes);
            }
            else
            {
                unwritten.ExceptWith(structure.Meshes);
            }
        }

        HashSet<SceneObject> selected = [.. unwritten];
        var script = new StringBuilder();
        List<HistoryStructure> chosen = [.. inForce.Where(change => change.Action.selected == true).Select(change => change.Structure)];
        chosen.ForEach(Write);

        // The info box speaks of the last one, which a group before it may have taken along; after a release, of the last mesh.
        bool endsWithRelease = actions.LastOrDefault(action => action.selected is not null) is { selected: false };
        HistoryStructure? named = endsWithRelease
            ? chosen.SelectMany(structure => structure.Meshes).Where(selected.Contains).Select(structures.Of)
                .LastOrDefault(mesh => !mesh.IsOfOtherBody)
            : chosen.LastOrDefault();
        if (named?.Meshes.TrueForAll(selected.Contains) == true
            && named.Item(TimelineScript.Select) is var ending && !script.ToString().EndsWith(ending, StringComparison.Ordinal))
        {
            script.Append(ending);
        }

        return script.ToString();

        void Write(HistoryStructure structure)
        {
            if (!structure.Meshes.Exists(unwritten.Contains))
            {
                return;
            }

            if (structure.Meshes.TrueForAll(selected.Contains))
            {
                script.Append(structure.Item(TimelineScript.Select));
                unwritten.ExceptWith(structure.Meshes);
                return;
            }

            structure.Object.Children.Select(structures.Of).Where(child => !child.IsOfOtherBody).ToList().ForEach(Write);
        }
    }

    /// <summary>Of a structure that is modelled twice, the copy that came first stays; what is left out may have brought it.</summary>
    private string CopiesBefore(IEnumerable<(HistoryStructure, HistoryAction)> written)
    {
        Dictionary<SceneObject, SceneObject> replayed = CopiesAfter(written);
        IEnumerable<(HistoryStructure, HistoryAction)> all =
            actions.Where(IsLook).SelectMany(action => structures.Of(action).Select(structure => (structure, action)));
        return string.Concat(CopiesAfter(all)
            .Where(drawn => replayed.GetValueOrDefault(drawn.Key, drawn.Value) != drawn.Value)
            .Select(drawn => structures.Of(drawn.Value).Item(TimelineScript.EnableRender)));
    }

    private static Dictionary<SceneObject, SceneObject> CopiesAfter(IEnumerable<(HistoryStructure, HistoryAction)> changes)
    {
        Dictionary<SceneObject, SceneObject> drawn = [];
        foreach ((HistoryStructure structure, HistoryAction action) in changes)
        {
            foreach ((SceneObject first, SceneObject copy) in structure.Copies)
            {
                if (action.Look == RecordedVisibility.Hidden)
                {
                    drawn.Remove(first);
                }
                else
                {
                    drawn.TryAdd(first, copy);
                }
            }
        }

        return drawn;
    }

    private static bool IsLook(HistoryAction action) => action.Look is not null;

    /// <summary>Oldest first, the changes of one kind that still decide about at least one mesh.</summary>
    private List<(HistoryStructure Structure, HistoryAction Action)> StillInForce(
        Func<HistoryAction, bool> isOfKind, Func<HistoryStructure, List<SceneObject>> reach, string? resetMarker = null)
    {
        List<(HistoryStructure, HistoryAction)> inForce = [];
        HashSet<string> seen = [];
        HashSet<SceneObject> decided = [];
        for (int i = actions.Count - 1; i >= 0 && actions[i].actionID != resetMarker; i--)
        {
            if (!isOfKind(actions[i]) || !seen.Add(actions[i].actionID))
            {
                continue;
            }

            foreach (HistoryStructure structure in structures.Of(actions[i]))
            {
                int before = decided.Count;
                decided.UnionWith(reach(structure));
                if (decided.Count > before)
                {
                    inForce.Add((structure, actions[i]));
                }
            }
        }

        inForce.Reverse();
        return inForce;
    }
}
