/*
 * Runs one load that finds its file and one that does not through AssetAddressLoader, and checks
 * the counters, the callbacks, the log and the reuse of a texture.
 */
namespace Orvalis.Tests.Content;

public sealed class AssetAddressLoaderTests : LogicTest
{
    [Fact]
    public void Loads_are_counted_until_they_end_found_or_not_and_an_asset_is_read_once()
    {
        const string Maps = AssetAddressLoader.ASSET_RAINBOWMAP;
        AssetAddressLoader loader = Start<AssetAddressLoader>();
        Directory.CreateDirectory(Path.Combine(PackFolder, "maps"));
        // The width of 3 identifies the texture later on. The file name is in lower case while the
        // first address is not, so the lookup must not depend on case.
        File.WriteAllBytes(Path.Combine(PackFolder, "maps", "femur.png"), new Texture(3, 2).EncodePng());
        Dictionary<string, Texture?> arrived = [];
        Routine Load(string address) =>
            loader.StartGetAddressableAsset<Texture>(address, null, map => arrived[address] = map, showSpinner: true, Maps);

        Routine[] loads = [Load("Maps/Femur"), Load("maps/none")];
        Assert.Equal((true, false), (loader.IsLoadingAssetType(Maps), loader.IsLoadingAssetType("other")));
        while (loads.Any(load => load.IsRunning))
        {
            RunFrames();
        }

        Assert.Equal((3, null), (arrived["Maps/Femur"]?.Width, arrived["maps/none"]));
        Assert.Equal((false, 0), (loader.IsLoadingAssetType(Maps), loader.assetsDisplayingSpinner));
        Assert.Equal(["Unable to load maps/none"], Logged.Select(entry => entry.Message));
        // No frame is run after this call, so a texture that is already loaded has to reach the
        // callback at once; otherwise the key is missing in the next line.
        Load("maps/femur");
        Assert.Same(arrived["Maps/Femur"], arrived["maps/femur"]);
    }
}
