namespace Orvalis.Anatomy;

/// <summary>The structure records of the current language, by object ID and by entry ID.</summary>
[Placeholder]
public static class StructureManager
{
    public static bool doneLoading
    {
        get => true;
        set { }
    }

    public static StructureJSON? GetStructureJSONByObjectID(string objectID, bool convertFirst) => null;

    public static StructureJSON? GetStructureJSONByEntryID(string entryID) => null;

    public static void Initialize() { }
}
