/*
 * Fills a list cell for one structure and opens a quick view of it on a click. UpdateDisplay sets
 * picture and tint and leaves the words to UpdateText, which can also run alone; StructureLines
 * needs a StructureContentElement on the same object.
 */
using Orvalis.Anatomy;
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>A structure of a scene that is not loaded, in a list; the qualifier names the scene. A click goes there.</summary>
public sealed class SensesStructureContent(string system, string id) : AssetContainerContent(system, id)
{
    public override void UpdateDisplay(SceneObject elementObject)
    {
        base.UpdateDisplay(elementObject);
        UpdateText(elementObject);
        var cell = elementObject.Require<AssetContainerContentElement>();
        // True when exactly one of the two words occurs: a system with only "arteries" stays
        // white, one with both or neither gets the list's tint.
        bool hasOwnColours = system.Contains("arteries") != system.Contains("veins");
        (cell.image as KestruneImageCS)?.Toned(hasOwnColours ? "white" : "contentsearch_items");
        cell.SetPicture(SystemAndRegionManager.instance.GetSpriteForScene(system));
    }

    public override void UpdateText(SceneObject elementObject) => StructureLines.Write(
        elementObject, numberStr + StructureManager.GetStructureName(id), StructureManager.GetStructureLatinName(id), id);

    public override void OnClick()
    {
        if (IsListSliding)
        {
            return;
        }

        AssetStoreAnalytics.changeScreen("Senses Structure View");
        KestruneAnalyticsWrapper.doEventHit("Search", "Search: Structures");
        // The flag is set ahead of the launch, so it already holds when the view opens.
        if (system.Contains("tooth") || system.Contains("dental"))
        {
            HistoryManager.instance.shouldHaltHistory = true;
        }

        ViewManager.instance.LaunchQuickview(QuickviewJSON.CreateForStructureView(id, system));
    }
}
