/*
 * Shows a prepared view as a list cell and launches it on a click. The view is not kept here: each
 * method asks ViewManager for it by id.
 */
using Orvalis.Views;

namespace Orvalis.Menus;

/// <summary>A prepared view in a list. A click opens it.</summary>
public class ViewContent(string system, string id) : AssetContainerContent(system, id)
{
    public override QuickviewJSON? GetContentQuickview() => ViewManager.instance.GetViewByID(id);

    /// <summary>
    /// Either mark is enough, and an id without a view counts as no tour.
    /// </summary>
    public override bool IsTour() =>
        GetContentQuickview() is { } view
        && (view.GetStringValue("shareableContentType") == "tour" || view.GetSubviewSelectionInterface() == "tour");

    public override void UpdateDisplay(SceneObject elementObject)
    {
        base.UpdateDisplay(elementObject);
        UpdateText(elementObject);
        var cell = elementObject.Require<AssetContainerContentElement>();
        // Without a view the picture stays as the base class left it.
        if (GetContentQuickview() is { } view)
        {
            cell.LoadPicture(view.GetThumbnail);
        }
    }

    /// <summary>
    /// A missing view or name adds nothing, which leaves only numberStr as the title.
    /// </summary>
    public override void UpdateText(SceneObject elementObject) =>
        elementObject.Require<AssetContainerContentElement>().SetTitle(numberStr + GetContentQuickview()?.GetName());

    public override void OnClick()
    {
        if (!IsListSliding)
        {
            ViewManager.instance.LaunchQuickview(GetContentQuickview());
        }
    }
}
