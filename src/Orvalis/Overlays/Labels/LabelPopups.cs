using Orvalis.Views;

namespace Orvalis.Overlays;

/// <summary>The popups about labels.</summary>
public static class LabelPopups
{
    public static void OpenClearAllTagsWarningPopupWindow(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.ClearAllTagsWarning, "clear_all_tags", "clear_all_tags_popup_warning",
            PopupAnswer.Cancel, new("clear_all_tags", ClearAllTags))?.LeaveWithView();

    private static void ClearAllTags()
    {
        KestruneAnalyticsWrapper.doEventHit("Content Box", "Clear All Tags");
        StructureTagManager.instance.RemoveAllTags();
        ViewNavigationController.UpdateViewNavigatorData();
    }
}
