/*
 * Connects the account rows of the settings to what they do. Register files each callback under
 * the name by which a list asks for it, and has to run before such a list is used. The callbacks
 * then open popups, sign the user out or fill in texts from the account. The two public extension
 * methods also serve callers outside the rows: a forced sign-out, and a fresh look at the profile.
 */
using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>What the account's rows in the settings do and show.</summary>
public static class AccountRows
{
    public const string ProfileScreenID = "orvalis_screen_profile";

    private const string WebProfileScreenID = "orvalis_web_screen_profile";

    /// <summary>
    /// This and the two below are looked up at each use, so the callbacks do not hold on to an
    /// instance from the time of registration.
    /// </summary>
    private static UserAccountManager Account => UserAccountManager.Instance;

    private static OrvalisPopupManager Popups => OrvalisPopupManager.instance;

    private static OrvalisContentDrivenListManager Lists => OrvalisContentDrivenListManager.instance;

    public static void Register()
    {
        ListCallbacks.Register("SettingsLogIn", () =>
        {
            AccountNotices.Report("Sign in from settings");
            SlidingAlertManager.instance.CloseCurrentAlert();
            Popups.OpenUserAccountsLogInPopupWindow();
        });
        // The name comes from the method, here and for the persona below, so renaming either
        // method also changes the name that a list must ask for.
        ListCallbacks.Register(nameof(SettingsLogOut), () =>
        {
            // Reported here and not in the shared method, so that a forced sign-out is not counted
            // as a tap on this row.
            AccountNotices.Report("Sign out from settings");
            Lists.SettingsLogOut(force: false);
        });
        ListCallbacks.Register("OpenChangeProfileEmailPopupWindow", () => Popups.OpenUserAccountsProfileEmailPopupWindow());
        ListCallbacks.Register("OpenChangeProfilePasswordPopupWindow", () => Popups.OpenUserAccountsProfilePasswordPopupWindow());
        ListCallbacks.Register(
            "OpenChangeProfileFirstNamePopupWindow", () => Popups.OpenUserAccountsProfileChangeNamePopupWindow(true));
        ListCallbacks.Register(
            "OpenChangeProfileLastNamePopupWindow", () => Popups.OpenUserAccountsProfileChangeNamePopupWindow(false));
        ListCallbacks.Register(
            "OpenProfileSyncOptionsPopupWindow", () => Popups.OpenUserAccountsSyncOptions(preventCancel: false));
        ListCallbacks.Register("OpenProfilePrivacyPolicyPopupWindow", UniversalAppMaster.OpenPrivacyPolicy,
            () => Settings.GetText(UniversalAppMaster.WebSiteKey) != "");
        ListCallbacks.Register(nameof(UserAccountsUpdatePersona), UserAccountsUpdatePersona);
        // The lambda reads the account when the row is filled, so a changed name shows the next
        // time that happens.
        ListCallbacks.RegisterText("ProfileSetFirstName", text => text.ShowWords(Account.firstName));
        ListCallbacks.RegisterText("ProfileSetLastName", text => text.ShowWords(Account.lastName));
        ListCallbacks.RegisterText("ProfileSetEmail", text => text.ShowWords(Account.email));
    }

    /// <param name="force">The account demands it; it is not the user's own wish.</param>
    public static void SettingsLogOut(this OrvalisContentDrivenListManager lists, bool force)
    {
        // The sign-out comes first, so that the settings screen is updated from the new state; the
        // profile, which no longer has an account to show, is closed after it.
        Account.LogUserOut(showSlidingAlert: true, activatedByUser: !force);
        lists.UpdateListScreen(OrvalisContentDrivenListManager.SettingsScreenID);
        lists.CloseScreen(ProfileScreenID);
    }

    /// <summary>
    /// For when the application has the focus again: the profile may have been changed in the browser or on another device.
    /// </summary>
    public static void CheckForUpdatedUserAccountData(this OrvalisContentDrivenListManager lists)
    {
        bool showsProfile = lists.IsScreenActive(ProfileScreenID);
        // Without an open profile screen or a signed-in user no request is made. The web profile
        // alone does fetch the data, but asks for no update of the screens.
        if ((showsProfile || lists.IsScreenActive(WebProfileScreenID)) && Account.IsUserLoggedIn())
        {
            UniversalAppMaster.instance.StartRoutine(Account.RetrieveProfileData(updateScreens: showsProfile));
        }
    }

    // Opening the list chooses the stored role again, which is nothing to tell the server.
    private static void UserAccountsUpdatePersona(string persona)
    {
        if (persona != Settings.GetText(UserAccountManager.PersonaKey))
        {
            // Stored before the list is updated: if the update chooses the role again, the
            // comparison above finds it unchanged and no second request starts.
            Settings.SetText(UserAccountManager.PersonaKey, persona);
            Lists.UpdateListScreen(ProfileScreenID);
            UniversalAppMaster.instance.StartRoutine(Account.UpdatePersona());
        }
    }
}
