namespace Orvalis.Content;

/// <summary>A disease, in one language, and the structures it concerns.</summary>
public sealed class NIHDiseaseJSON : ContentRecord<NIHDiseaseJSON, NIHDiseaseJSONFields>
{
    /// <summary>The linked disease in the current language; null, with a log line, when its file is missing or broken.</summary>
    public static NIHDiseaseJSON? CreateFromLink(ContentfulReferenceLinkJSON? link)
    {
        if (link?.getLinkEntryID() is not { } entryID)
        {
            return null;
        }

        string path = ContentPaths.Disease(entryID, LocalizationManager.Language);
        NIHDiseaseJSON? disease = Load(path);
        if (disease is null)
        {
            Log.Error($"Disease file missing: {path}");
        }

        return disease;
    }

    public bool HasStructure(string? structureEntryID, bool appliesToAllChildren)
    {
        var links = appliesToAllChildren ? fields.structuresThatApplyToAllChildren : fields.structuresThatAreSpecific;
        return structureEntryID is not null && (links ?? []).Any(link => link.getLinkEntryID() == structureEntryID);
    }

    /// <summary>The disease as the list shows it for the structure through which it was found.</summary>
    public NIHItem CreateNIHItem(string? structureEntryID) =>
        new(fields.id, fields.text, fields.name, fields.gender, HasStructure(structureEntryID, true), fields.sort);
}
