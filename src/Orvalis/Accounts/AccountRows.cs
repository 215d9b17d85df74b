using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>What the account's rows in the settings do and show.</summary>
public static class AccountRows
{
    public const string ProfileScreenID = "orvalis_screen_profile";

    private const string WebProfileScreenID = "orvalis_web_screen_profile";
    private const string PersonaKey = "settings_profile_persona";
    private const string Category = "User Accounts";

    private static UserAccountManager Account => UserAccountManager.Instance;

    private static OrvalisPopupManager Popups => OrvalisPopupManager.instance;

    private static OrvalisContentDrivenListManager Lists => OrvalisContentDrivenListManager.instance;

    public static void Register()
    {
        Offer("SettingsLogIn", () =>
        {
            KestruneAnalyticsWrapper.doEventHit(Category, "Sign in from settings");
            SlidingAlertManager.instance.CloseCurrentAlert();
            Popups.OpenUserAccountsLogInPopupWindow(forceOpen: false);
        });
        Offer(nameof(SettingsLogOut), () =>
        {
            KestruneAnalyticsWrapper.doEventHit(Category, "Sign out from settings");
            Lists.SettingsLogOut(force: false);
        });
        Offer("OpenChangeProfileEmailPopupWindow", () => Popups.OpenUserAccountsProfileEmailPopupWindow());
        Offer("OpenChangeProfilePasswordPopupWindow", () => Popups.OpenUserAccountsProfilePasswordPopupWindow());
        Offer("OpenChangeProfileFirstNamePopupWindow", () => Popups.OpenUserAccountsProfileChangeNamePopupWindow(true));
        Offer("OpenChangeProfileLastNamePopupWindow", () => Popups.OpenUserAccountsProfileChangeNamePopupWindow(false));
        Offer("OpenProfileSyncOptionsPopupWindow", () => Popups.OpenUserAccountsSyncOptions(preventCancel: false));
        ListCallbacks.Register("OpenProfilePrivacyPolicyPopupWindow", UniversalAppMaster.OpenPrivacyPolicy,
            () => Settings.GetText(UniversalAppMaster.WebSiteKey) != "");
        ListCallbacks.Register(nameof(UserAccountsUpdatePersona), UserAccountsUpdatePersona, () => BuiltFeatures.Accounts);
        ListCallbacks.RegisterText("ProfileSetFirstName", text => text.ShowWords(Account.firstName));
        ListCallbacks.RegisterText("ProfileSetLastName", text => text.ShowWords(Account.lastName));
        ListCallbacks.RegisterText("ProfileSetEmail", text => text.ShowWords(Account.email));
    }

    /// <param name="force">The account demands it; it is not the user's own wish.</param>
    public static void SettingsLogOut(this OrvalisContentDrivenListManager lists, bool force)
    {
        Account.LogUserOut(showSlidingAlert: true, activatedByUser: !force, fromStartup: false);
        lists.UpdateListScreen(OrvalisContentDrivenListManager.SettingsScreenID);
        lists.CloseScreen(ProfileScreenID);
    }

    /// <summary>For when the application has the focus again: the profile may have been changed in the browser.</summary>
    public static void CheckForUpdatedUserAccountData(this OrvalisContentDrivenListManager lists)
    {
        if (lists.IsScreenActive(WebProfileScreenID) && Account.IsUserLoggedIn())
        {
            UniversalAppMaster.instance.StartRoutine(Account.RetrieveProfileData(updateScreens: false));
        }
    }

    private static void Offer(string name, Action action) => ListCallbacks.Register(name, action, () => BuiltFeatures.Accounts);

    // Opening the list chooses the stored role again, which is nothing to tell the server.
    private static void UserAccountsUpdatePersona(string persona)
    {
        if (persona != Settings.GetText(PersonaKey))
        {
            Settings.SetText(PersonaKey, persona);
            Lists.UpdateListScreen(ProfileScreenID);
            UniversalAppMaster.instance.StartRoutine(Account.UpdatePersona());
        }
    }
}
