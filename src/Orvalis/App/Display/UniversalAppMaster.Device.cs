namespace Orvalis.App;

// The device class and the text size, which every floor may ask for.
public sealed partial class UniversalAppMaster
{
    public const string FontSizeKey = "settings_font_size";

    private const string Tablet = "IPAD";
    private const string Phone = "IPHONE";

    private static readonly Followers fontSizeFollowers = new();

    static UniversalAppMaster() => World.Cleared += () =>
    {
        activeVersion = Tablet;
        fontSizeFollowers.Clear();
    };

    public static event Action? appSettingFontSizeChangeEvent
    {
        add => fontSizeFollowers.Add(value);
        remove => fontSizeFollowers.Remove(value);
    }

    /// <summary>A desktop window counts as a tablet unless the phone interface was asked for. Fixed at the start.</summary>
    public static string activeVersion { get; internal set; } = Tablet;

    public static bool isChromebook { get; set; }

    public static bool IsIPad() => activeVersion == Tablet;

    public static bool IsIPhone() => activeVersion == Phone;

    [Promised]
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
        Array.ForEach(fontSizeFollowers.Current, listener => listener());
    }
}
