/*
 * Fills a result row with the names and icon of one structure, and opens its view on a click.
 * UpdateDisplay dresses the whole row, and UpdateText can renew the words alone.
 */
using Orvalis.Anatomy;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.Search;

/// <summary>A structure of the body among the results of a search. A click shows it close up, with its neighbours.</summary>
public sealed class StructureContent(string system, string id) : AssetContainerContent(system, id)
{
    /// <summary>
    /// Looked up at each use, so icon and name mark follow the controller's present answer.
    /// </summary>
    private string Gender => GenderController.instance.GetBodyOfObject(id);

    public override void UpdateDisplay(SceneObject elementObject)
    {
        base.UpdateDisplay(elementObject);
        UpdateText(elementObject);
        var cell = elementObject.Require<StructureContentElement>();
        cell.SetPicture(StructureIcon.Dress((KestruneImageCS)cell.image, system, Gender));
    }

    public override void UpdateText(SceneObject elementObject) => StructureLines.Write(
        elementObject,
        numberStr + StructureManager.GetStructureName(id) + StructureIcon.Mark(Gender),
        StructureManager.GetStructureLatinName(id),
        id);

    /// <summary>
    /// SearchScreen also calls this for the first result when the query is submitted.
    /// </summary>
    public override void OnClick()
    {
        // A touch that slides the list must not open the row under it.
        if (IsListSliding)
        {
            return;
        }

        KestruneAnalyticsWrapper.doEventHit(SearchScreenBase.Category, "Search: Structures");
        AssetStoreAnalytics.changeScreen("Anatomy View");
        ViewManager.instance.LaunchQuickview(QuickviewJSON.CreateForStructureView(id, ""));
    }
}
