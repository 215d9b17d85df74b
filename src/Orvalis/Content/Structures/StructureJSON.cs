namespace Orvalis.Content;

/// <summary>What the application knows about one anatomical structure, in one language.</summary>
public sealed class StructureJSON : ContentRecord<StructureJSON, StructureJSONFields>
{
    public string GetObjectID() => fields.objectId ?? "";

    public bool HasGenderData() => fields.relatedGenderObjects is { Length: > 0 };

    public bool UniqueToGender() => fields.isUniqueToGender;

    public List<string> GetRelatedGenderEntryIDs() => ContentfulReferenceLinkJSON.EntryIDs(fields.relatedGenderObjects);

    /// <summary>A new list, or null when the structure is in no system.</summary>
    public List<string>? GetSystems() => fields.systems is { Length: > 0 } ? [.. fields.systems] : null;

    /// <summary>A new list, or null when the structure is in no region.</summary>
    public List<string>? GetRegions() => fields.region is { Length: > 0 } ? [.. fields.region] : null;

    /// <summary>Positive infinity in all three coordinates when the record has no readable centre.</summary>
    public Vector3 GetMeshLocalCenterPosition()
    {
        string? text = fields.meshCenterPosition;
        if (string.IsNullOrEmpty(text))
        {
            Log.Error("The following structure is being checked for a mesh center position, but it does not have one: "
                + fields.objectId);
            return Vector3.PositiveInfinity;
        }

        if (Numbers.TryParse(text.Split('|'), out Vector3 centre))
        {
            return centre;
        }

        Log.Error($"Invalid Mesh Center Position format for {fields.objectId}: {text}");
        return Vector3.PositiveInfinity;
    }

    public bool HasExploreView() => fields.exploreView?.getLinkEntryID() is not null;

    public Sprite? GetExploreViewIcon() =>
        HasExploreView() ? Sprite.Load(ContentPaths.StructureThumb(fields.exploreViewIcon)) : null;
}
