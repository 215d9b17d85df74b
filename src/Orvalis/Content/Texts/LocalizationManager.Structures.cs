namespace Orvalis.Content;

public sealed partial class LocalizationManager
{
    /// <summary>The definition of a structure when neither it nor anything above it has one.</summary>
    public const string defaultDefinitionID = "40MhjAkBnWYu4mmI4WU04G";

    private static readonly string[] lineBreakMarks = ["[br]", "[Br]", "［br］", "［Br］"];

    /// <summary>Whether the structure or one above it has a definition other than the default one.</summary>
    public bool HasDefinition(string objID) => FindInheritedDefinition(objID) is not null;

    /// <summary>The definition of the active landmark, else the structure's own or inherited one; null when it is missing.</summary>
    public string? readDefinition(string objID)
    {
        string? ownID = FindOwnDefinition(objID)?.getLinkEntryID();
        bool hasOwn = !string.IsNullOrEmpty(ownID);
        string entryID = hasOwn ? ownID! : FindInheritedDefinition(objID) ?? defaultDefinitionID;
        if (DefinitionJSON.Load(ContentPaths.Definition(entryID)) is not { } definition)
        {
            Log.Error($"Definition file missing! ID: {entryID}" + (hasOwn ? $" object ID: {objID}" : ""));
            return null;
        }

        string? text = definition.fields.text?.ReturnStringForLocale(currentLanguage);
        foreach (string mark in lineBreakMarks)
        {
            text = text?.Replace(mark, "\n");
        }

        return text;
    }

    /// <summary>
    /// The structure's own diseases, then those that its ancestors hand down, nearest first and each once.
    /// Null for a top-level object without diseases. Sort them with <see cref="NIHItemComparer"/>.
    /// </summary>
    public List<NIHItem>? readNIH(SceneObject structure)
    {
        StructureJSON? record = RecordOf(structure);
        if (record?.fields.nihDiseases is not { Length: > 0 } && IsSceneManager(structure.Parent))
        {
            return null;
        }

        OrderedDictionary<string, NIHItem> items = [];
        AddDiseases(items, record, onlyHandedDown: false);
        foreach (SceneObject ancestor in UpToSceneManager(structure.Parent).TakeWhile(above => above.Name.Contains('#')))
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

    private static ContentfulReferenceLinkJSON? FindOwnDefinition(string objID)
    {
        bool isSearching = AnatomySearchScreen.instance is { } search && search.IsOpen();
        if (!isSearching && GenericLandmarkManager.instance is { m_isActive: true } landmarks)
        {
            SceneObject? selected = SelectionFunctions.instance?.LastSelectedObject.OrNull();
            if (selected is null || landmarks.DoesObjectHaveLandmarkShader(selected))
            {
                return landmarks.GetDefinition();
            }
        }

        return StructureManager.GetStructureJSONByObjectID(objID, convertFirst: true)?.fields.definition;
    }

    private static string? FindInheritedDefinition(string objID) =>
        UpToSceneManager(KestruneSceneManager.instance?.GetStructureByID(objID))
            .Select(structure => RecordOf(structure)?.fields.definition?.getLinkEntryID())
            .FirstOrDefault(entryID => !string.IsNullOrEmpty(entryID));

    private static IEnumerable<SceneObject> UpToSceneManager(SceneObject? first)
    {
        for (SceneObject? current = first; current is not null && !IsSceneManager(current); current = current.Parent)
        {
            yield return current;
        }
    }

    private static bool IsSceneManager(SceneObject? candidate) => candidate == KestruneSceneManager.instance?.Owner;

    private static StructureJSON? RecordOf(SceneObject structure) =>
        UtilityFunctions.getID(structure) is { Length: > 0 } id
            ? StructureManager.GetStructureJSONByObjectID(id, convertFirst: true)
            : null;
}
