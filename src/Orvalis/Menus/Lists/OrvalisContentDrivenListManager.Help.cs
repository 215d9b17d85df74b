namespace Orvalis.Menus;

// What the rows of the help do.
public sealed partial class OrvalisContentDrivenListManager
{
    /// <summary>The settings that hold the addresses of the help pages. A row whose address is not set is left out.</summary>
    public const string ContactPageKey = "help_contact_url";

    /// <inheritdoc cref="ContactPageKey"/>
    public const string AgreementPageKey = "user_agreement_url";

    /// <inheritdoc cref="ContactPageKey"/>
    public const string HelpSiteKey = "help_site_url";

    /// <summary>The setting that names this application's page within a language's folder of the help site.</summary>
    public const string HelpPageKey = "help_page_name";

    private static void ReportHelp(string action) => KestruneAnalyticsWrapper.doEventHit("Help Center", action);

    private static void OfferPage(string operation, string action, string key, Func<string, string>? complete = null) =>
        ListCallbacks.Register(
            operation,
            () =>
            {
                ReportHelp(action);
                Browser.Open(complete?.Invoke(Settings.GetText(key)) ?? Settings.GetText(key));
            },
            () => Settings.GetText(key) != "");

    private static string HelpPageIn(string site)
    {
        string folder = LocalizationManager.Language switch
        {
            Languages.Chinese => "zh-cn/",
            Languages.English => "en-us/",
            var language => Languages.All.Contains(language) ? language + "/" : "",
        };
        return $"{site.TrimEnd('/')}/{folder}{Settings.GetText(HelpPageKey)}";
    }

    private static void HelpResetHelpButtons() => MainMenuScreen.instance.LeaveHelp();

    private void HelpLaunchOnboarding(string topic)
    {
        OnboardingManager.instance.activateOnboardingForTopic(topic, skippable: true);
        ReportHelp(topic);

        // The help may have been opened from the settings, and those would cover the slides.
        openListScreens.Find(screen => screen.listScreenID == "help_menu")?.CloseRoot();
    }

    private void OfferHelp()
    {
        ListCallbacks.Register(nameof(HelpLaunchOnboarding), HelpLaunchOnboarding);
        OfferPage("HelpContactUs", "Contact us", ContactPageKey);
        OfferPage("HelpUserAgreement", "User Agreement", AgreementPageKey);
        OfferPage("HelpLaunchTutorialsAndOnlineHelp", "Support Forum", HelpSiteKey, HelpPageIn);
        ListCallbacks.RegisterText("HelpShowVersion", text => text.ShowWords(AssetStoreAnalytics.appVersion));
        ListCallbacks.Register(nameof(LibraryCredits.OpenLibraryCredits), this.OpenLibraryCredits);
        ListCallbacks.Register(nameof(HelpResetHelpButtons), HelpResetHelpButtons);
    }
}
