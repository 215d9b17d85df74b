using System.Globalization;
using System.Text.RegularExpressions;

namespace Orvalis.UI;

/// <summary>
/// Makes the text on its object speak the current language, in an up and a down look. It follows changes of language
/// and font size by itself; after writing its settings, call <see cref="UpdateData"/>.
/// </summary>
public sealed partial class UITextCS : Component
{
    private Design? design;
    private LocalizationManager? followed;
    private bool isDown;
    private (string Original, string Scaled) sizedText = ("", "");

    /// <summary>Without it, <see cref="setText"/> leaves the words to other code.</summary>
    public bool changeText { get; set; } = true;

    public string? upTextID { get; set; }

    public string? downTextID { get; set; }

    /// <summary>The two looks have colours of their own. Without it both keep the colour that the text was made with.</summary>
    public bool changeColor { get; set; }

    public Color upColor { get; set; } = Color.White;

    public Color downColor { get; set; } = Color.Black;

    /// <summary>Shows at the next colour update.</summary>
    public string? upColorID
    {
        get;
        set => (field, upColor) = (value, ColorManager.instance.GetColor(value));
    }

    /// <inheritdoc cref="upColorID"/>
    public string? downColorID
    {
        get;
        set => (field, downColor) = (value, ColorManager.instance.GetColor(value));
    }

    /// <summary>Overrides by language and device. With no list at all, a refresh changes nothing but the words.</summary>
    public List<LocalizedTextData>? localizedData { get; set; } = [];

    /// <summary>A placeholder that the text may contain; an empty one is not replaced. So are the five below.</summary>
    public string versionString { get; set; } = "";

    public string newLineString { get; set; } = "";

    public string appNameString { get; set; } = "";

    public string appCopyrightString { get; set; } = "";

    public string boldStartString { get; set; } = "";

    public string boldEndString { get; set; } = "";

    public bool useBold { get; set; }

    public bool useSemiBold { get; set; }

    public bool useItalic { get; set; }

    /// <summary>A little heavier than regular, for the smallest texts. Every other cut wins over it.</summary>
    public bool useMedium { get; set; }

    /// <summary>Take the language's font even without <see cref="changeText"/>.</summary>
    public bool forceLanguage { get; set; } = true;

    /// <summary>The size and the size tags follow the user's font size setting.</summary>
    public bool useAppSettingScaledFontSize { get; set; }

    /// <summary>The size that refreshes start from.</summary>
    public int DefaultFontSize
    {
        get => Designed.FontSize;
        set => design = Designed with { FontSize = value };
    }

    private Text txt => Owner.Require<Text>();

    // Taken at creation, or earlier if an owner refreshes a text that has never been active.
    private Design Designed => design ??= new Design((int)txt.FontSize, txt.LineSpacing, Owner.EulerAngles.Z, txt.Color);

    public bool IsDown() => isDown;

    public Text GetTextComponent() => txt;

    public string GetText() => txt.Value;

    /// <summary>Gives both looks one key and shows its text.</summary>
    public void SetTextID(string textID)
    {
        upTextID = downTextID = textID;
        UpdateData();
    }

    /// <summary>Refreshes font, size and overrides, then shows the words of the up look.</summary>
    public void UpdateData()
    {
        if (localizedData is not null)
        {
            ApplyLayout(localizedData);
        }

        if (!string.IsNullOrEmpty(upTextID))
        {
            UpdateTextWithModifiers(upTextID);
        }
    }

    /// <summary>Shows a look. One without a key has no words.</summary>
    public void setText(bool down, bool ignoreColorChange = false)
    {
        isDown = down;
        string? key = down ? downTextID : upTextID;
        if (changeText && string.IsNullOrEmpty(key))
        {
            txt.Value = "";
        }
        else if (changeText)
        {
            UpdateTextWithModifiers(key!);
        }

        if (!ignoreColorChange)
        {
            UpdateTextColor();
        }

        ShowScaled(txt.Value == sizedText.Scaled ? sizedText.Original : txt.Value);
    }

    /// <summary>Shows the text of a key with its placeholders replaced. A missing key is logged and changes nothing.</summary>
    public void UpdateTextWithModifiers(string id)
    {
        if (LocalizationManager.instance is not { uiReady: true } || !IsKnown(id))
        {
            return;
        }

        string text = LocalizationManager.Text(id);
        Replace(versionString, () => AssetStoreAnalytics.appVersion);
        Replace(boldStartString, () => "<b>");
        Replace(boldEndString, () => "</b>");
        Replace(newLineString, () => "\n");
        Replace(appNameString, AppDataRootManager.GetAppName);
        Replace(appCopyrightString, () => LocalizationManager.Text(AppDataRootManager.GetAppCopyright()));
        ShowScaled(text);

        void Replace(string placeholder, Func<string> replacement) =>
            text = placeholder.Length > 0 && text.Contains(placeholder) ? text.Replace(placeholder, replacement()) : text;
    }

    public void LoadFont()
    {
        if ((changeText || forceLanguage) && LocalizationManager.instance is { } manager)
        {
            txt.Font = useBold ? manager.currBoldFont
                : useSemiBold ? manager.currSemiBoldFont
                : useItalic ? manager.currItalicFont
                : useMedium ? manager.currFont with { Weight = TextStyle.Medium }
                : manager.currFont;
        }
    }

    public void UpdateTextColor() => UpdateTextColor(Color.White);

    /// <summary>Colours the text for its look, multiplied by the tint of the button that it belongs to.</summary>
    public void UpdateTextColor(Color buttonColor)
    {
        Color color = Designed.Color;
        if (changeColor && txt is KestruneTextCS keyed)
        {
            keyed.colorID = (isDown ? downColorID : upColorID) ?? "";
            color = keyed.Color;
        }
        else if (changeColor)
        {
            color = isDown ? downColor : upColor;
        }

        txt.Color = color * buttonColor;
    }

    public void InitWithLanguage()
    {
        if (string.IsNullOrEmpty(upTextID) || IsKnown(upTextID))
        {
            UpdateData();
        }
    }

    public void LanguageChange()
    {
        // A destroyed text stays subscribed until the end of its frame.
        if (IsDestroyed)
        {
            return;
        }

        UpdateData();
        setText(isDown, ignoreColorChange: true);
    }

    public void AppSettingFontSizeChange() => LanguageChange();

    protected override void OnCreate()
    {
        design = Designed;
        UniversalAppMaster.appSettingFontSizeChangeEvent += AppSettingFontSizeChange;
        FollowLanguage();
    }

    protected override void OnEnable()
    {
        if (followed is null)
        {
            StartRoutine(WaitToLoadFont());
        }
        else if (followed.uiReady)
        {
            LoadFont();
        }
    }

    protected override void OnFirstFrame() => FollowLanguage();

    protected override void OnDestroy()
    {
        UniversalAppMaster.appSettingFontSizeChangeEvent -= AppSettingFontSizeChange;
        followed?.uiReadyEvent -= InitWithLanguage;
        followed?.languageChangeEvent -= LanguageChange;
    }

    [GeneratedRegex(@"<size='([0-9]{1,4})'>")]
    private static partial Regex SizeTag();

    // Asking for a missing text is what reports it.
    private static bool IsKnown(string key) => LocalizationManager.Text(key).Length > 0 || LocalizationManager.HasText(key);

    private static bool FitsDevice(LocalizedTextData data) =>
        (!data.iPhoneOnly && !data.iPadOnly) || (UniversalAppMaster.IsIPhone() ? data.iPhoneOnly : data.iPadOnly);

    private IEnumerator WaitToLoadFont()
    {
        yield return Wait.Until(() => LocalizationManager.instance is { uiReady: true });
        FollowLanguage();
        LoadFont();
    }

    private void FollowLanguage()
    {
        if (followed is not null || LocalizationManager.instance is not { } manager)
        {
            return;
        }

        followed = manager;
        manager.languageChangeEvent += LanguageChange;
        if (manager.uiReady)
        {
            InitWithLanguage();
        }
        else
        {
            manager.uiReadyEvent += InitWithLanguage;
        }
    }

    private int Scaled(int size) => useAppSettingScaledFontSize ? UniversalAppMaster.GetAppSettingScaledFontSize(size) : size;

    // Always from the original and in one pass, or sizes would grow with every showing.
    private void ShowScaled(string original)
    {
        sizedText = (original, SizeTag().Replace(
            original, tag => $"<size='{Scaled(int.Parse(tag.Groups[1].ValueSpan, CultureInfo.InvariantCulture))}'>"));
        txt.Value = sizedText.Scaled;
    }

    private void ApplyLayout(List<LocalizedTextData> own)
    {
        string language = LocalizationManager.Language;
        LoadFont();
        txt.FontSize = Scaled(Designed.FontSize);
        txt.LineSpacing = Designed.LineSpacing;
        Override(LocalizationManager.instance?.globalLocalizedTextData.Find(data => data.languageString == language));
        LocalizedTextData? ownData = own.Find(data => data.languageString == language && FitsDevice(data));
        Override(ownData);

        Vector3 angles = Owner.EulerAngles;
        float rotation = ownData?.rotation ?? Designed.Rotation;
        if (angles.Z != rotation)
        {
            Owner.EulerAngles = angles with { Z = rotation };
        }
    }

    private void Override(LocalizedTextData? data)
    {
        if (data is not null)
        {
            txt.Font = data.font ?? txt.Font;
            txt.FontSize = data.fontSize > 0 ? Scaled(data.fontSize) : txt.FontSize;
            txt.LineSpacing = data.lineSpacing > 0 ? data.lineSpacing : txt.LineSpacing;
        }
    }

    private sealed record Design(int FontSize, float LineSpacing, float Rotation, Color Color);
}
