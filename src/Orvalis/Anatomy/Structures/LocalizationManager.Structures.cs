using Orvalis.Anatomy;
using Orvalis.Overlays;
using Orvalis.Search;

namespace Orvalis.Content;

public sealed partial class LocalizationManager
{
    /// <summary>The definition of a structure when neither it nor anything above it has one.</summary>
    public const string defaultDefinitionID = "40MhjAkBnWYu4mmI4WU04G";

    private static StructureAncestry Ancestry => new(KestruneSceneManager.instance?.Owner, FindRecord);

    /// <summary>Whether the structure or one above it has a definition other than the default one.</summary>
    public bool HasDefinition(string objID) => FindInheritedDefinition(objID) is not null;

    /// <summary>The definition of the active landmark, else the structure's own or inherited one; null if missing.</summary>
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

        return definition.fields.text?.ReturnStringForLocale(currentLanguage) is { } text ? BreakMarks.ToLines(text) : null;
    }

    /// <summary>
    /// The structure's own diseases, then those that its ancestors hand down, nearest first and each once.
    /// Null for a top-level object without diseases. Sort them with <see cref="NIHItemComparer"/>.
    /// </summary>
    public List<NIHItem>? readNIH(SceneObject structure) => Ancestry.ListDiseases(structure);

    private static ContentfulReferenceLinkJSON? FindOwnDefinition(string objID)
    {
        bool isSearching = AnatomySearchScreen.instance?.IsOpen() == true || SearchScreen.instance?.IsOpen() == true;
        if (!isSearching && GenericLandmarkManager.instance is { m_isActive: true } landmarks)
        {
            SceneObject? selected = SelectionFunctions.instance?.LastSelectedObject.OrNull();
            if (selected is null || landmarks.DoesObjectHaveLandmarkShader(selected))
            {
                return landmarks.GetDefinition();
            }
        }

        return FindRecord(objID)?.fields.definition;
    }

    private static string? FindInheritedDefinition(string objID) =>
        Ancestry.FindDefinition(KestruneSceneManager.instance?.GetStructureByID(objID));

    private static StructureJSON? FindRecord(string objID) =>
        StructureManager.GetStructureJSONByObjectID(objID, convertFirst: true);
}
