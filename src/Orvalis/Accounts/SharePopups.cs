/*
 * Extension methods on the popup manager with empty bodies, so a call returns at once and opens
 * nothing.
 */
namespace Orvalis.Accounts;

/// <summary>The popups for sharing a view.</summary>
[Placeholder]
public static class SharePopups
{
    public static void OpenShareOptionsPopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenShareLinkDifferentVersionPopupWindow(this OrvalisPopupManager popups, string textID) { }

    public static void OpenCopyShareLinkPopup(this OrvalisPopupManager popups) { }
}
