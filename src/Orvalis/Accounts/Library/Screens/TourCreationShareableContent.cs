using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>A saved view on offer for a new tour. A click makes it the next stop, or takes it out again.</summary>
public sealed class TourCreationShareableContent(string system, string id) : ShareableContainerContent(system, id)
{
    private TourCreationContentElement? tourElement;

    public override void UpdateDisplay(SceneObject elementObject)
    {
        base.UpdateDisplay(elementObject);
        tourElement = elementObject.Require<TourCreationContentElement>();
        tourElement.shareableContent = content;
        MainMenuScreen.instance.ShowPlaceInTour(tourElement);
    }

    public override void OnClick() => MainMenuScreen.instance.UpdateTourList(tourElement!);
}
