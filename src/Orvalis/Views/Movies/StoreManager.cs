namespace Orvalis.Views;

/// <summary>Knows the packs that movies belong to, and the folder of downloaded movies. There is no store to look at.</summary>
public sealed class StoreManager : Manager<StoreManager>
{
    private static readonly Dictionary<string, string> PackKeys = new()
    {
        ["patient_education_animations"] = "animations1",
        ["advanced_animations"] = "animations2",
        ["musculoskeletal_pathology_animations_iap"] = "musculoskeletal_pathology_animations_iap",
    };

    static StoreManager() => World.Cleared += () => movieDirectory = null;

    /// <summary>Ends in a slash. None until the manager is ready; the first download creates it.</summary>
    public static string? movieDirectory { get; private set; }

    public Dictionary<string, IAPAssetJSON> m_iapAssetsById { get; } = [];

    public Dictionary<string, IAPAssetJSON> m_iapAssetsByStoreId { get; } = [];

    public bool m_hasLoadedIAPAssets { get; private set; }

    public bool m_IsDoneLoading { get; private set; }

    /// <summary>From a pack's identifier to its key; empty for an unknown one.</summary>
    public static string ConvertIdentifierToIAPID(string identifier) => PackKeys.GetValueOrDefault(identifier, "");

    /// <summary>The other way round.</summary>
    [Promised]
    public static string ConvertIAPIDToIdentifier(string key) => PackKeys.FirstOrDefault(pack => pack.Value == key).Key ?? "";

    public bool IsIAPAssetLoaded(string id) => m_hasLoadedIAPAssets && m_iapAssetsById.ContainsKey(id);

    protected override void OnCreate() => StartRoutine(GetReady());

    private IEnumerator GetReady()
    {
        yield return null;
        foreach (IAPAssetJSON pack in ContentPaths.ReadList<IAPAssetJSON>(ContentPaths.MoviePacks))
        {
            m_iapAssetsById[pack.GetId()] = m_iapAssetsByStoreId[pack.GetStoreId()] = pack;
        }

        m_hasLoadedIAPAssets = true;
        yield return Wait.Until(() => AnimationsLoader.instance is { doneLoading: true });
        movieDirectory = DataFolder.Location + "/movies/";
        AnimationsLoader.RemoveDrafts(movieDirectory);
        m_IsDoneLoading = true;
    }
}
