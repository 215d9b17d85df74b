using System.Globalization;
using Orvalis.Accounts;
using Orvalis.Anatomy;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>
/// Decides the device class, writes the settings that every start must see and puts up the canvas. It lives as long as
/// the application, so routines that must outlast their caller run on it.
/// </summary>
public sealed partial class UniversalAppMaster : Manager<UniversalAppMaster>
{
    public const int APP_FRAME_RATE_LOW = 30;
    public const int APP_FRAME_RATE_HIGH = 60;

    /// <summary>The setting that holds the address of the maker's web site. There is none unless it is set.</summary>
    public const string WebSiteKey = "web_site_url";

    private SceneObject? canvasObject;

    public static int appFrameRate
    {
        get => Host.FrameRate;
        set
        {
            Host.FrameRate = value;
            if (value is APP_FRAME_RATE_LOW or APP_FRAME_RATE_HIGH)
            {
                Settings.SetInt("SettingsFrameRateLimit", value == APP_FRAME_RATE_HIGH ? 1 : 0);
            }
        }
    }

    public StartOptions Options { get; init; } = new();

    public ReferenceManager? refMan { get; private set; }

    public bool spinnerActive { get; set; }

    /// <summary>A link to it is shown only while <see cref="WebSiteKey"/> is set.</summary>
    public static void OpenPrivacyPolicy()
    {
        KestruneAnalyticsWrapper.doEventHit("Register pop-up", "Register: Privacy Policy Link");
        string folder = LocalizationManager.Language switch
        {
            "zh-Hans" => "zh/",
            var language when language is "es" or "it" or "fr" or "de" or "ja" => language + "/",
            _ => "",
        };
        Browser.Open($"{Settings.GetText(WebSiteKey).TrimEnd('/')}/{folder}privacy");
    }

    /// <summary>None before the first frame.</summary>
    public SceneObject? GetCanvasObject() => canvasObject;

    protected override void OnCreate()
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        refMan = World.Find("RefMan")?.Get<ReferenceManager>();
        activeVersion = Options.Phone ? Phone : Tablet;
        WriteStartSettings();
    }

    protected override void OnFirstFrame()
    {
        string path = IsIPad() ? CanvasInitializer.TabletPath : CanvasInitializer.PhonePath;
        canvasObject = Templates.Instantiate(path, World.Find("GUI"));
        _ = UserAccountManager.Instance;
        StartRoutine(createReferences());
    }

    protected override void OnUpdate()
    {
        // What an impatient key opened behind the loading screen would stand in front of the body later.
        bool isAnswerable = LoadingScreen.instance is null || StartupScreen.instance.IsAsking;
        if (isAnswerable && InputState.WentDown(Key.Escape))
        {
            AndroidBackButtonManager.Instance().ActivateBackButton();
        }
    }

    private static void WriteStartSettings()
    {
        Settings.SetInt("_debugMode", 1);
        Settings.SetText("_debugOutput", "Started");
        Settings.SetInt("deviceType", IsIPad() ? 0 : 1);
        Settings.SetText("support_site_url", "support");
        Settings.SetInt("user_accounts_prompted", Settings.GetInt(UserAccountManager.LoggedInKey) == 1 ? 1 : 0);
        if (Settings.GetText(FontSizeKey) == "")
        {
            Settings.SetText(FontSizeKey, "small");
        }

        Settings.SetInt("iosPlatform", 0);

        // Whatever was chosen, these three hold for one run.
        appFrameRate = APP_FRAME_RATE_HIGH;
        Settings.SetInt(Joystick.SettingKey, 0);
        Settings.SetInt(OrvalisContentDrivenListManager.HighQualityKey, 0);
    }

    private IEnumerator createReferences()
    {
        yield return Wait.Until(() => CanvasInitializer.instance is { initialized: true });
        StructureManager.Initialize();
        QuizManager.Initialize();
    }
}
