/*
 * Keeps no tags: the commands do nothing and the queries report none.
 */
namespace Orvalis.Overlays;

/// <summary>The labels that the user pins to structures.</summary>
[Placeholder]
public sealed class StructureTagManager : Manager<StructureTagManager>
{
    public void UpdateAllTags() { }

    public void DetermineObscuredStructuresWithTags() { }

    public void DetermineObscuredStructuresWithTagsDelayed(float seconds) { }

    public IEnumerator WaitForCameraToUpdateObscured()
    {
        // Makes the method an iterator, whose enumerator ends at its first step instead of being
        // null.
        yield break;
    }

    public bool HasAnyTags() => false;

    public string? GetConvertedStructureTagDataListJSON() => null;
}
