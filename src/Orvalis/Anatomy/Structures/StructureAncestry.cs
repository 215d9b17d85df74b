namespace Orvalis.Anatomy;

/// <summary>Finds what a structure inherits from the structures above it: its definition and its diseases.</summary>
/// <param name="top">The object under which the scenes hang. No walk includes or passes it.</param>
internal sealed class StructureAncestry(SceneObject? top, Func<string, StructureJSON?> findRecord)
{
    /// <summary>The entry ID of the structure's own definition or of the nearest one above it.</summary>
    public string? FindDefinition(SceneObject? structure) =>
        WalkUp(structure)
            .Select(current => RecordOf(current)?.fields.definition?.getLinkEntryID())
            .FirstOrDefault(entryID => !string.IsNullOrEmpty(entryID));

    public List<NIHItem>? ListDiseases(SceneObject structure)
    {
        StructureJSON? record = RecordOf(structure);
        if (record?.fields.nihDiseases is not { Length: > 0 } && structure.Parent == top)
        {
            return null;
        }

        OrderedDictionary<string, NIHItem> items = [];
        AddDiseases(items, record, onlyHandedDown: false);
        foreach (SceneObject ancestor in WalkUp(structure.Parent).TakeWhile(above => above.Name.Contains('#')))
        {
            AddDiseases(items, RecordOf(ancestor), onlyHandedDown: true);
        }

        return [.. items.Values];
    }

    private static void AddDiseases(OrderedDictionary<string, NIHItem> items, StructureJSON? record, bool onlyHandedDown)
    {
        foreach (ContentfulReferenceLinkJSON link in record?.fields.nihDiseases ?? [])
        {
            if (NIHDiseaseJSON.CreateFromLink(link) is { } disease
                && (!onlyHandedDown || disease.HasStructure(record!.EntryID, appliesToAllChildren: true)))
            {
                items.TryAdd(disease.EntryID ?? link.getLinkEntryID()!, disease.CreateNIHItem(record!.EntryID));
            }
        }
    }

    private IEnumerable<SceneObject> WalkUp(SceneObject? first)
    {
        for (SceneObject? current = first; current is not null && current != top; current = current.Parent)
        {
            yield return current;

            // In a cross section each slice has a root of its own, and what holds it is no anatomy.
            if (current.Name == UtilityFunctions.DefaultSceneRootName)
            {
                break;
            }
        }
    }

    private StructureJSON? RecordOf(SceneObject structure) =>
        UtilityFunctions.getID(structure) is { Length: > 0 } id ? findRecord(id) : null;
}
