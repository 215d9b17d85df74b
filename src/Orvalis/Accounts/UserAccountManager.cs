using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>Knows whether the user is signed in, who they are, and how to talk to the server.</summary>
public sealed partial class UserAccountManager
{
    public const string LoggedInKey = "user_accounts_logged_in";
    public const string PromptedKey = "user_accounts_prompted";
    public const string PasswordKey = "user_accounts_password";

    private const string WithTrivornKey = "user_accounts_with_trivorn";
    private const string QueryKey = "user_accounts_save_content_account_query";

    // So that the key store, which may ask to be unlocked, is left alone while it holds nothing of ours.
    private const string HasPasswordKey = "user_accounts_has_password";

    private static UserAccountManager? _instance;

    private bool initialized;

    static UserAccountManager() => World.Cleared += () => _instance = null;

    public event Action? onUserLogIn;

    public event Action? onUserLogOut;

    public static UserAccountManager Instance
    {
        get
        {
            if (_instance is null)
            {
                // Published first: initialising starts a sync, which asks for it.
                (_instance = new UserAccountManager()).Initialize();
            }

            return _instance;
        }
    }

    /// <summary>The confirmed address.</summary>
    public string email
    {
        get => SettingDecrypt("user_accounts_email");
        set => SettingEncrypt("user_accounts_email", value);
    }

    /// <summary>A new address that waits for its confirmation.</summary>
    public string unconfirmedEmail
    {
        get => SettingDecrypt("user_accounts_unconfirmed_email");
        set => SettingEncrypt("user_accounts_unconfirmed_email", value);
    }

    public string firstName
    {
        get => SettingDecrypt("settings_profile_first_name");
        set => SettingEncrypt("settings_profile_first_name", value);
    }

    public string lastName
    {
        get => SettingDecrypt("settings_profile_last_name");
        set => SettingEncrypt("settings_profile_last_name", value);
    }

    /// <summary>In the system's key store. That of an earlier run is empty until the gateway has needed it.</summary>
    public string password
    {
        get
        {
            if (Settings.Has(PasswordKey) || Settings.Has(PasswordKey + "_length"))
            {
                password = SettingDecrypt(PasswordKey);
            }

            return SecretStore.Held(PasswordKey);
        }
        set
        {
            ScrambledSettings.Delete(PasswordKey);
            if (value != "" || Settings.GetInt(HasPasswordKey) == 1)
            {
                SecretStore.Write(PasswordKey, value);
                Settings.SetInt(HasPasswordKey, value == "" ? 0 : 1);
            }
        }
    }

    /// <summary>
    /// Changes whenever an account is left, so that what was begun for one account does not go on for the next.
    /// </summary>
    internal int SignInCount { get; private set; }

    private static OrvalisPopupManager Popups => OrvalisPopupManager.instance;

    private static ShareableContentDatabaseManager Sync => ShareableContentDatabaseManager.Instance;

    private static (string, string) Token => ("token", AuthenticationToken.GenerateToken());

    private static (string, string) Language => ("preferred_language", LocalizationManager.Language);

    public static string EncryptOrDecrypt(string input) => ScrambledSettings.Scramble(input, ScrambledSettings.Key);

    public static void SettingEncrypt(string key, string text) => ScrambledSettings.Write(key, text);

    public static string SettingDecrypt(string key) => ScrambledSettings.Read(key);

    public static void OpenCustomerSupport() => OpenHelpPage(OrvalisContentDrivenListManager.ContactPageKey);

    public static void OpenTermsOfUse() => OpenHelpPage(OrvalisContentDrivenListManager.AgreementPageKey);

    public void Initialize()
    {
        if (initialized)
        {
            return;
        }

        initialized = true;
        if (IsUserLoggedIn())
        {
            LogUserIn(showSlidingAlert: false, triggerSync: true);
        }
        else
        {
            LogUserOut(showSlidingAlert: false, activatedByUser: false);
        }

        Settings.SetInt(WithTrivornKey, 0);
    }

    public bool IsInitialized() => initialized;

    public bool IsUserLoggedIn() => Settings.GetInt(LoggedInKey) == 1;

    public bool IsUserLoggedInWithTrivorn() => IsUserLoggedIn() && Settings.GetInt(WithTrivornKey) == 1;

    [Promised]
    public bool HasUserTypedOriginalPassword(string typedPassword) => typedPassword == password;

    public bool ShouldShowZQAccountQuery() => Settings.GetInt(QueryKey) == 0;

    public void ToggleSaveContentAccountQuery(bool val) => Settings.SetInt(QueryKey, val ? 1 : 0);

    [Promised]
    public void ShowUserLogin() =>
        (ShouldShowZQAccountQuery() ? Popups.OpenQuorvaneAccountQuery : (Action)Popups.OpenUserAccountsLogInPopupWindow)();

    public void LogUserIn(bool showSlidingAlert, bool triggerSync)
    {
        StoreState(isSignedIn: true);
        ShareableContentDatabaseManager.TakeUpDeletionsOf(email, accountID);
        Start(RetrieveProfileData(updateScreens: true));
        Start(RecordUserLogInData());
        FinalizeUserLogIn(showSlidingAlert, triggerSync);
    }

    public void FinalizeUserLogIn(bool showSlidingAlert, bool triggerSync)
    {
        if (showSlidingAlert)
        {
            AccountNotices.Alert("user_accounts_alert_logged_in", "alert_green");
        }

        if (triggerSync && !Sync.IsSyncing())
        {
            Start(Sync.SyncIfNeeded(fromMenu: true));
        }

        onUserLogIn?.Invoke();
    }

    [Promised]
    public void ClearLocalFilesThenLogUserIn(bool showSlidingAlert, bool triggerSync)
    {
        ShareableContentManager.instance.DeleteAllLocalContent();
        LogUserIn(showSlidingAlert, triggerSync);
    }

    /// <summary>The library stays as it is.</summary>
    public void LogUserOut(bool showSlidingAlert, bool activatedByUser)
    {
        bool wasSignedIn = IsUserLoggedIn();
        StoreState(isSignedIn: false);
        ResetSavedUserData();
        Refresh(OrvalisContentDrivenListManager.SettingsScreenID, AccountRows.ProfileScreenID);
        if (wasSignedIn && showSlidingAlert)
        {
            AccountNotices.Alert(alerts => activatedByUser ? alerts.ManualAccountSignOutPromptAlert()
                : alerts.AutoAccountSignOutPromptAlert());
        }

        onUserLogOut?.Invoke();
    }

    public void ResetSavedUserData()
    {
        SignInCount++;
        cookie = email = unconfirmedEmail = password = firstName = lastName = "";
        Settings.SetText(PersonaKey, "");
    }

    /// <summary>The sync button of the popup that offers one.</summary>
    public void BeginSync(PopupWindow window)
    {
        if (ServerAddress.IsReachable)
        {
            AccountNotices.Alert("user_accounts_performing_sync", "alert_blue", "alert_hosting");
            if (!Sync.IsSyncing())
            {
                Start(Sync.StartSync(startedByUser: true));
            }
        }
        else if (!AccountNotices.IsStartUndecided)
        {
            window.HandOver(Popups.OpenSyncNoConnectionPopup);
        }
    }

    public void FinishSync(bool successful)
    {
        if (successful && !AccountNotices.IsStartUndecided)
        {
            AccountNotices.Alert("user_accounts_sync_finished", "alert_green", "alert_hosting");
        }
    }

    /// <param name="percentDone">From 0 to 1.</param>
    public void UpdateSyncProgress(float percentDone)
    {
        if (BorderIndicator.instance is { } border && border.IsShowing())
        {
            // As a decimal, or 0.3 would be rounded up to 31.
            int percent = (int)Math.Min(100, Math.Ceiling((decimal)percentDone * 100));
            border.SetText(LocalizationManager.Text("User_account_sync_progress_text").Replace("[x/y]", Numbers.Format(percent)));
        }
    }

    private static Routine Start(IEnumerator routine) => UniversalAppMaster.instance.StartRoutine(routine);

    private static void Refresh(params string[] screenIDs) =>
        Array.ForEach(screenIDs, id => OrvalisContentDrivenListManager.instance?.UpdateListScreen(id));

    private static void StoreState(bool isSignedIn)
    {
        Settings.SetInt(LoggedInKey, isSignedIn ? 1 : 0);
        Settings.SetInt("settings_can_log_in", isSignedIn ? 0 : 1);
        Settings.SetText("logged_in", isSignedIn ? "logged_in" : "");
        Settings.SetInt(PromptedKey, isSignedIn ? 1 : 0);
    }

    /// <summary>"[language]" in the address stands for the help desk's name of the interface language.</summary>
    private static void OpenHelpPage(string settingKey) => Browser.Open(Settings.GetText(settingKey).Replace(
        "[language]", LocalizationManager.Language == Languages.Chinese ? "zh-cn" : LocalizationManager.Language));

    private IEnumerator LoadPassword()
    {
        if (password == "" && Settings.GetInt(HasPasswordKey) == 1)
        {
            yield return SecretStore.Load(PasswordKey);
        }
    }
}
