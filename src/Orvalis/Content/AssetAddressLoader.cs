namespace Orvalis.Content;

/// <summary>Loads assets by their address. So far it finds only pictures of the content pack, and at once.</summary>
[Placeholder]
public sealed class AssetAddressLoader : ComponentSingleton<AssetAddressLoader>
{
    public void StartGetAddressableAsset<T>(
        string address, Action? onDownloadStart, Action<T?>? onLoadComplete, bool showSpinner, string assetType)
        where T : class => onLoadComplete?.Invoke(Sprite.Load(address) as T);
}
