using System.Text.Json.Nodes;
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>Reads what a menu node lists.</summary>
public static class AssetLoader
{
    /// <summary>The views and movies among the links, in their order. A link that leads nowhere is left out.</summary>
    public static List<KestruneAsset> GetAssets(JsonNode? links)
    {
        List<KestruneAsset> assets = [];
        foreach (JsonNode? link in links.Elements().Select(link => link.Member("sys")))
        {
            string entryID = link.Member("id").Text() ?? "";
            string? kind = link.Member("contentType").Text();
            if (kind == "quickview" && ViewManager.instance.CheckHasAsset(entryID))
            {
                assets.Add(ViewManager.instance.GetAsset(entryID));
            }
            else if (kind == "animation" && AnimationsLoader.instance is { } movies && movies.CheckHasAsset(entryID))
            {
                assets.Add(movies.GetAsset(entryID));
            }
        }

        return assets;
    }

    /// <summary>The numbered items of a node.</summary>
    public static List<AssetContainerContent> ItemsOf(MenuNode? node) =>
        AssetFactory.MakeContentFromList(GetAssets(node?.Fields.Member("content")));
}
