using Orvalis.Accounts;

namespace Orvalis.Menus;

// Making a tour: saved views are picked in their order, then saved under a name.
public sealed partial class MainMenuScreen
{
    public const string TourViewerNode = "orvalis_invisible_tour_viewer";
    public const string TourCreatorNode = "orvalis_invisible_create_tour";

    /// <summary>The IDs of the picked views. Their cells are made anew with each list, and a sync may replace the items.</summary>
    private readonly List<string> tourList = [];

    public required OrvalisSaveCancelButtonsWidget saveCancelButtonsBar { get; init; }

    public bool IsMakingTour => saveCancelButtonsBar.Owner.IsActive;

    /// <summary>
    /// Whether a tour can be begun. If not, the user is told why. What was picked before a link closed the menu is still picked.
    /// </summary>
    public bool CreateTourButton()
    {
        // Only views can be stops: the sample tours and notecards would lead to an empty list.
        if (ShareableContentManager.instance.GetAllContent()
            .Count(item => item.m_contentType == ShareableContent.SHAREABLE_CONTENT_VIEW) < 2)
        {
            OrvalisPopupManager.instance.OpenCreateTourErrorPopupWindow();
            return false;
        }

        tourList.RemoveAll(id => ShareableContentManager.instance.GetContentWithID(id) is null);
        saveCancelButtonsBar.saveButtonInteractable = tourList.Count > 1;
        return true;
    }

    /// <summary>Switches between the list of tours and the making of one, during which the levels above are locked.</summary>
    public bool ShowTourLevel(InvisibleContentSelector level, bool creates)
    {
        if (!level.SelectChildElementByFieldID(creates ? TourCreatorNode : TourViewerNode))
        {
            return false;
        }

        levels.SetSelectorsEnableStateAbove(!creates, level);
        levels.SetSelectorsInteractableAbove(!creates, level);
        return true;
    }

    public MenuWidget SetupToursCreatorButtonsWidget(ContentSelector? parentSelector)
    {
        saveCancelButtonsBar.Initialize(parentSelector, TourDoneButton, TourBackButton);
        return saveCancelButtonsBar;
    }

    /// <summary>Adds a stop at the end or, if it is in the tour already, takes it out.</summary>
    public void UpdateTourList(TourCreationContentElement element)
    {
        if (element.shareableContent is not { m_contentID: var id })
        {
            return;
        }

        if (!tourList.Remove(id))
        {
            tourList.Add(id);
        }

        levels.Rect.Owner.GetAllInChildren<TourCreationContentElement>().ForEach(ShowPlaceInTour);
        saveCancelButtonsBar.saveButtonInteractable = tourList.Count > 1;
    }

    public void ShowPlaceInTour(TourCreationContentElement element) =>
        element.SetTourIndex(tourList.IndexOf(element.shareableContent?.m_contentID ?? ""));

    public void TourDoneButton()
    {
        if (tourList.Count > 0)
        {
            OrvalisPopupManager.instance.OpenCreateTourPopupWindow();
        }
        else
        {
            TourBackButton();
        }
    }

    /// <summary>Ends the making of a tour, saved or not.</summary>
    public void TourBackButton()
    {
        tourList.Clear();
        LeaveTourCreator();
    }

    /// <summary>Saves the picked views as a tour of that name. A sync may have removed them while it was typed.</summary>
    public void SetNewTourName(string name)
    {
        ShareableContentManager library = ShareableContentManager.instance;
        List<ShareableContent> stops = [.. tourList.Select(library.GetContentWithID).OfType<ShareableContent>()];
        if (stops.Count == 0)
        {
            // Without a pick the tour has just been saved.
            if (tourList.Count > 0)
            {
                OrvalisPopupManager.instance.OpenCreateTourErrorPopupWindow();
            }

            TourBackButton();
            return;
        }

        library.SaveTourContentFromTourList(
            name == "" ? library.GetNextAvailableName(LocalizationManager.Text("new_tour")) : name, stops);
    }

    private void LeaveTourCreator()
    {
        if (IsMakingTour)
        {
            saveCancelButtonsBar.SwitchToTourViewer();
        }
    }
}
