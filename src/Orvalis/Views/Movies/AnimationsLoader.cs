using Orvalis.Menus;

namespace Orvalis.Views;

/// <summary>Knows the movies.</summary>
[Placeholder]
public sealed class AnimationsLoader : ComponentSingleton<AnimationsLoader>
{
    public Dictionary<string, AnimationsObject> animationsByID { get; } = [];

    public ContentfulEntryJSON? GetAnimationByContentfulID(string entryID) => null;

    public AnimationsObject? GetAnimationsObjectByContentfulID(string entryID) => null;

    public bool CheckHasAsset(string entryID) => false;

    public KestruneAsset GetAsset(string entryID) => default;

    public IEnumerator CheckAvailableSpaceAndDownloadAnimation(AnimationsObject animation, Action onStart)
    {
        yield break;
    }

    public IEnumerator DownloadAnimationGroup(List<AssetContainerContentElement> cells, float megabytes)
    {
        yield break;
    }

    public void RemoveAnimationFile(AnimationsObject animation) { }
}
