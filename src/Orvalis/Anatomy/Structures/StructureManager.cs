using Orvalis.Views;

namespace Orvalis.Anatomy;

/// <summary>
/// The structure records of the current language. A structure has two identities: the object ID, which ends its scene
/// object's name, and the entry ID, to which other records link. No lookup fails: an unknown ID gets an empty answer.
/// </summary>
public static partial class StructureManager
{
    /// <summary>A new list, in the order of the table's file.</summary>
    public static List<string> GetAllStructureIDs() => [.. structureList.Keys];

    /// <summary>For an ID that may well have no record, such as a group's: nothing is logged.</summary>
    public static StructureJSON? Find(string? objectID) =>
        objectID is null ? null : structureList.GetValueOrDefault(objectID) ?? FindFiller(objectID);

    /// <param name="convertFirst">Cuts off the suffix that marks a second use of the same structure.</param>
    public static StructureJSON? GetStructureJSONByObjectID(string objectID, bool convertFirst = false) =>
        FindOrWarn(convertFirst ? guiMenu.ConvertSpecialIDToNormal(objectID) : objectID, "");

    public static StructureJSON? GetStructureJSONByEntryID(string entryID)
    {
        StructureJSON? record = Find(entryIDToObjectID.GetValueOrDefault(entryID));
        if (record is null)
        {
            Log.Warning("No Contentful Structure found with Entry ID: " + entryID);
        }

        return record;
    }

    /// <summary>The name to show, without the tags that may follow it.</summary>
    public static string? GetStructureName(string objectID) =>
        FindOrWarn(objectID, "GetStructureName - ")?.fields.name?.Split('#')[0];

    /// <summary>"Femur" for "Femur, left".</summary>
    public static string? GetStructureNameWithoutSide(string objectID) =>
        FindOrWarn(objectID, "GetStructureNameWithoutSide - ")?.fields.secondarySearchName?.Split('#')[0] ?? GetStructureName(objectID);

    public static string? GetStructureNameByContentfulID(string entryID)
    {
        if (entryIDToObjectID.TryGetValue(entryID, out string? objectID))
        {
            return GetStructureName(objectID);
        }

        Log.Warning("GetStructureName - No structure found with Object ID: " + entryID);
        return null;
    }

    public static string? GetStructureLatinName(string objectID) =>
        FindOrWarn(objectID, "GetStructureLatinName - ")?.fields.latinName;

    public static string? GetStructurePronunciation(string objectID) => Find(objectID)?.fields.pronunciationFile?.GetFileName();

    /// <summary>Takes an entry ID or, failing that, an object ID.</summary>
    public static SceneObject? GetStructureSceneObject(string id)
    {
        string objectID = entryIDToObjectID.GetValueOrDefault(id, id);
        if (structureList.ContainsKey(objectID))
        {
            return KestruneSceneManager.instance.GetStructureByID(objectID);
        }

        Log.Warning("No Contentful Structure found with Entry ID: " + id);
        return null;
    }

    public static bool DoesStructureHaveExploreView(string objectID) => Find(objectID)?.HasExploreView() ?? false;

    public static QuickviewJSON? GetStructureExploreView(string objectID) => Find(objectID)?.GetExploreView();

    public static Sprite? GetStructureExploreViewIcon(string objectID) => Find(objectID)?.GetExploreViewIcon();

    public static bool DoesStructureHaveLandmarks(string? objectID) =>
        FindNormalised(objectID)?.DoesExploreViewHaveLandmarks() ?? false;

    public static bool DoesStructureHaveExploreBone(string objectID) =>
        FindNormalised(objectID)?.GetExploreView() is { } view && (view.HasLandmarks() || !view.HasSubviews());

    [Promised]
    public static string? GetStructureLandmarkName(string objectID, int index) =>
        GetStructureExploreView(objectID) is { } view ? view.GetLandmarkName(index) : "ERROR";

    [Promised]
    public static string? GetStructureLandmarkLatin(string objectID, int index) =>
        GetStructureExploreView(objectID) is { } view ? view.GetLandmarkLatin(index) : "ERROR";

    /// <summary>Where a label of the structure is anchored; the origin when that is not known.</summary>
    /// <param name="fullObjectID">The ID with its suffix, which names the scene object.</param>
    public static Vector3 GetStructureMeshWorldCenterPosition(string objectID, string fullObjectID)
    {
        KestruneSceneManager scenes = KestruneSceneManager.instance;

        // Each slice of a series has its own place for the same structure.
        Vector3 centre = scenes.GetMeshCenterPositionOverride(fullObjectID);
        if (float.IsPositiveInfinity(centre.X))
        {
            centre = scenes.GetMeshCenterPositionOverride(objectID);
        }

        if (float.IsPositiveInfinity(centre.X))
        {
            centre = GetStructureJSONByObjectID(objectID)?.GetMeshLocalCenterPosition() ?? Vector3.PositiveInfinity;
        }

        if (float.IsPositiveInfinity(centre.X) || scenes.GetStructureByID(fullObjectID) is not { } structure)
        {
            return Vector3.Zero;
        }

        // Of a structure in parts it is the largest that holds the anchor, and that carries it along in a moving scene.
        SceneObject carrier = structure.Children.Where(part => part.Name.StartsWith('^'))
            .MaxBy(part => part.Get<MeshRenderer>()?.Mesh?.TriangleCount) ?? structure;
        return carrier.PointToWorld(carrier.Get<MeshMorph>()?.Carry(centre) ?? centre);
    }

    public static bool DoesStructureHaveRelatedViews(SceneObject? structure) =>
        DoesStructureHaveRelatedViews(UtilityFunctions.getID(structure));

    public static bool DoesStructureHaveRelatedViews(string objectID) =>
        FindNormalised(objectID)?.fields.relatedContent is { Length: > 0 };

    public static List<string> GetStructuresRelatedViews(SceneObject? structure) =>
        GetStructuresRelatedViews(UtilityFunctions.getID(structure));

    /// <summary>The entry IDs of the views and animations that the record links to.</summary>
    public static List<string> GetStructuresRelatedViews(string objectID) =>
        ContentfulReferenceLinkJSON.EntryIDs(FindNormalised(objectID)?.fields.relatedContent);

    /// <summary>None for a structure without links. A link that leads nowhere is left out.</summary>
    public static List<ContentfulEntryJSON>? GetStructureRelatedContent(SceneObject? structure) =>
        DoesStructureHaveRelatedViews(structure)
            ? [.. GetStructuresRelatedViews(structure).Select(ViewManager.instance.FindRelatedContent)
                .OfType<ContentfulEntryJSON>()]
            : null;

    public static bool HasRelatedContentAvailable(SceneObject? structure) =>
        GetStructureRelatedContent(structure) is { Count: > 0 };

    private static StructureJSON? FindNormalised(string? objectID) =>
        objectID is null ? null : Find(guiMenu.ConvertSpecialIDToNormal(objectID));

    private static StructureJSON? FindOrWarn(string objectID, string prefix)
    {
        StructureJSON? record = Find(objectID);
        if (record is null)
        {
            Log.Warning($"{prefix}No structure found with Object ID: {objectID}");
        }

        return record;
    }
}
