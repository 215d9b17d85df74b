using System.Globalization;

namespace Orvalis.App;

/// <summary>
/// Decides the device class, writes the settings that every start must see and puts up the canvas. It lives as long as
/// the application, so routines that must outlast their caller run on it.
/// </summary>
public sealed class UniversalAppMaster : Manager<UniversalAppMaster>
{
    public const int APP_FRAME_RATE_LOW = 30;
    public const int APP_FRAME_RATE_HIGH = 60;
    public const string FontSizeKey = "settings_font_size";

    /// <summary>The setting that holds the address of the maker's web site. There is none unless it is set.</summary>
    public const string WebSiteKey = "web_site_url";

    private const string Tablet = "IPAD";
    private const string Phone = "IPHONE";

    private SceneObject? canvasObject;

    static UniversalAppMaster() => World.Cleared += () => (activeVersion, appSettingFontSizeChangeEvent) = (Tablet, null);

    public static event Action? appSettingFontSizeChangeEvent;

    /// <summary>A desktop window counts as a tablet unless the phone interface was asked for. Fixed at the start.</summary>
    public static string activeVersion { get; internal set; } = Tablet;

    public static bool isChromebook { get; set; }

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

    public static bool IsIPad() => activeVersion == Tablet;

    public static bool IsIPhone() => activeVersion == Phone;

    public static string getActiveVersion() => activeVersion;

    public static int GetAppSettingScaledFontSize(int defaultFontSize = 26)
    {
        string setting = Settings.GetText(FontSizeKey, "small");
        if (setting is not ("small" or "medium" or "large"))
        {
            Log.Once(LogLevel.Error, "Invalid font size value: " + setting);
        }

        return (int)MathF.Round(defaultFontSize * setting switch { "medium" => 1.25f, "large" => 1.5f, _ => 1 });
    }

    /// <summary>Stores "small", "medium" or "large" and has every text follow.</summary>
    public static void SetFontSize(string size)
    {
        Settings.SetText(FontSizeKey, size);
        appSettingFontSizeChangeEvent?.Invoke();
    }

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
        canvasObject = Templates.Instantiate(IsIPad() ? DeviceCanvas.TabletPath : DeviceCanvas.PhonePath, World.Find("GUI"));
        _ = UserAccountManager.Instance;
        StartRoutine(createReferences());
    }

    protected override void OnUpdate()
    {
        if (InputState.WentDown(Key.Escape))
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
        Settings.SetInt("user_accounts_prompted", Settings.GetInt("user_accounts_logged_in") == 1 ? 1 : 0);
        if (Settings.GetText(FontSizeKey) == "")
        {
            Settings.SetText(FontSizeKey, "small");
        }

        Settings.SetInt("iosPlatform", 0);
        appFrameRate = APP_FRAME_RATE_HIGH;
        Settings.SetInt("joystick_on", 0);
        Settings.SetInt("SettingsHighQuality", 0);
    }

    private IEnumerator createReferences()
    {
        yield return Wait.Until(() => CanvasInitializer.instance is { initialized: true });

        MusclePinsControl pins = MusclePinsControl.instance;
        World.Find("Cycle")?.Get<Button>()?.Clicked += pins.CyclePins;
        World.Find("Switch")?.Get<Button>()?.Clicked += pins.selectCorrespondingOriginInsertion;
        pins.SetPinText(World.Find("PinText"));
        pins.SetPinLabel(World.Find("PinLabel(Clone)"));

        StructureManager.Initialize();
        QuizManager.Initialize();
    }
}
