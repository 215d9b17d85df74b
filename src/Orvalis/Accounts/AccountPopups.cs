/*
 * Adds the account popups to OrvalisPopupManager as extension methods, so that callers such as
 * AccountRows use them like its own. Those with an empty body return at once and leave the current
 * window as it is. Only OpenPromptUserAccountPopupWindow acts, by passing on to the save popup.
 */
namespace Orvalis.Accounts;

/// <summary>The popups for signing up and signing in.</summary>
[Placeholder]
public static class AccountPopups
{
    public static void OpenUserAccountsLogInPopupWindow(this OrvalisPopupManager popups, bool forceOpen) { }

    public static void OpenUserAccountsProfileEmailPopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenUserAccountsProfilePasswordPopupWindow(this OrvalisPopupManager popups) { }

    /// <summary>
    /// True is for the first name and false for the last, as the two rows in AccountRows pass it.
    /// </summary>
    public static void OpenUserAccountsProfileChangeNamePopupWindow(this OrvalisPopupManager popups, bool firstName) { }

    public static void OpenUserAccountsSyncOptions(this OrvalisPopupManager popups, bool preventCancel) { }

    public static void OpenUserAccountsLogInPopupWindowFromSlidingAlert(this OrvalisPopupManager popups) { }

    /// <summary>With no account to offer, it goes straight on to saving on this device.</summary>
    public static void OpenPromptUserAccountPopupWindow(this OrvalisPopupManager popups, bool skipSaveMessage = false)
    {
        // Saving is the only step here, so a caller that skips it gets no popup at all.
        if (!skipSaveMessage)
        {
            popups.OpenSavePopupForCurrentView();
        }
    }

    public static void OpenUserAccountsLogInRequiredForFeaturePopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenLaunchShareLinkPopup(this OrvalisPopupManager popups) { }

    public static void OpenNoConnectionPopup(this OrvalisPopupManager popups) { }
}
