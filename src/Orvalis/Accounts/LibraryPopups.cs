namespace Orvalis.Accounts;

/// <summary>The popups for saving and sharing a view.</summary>
[Placeholder]
public static class LibraryPopups
{
    public static void OpenCreateFavoritePopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenCheckReplaceFavoritePopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenCheckReplaceFavoriteInTourPopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenCheckSaveFromShareLinkTourPopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenShareOptionsPopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenCopyShareLinkPopup(this OrvalisPopupManager popups) { }
}
