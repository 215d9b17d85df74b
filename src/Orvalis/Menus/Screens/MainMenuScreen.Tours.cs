using Orvalis.Accounts;

namespace Orvalis.Menus;

// Making a tour: saved views are picked in their order, then saved under a name.
public sealed partial class MainMenuScreen
{
    public const string TourViewerNode = "orvalis_invisible_tour_viewer";
    public const string TourCreatorNode = "orvalis_invisible_create_tour";

    private readonly List<TourCreationContentElement> tourList = [];

    public required OrvalisSaveCancelButtonsWidget saveCancelButtonsBar { get; init; }

    public bool IsMakingTour => saveCancelButtonsBar.Owner.IsActive;

    /// <summary>Whether a tour can be begun. If not, the user is told why.</summary>
    public bool CreateTourButton()
    {
        // Only views can be stops: the sample tours and notecards would lead to an empty list.
        if (ShareableContentManager.instance.GetAllContent()
            .Count(item => item.m_contentType == ShareableContent.SHAREABLE_CONTENT_VIEW) < 2)
        {
            OrvalisPopupManager.instance.OpenCreateTourErrorPopupWindow();
            return false;
        }

        tourList.Clear();
        saveCancelButtonsBar.saveButtonInteractable = false;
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
        // A list that was made anew, after a sort or a synchronisation, has lost its badges.
        tourList.RemoveAll(stop => stop.IsDestroyed);
        if (tourList.Remove(element))
        {
            element.SetTourIndex(-1);
        }
        else
        {
            tourList.Add(element);
        }

        foreach ((int index, TourCreationContentElement stop) in tourList.Index())
        {
            stop.SetTourIndex(index);
        }

        saveCancelButtonsBar.saveButtonInteractable = tourList.Count > 1;
    }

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
        if (IsMakingTour)
        {
            saveCancelButtonsBar.SwitchToTourViewer();
        }
    }

    /// <summary>Saves the picked views as a tour of that name.</summary>
    public void SetNewTourName(string name)
    {
        if (tourList.Count == 0)
        {
            TourBackButton();
            return;
        }

        ShareableContentManager library = ShareableContentManager.instance;
        library.SaveTourContentFromTourList(
            name == "" ? library.GetNextAvailableName(LocalizationManager.Text("new_tour")) : name,
            [.. tourList.Select(stop => stop.shareableContent).OfType<ShareableContent>()]);
    }
}
