using Orvalis.Anatomy;
using Orvalis.Search;

namespace Orvalis.Content;

/// <summary>Chooses the language of the interface and holds its texts and fonts.</summary>
public sealed partial class LocalizationManager : Manager<LocalizationManager>
{
    public const string LanguageKey = "_zq_lang";
    public const string ChosenLanguageKey = "_saved_lang";
    public const string ClosedCaptionsKey = "closedCaptions";

    private const int SemiBoldWeight = 600;

    private readonly Followers readinessFollowers = new(), languageFollowers = new();

    private Dictionary<string, string>? englishTextHash;

    /// <summary>Raised once. A component made later tests <see cref="uiReady"/> instead.</summary>
    public event Action? uiReadyEvent
    {
        add => readinessFollowers.Add(value);
        remove => readinessFollowers.Remove(value);
    }

    /// <summary>Raised when the texts and fonts of a new language are in place.</summary>
    public event Action? languageChangeEvent
    {
        add => languageFollowers.Add(value);
        remove => languageFollowers.Remove(value);
    }

    /// <summary>The current language, also for code that runs without a manager: then it is English.</summary>
    public static string Language => instance?.currentLanguage ?? Languages.English;

    /// <summary>The stored language, or the system's when none that we speak is stored. Needs no instance.</summary>
    public static string LanguageAtStart =>
        Settings.GetText(LanguageKey) is var stored && Languages.All.Contains(stored)
            ? stored
            : Languages.FromSystemLocale(Device.Language);

    /// <summary>The texts of the current language by key. Look a key up with <see cref="Text"/>, which cannot fail.</summary>
    public Dictionary<string, string> uiTextHash { get; } = [];

    public Dictionary<string, Dictionary<string, string>> quizHash { get; } = [];

    public Dictionary<string, Dictionary<string, string>> viewNameHash { get; } = [];

    /// <summary>Layout overrides that hold for every text.</summary>
    public List<LocalizedTextData> globalLocalizedTextData { get; } = [];

    public string currentLanguage { get; private set; } = Languages.English;

    public bool uiReady { get; private set; }

    public Font currFont { get; private set; } = Font.Default;

    public Font currBoldFont { get; private set; } = Font.Default;

    public Font currSemiBoldFont { get; private set; } = Font.Default;

    public Font currItalicFont { get; private set; } = Font.Default;

    [Promised] public IReadOnlyList<string> supportedLanguages => Languages.All;

    /// <summary>The text of a key in the current language. A missing key is logged once and gives empty text.</summary>
    public static string Text(string? key)
    {
        if (key is not null && instance is { } manager && manager.uiTextHash.TryGetValue(key, out string? text))
        {
            return text;
        }

        Log.Once(LogLevel.Error, $"The text \"{key}\" is missing in the language {Language}.");
        return "";
    }

    public static bool HasText(string? key) => key is not null && instance is { } manager && manager.uiTextHash.ContainsKey(key);

    public bool Initialized() => uiReady;

    [Promised]
    public string getLanguage() => currentLanguage;

    /// <summary>For usage reports, whose labels are English in every language. Empty text for an unknown key.</summary>
    public string GetEnglishTextForHash(string key)
    {
        if (englishTextHash is null)
        {
            englishTextHash = [];
            ReadTexts(Languages.English, englishTextHash);
        }

        return englishTextHash.GetValueOrDefault(key, "");
    }

    /// <summary>Everything is in place when this returns. Captions are set anew: on in every language but English.</summary>
    public void ChangeLanguage(string newLang)
    {
        if (newLang == currentLanguage)
        {
            return;
        }

        if (Languages.EnglishName(newLang) is { } name)
        {
            KestruneAnalyticsWrapper.doEventHit("Settings", "Settings Language: " + name);
        }

        StoreChoice(newLang);
        currentLanguage = newLang;
        viewNameHash.Clear();
        quizHash.Clear();
        LoadLanguage();
        StructureManager.doneLoading = false;
        Tell(languageFollowers);
        if (AnatomySearchScreen.instance is { } search && search.IsOpen())
        {
            search.Refresh();
        }
    }

    /// <summary>The text with hard breaks where Chinese or Japanese need them in this layout; others unchanged.</summary>
    public string ModifyLanguageEndings(string? text, TextSettings settings)
    {
        if (string.IsNullOrEmpty(text))
        {
            Log.Error("ModifyLanguageEndings - No text to modify");
            return "";
        }

        return currentLanguage switch
        {
            Languages.Japanese => ModifyLanguageEndingsForJapanese(text, settings),
            Languages.Chinese => BreakerFor(text, settings).BreakChinese(),
            _ => text,
        };
    }

    public string ModifyLanguageEndingsForJapanese(string text, TextSettings settings) =>
        BreakerFor(text, settings).BreakJapanese();

    [Promised]
    public bool IsTextNotAlignedProperly(IEnumerable<string> characters, string character) => characters.Contains(character);

    /// <summary>Keeps a language as the user's choice, with the subtitles that go with it.</summary>
    public static void StoreChoice(string language)
    {
        Settings.SetText(ChosenLanguageKey, language);
        Settings.SetText(LanguageKey, language);
        StoreCaptionsDefault(language);
    }

    [Promised]
    public void SetQuizPrompt(string systemID, string itemID, string text) => AddFirst(quizHash, systemID, itemID, text);

    public void SetViewName(string systemID, string itemID, string text) => AddFirst(viewNameHash, systemID, itemID, text);

    public void ReadViewNameText(string path)
    {
        foreach (ViewNameObject name in ViewNameCollection.Load(path)?.names ?? [])
        {
            SetViewName(name.system ?? "", name.id ?? "", name.value ?? "");
        }
    }

    protected override void OnCreate()
    {
        currentLanguage = LanguageAtStart;
        Settings.SetText(LanguageKey, currentLanguage);
    }

    protected override void OnFirstFrame()
    {
        if (!Settings.Has(ClosedCaptionsKey))
        {
            StoreCaptionsDefault(currentLanguage);
        }

        LoadLanguage();
        Tell(readinessFollowers);
    }

    private static LineBreaker BreakerFor(string text, TextSettings settings) =>
        new(text, changed => TextLayout.Of(changed, settings).LineStarts);

    private static void AddFirst(Dictionary<string, Dictionary<string, string>> table, string system, string item, string text)
    {
        table.TryAdd(system, []);
        table[system].TryAdd(item, text);
    }

    private static void ReadTexts(string language, Dictionary<string, string> table)
    {
        string path = ContentPaths.UIText(language);
        if (UITextListJSON.Load(path) is not { } list)
        {
            Log.Error($"The texts of the interface are missing: {path}");
            return;
        }

        foreach (UITextJSON entry in list.fields.uiText ?? [])
        {
            if (entry.fields is { id: { } key, text: { } text })
            {
                table.TryAdd(key, text.Replace("\\n", "\n"));
            }
        }
    }

    // One listener that fails must not leave the rest of the interface in the old language. One before may have made its
    // list anew, and those whose rows are gone are still in this round.
    private static void Tell(Followers followers)
    {
        foreach (Action listener in followers.Current)
        {
            if (listener.Target is Component { IsDestroyed: true })
            {
                continue;
            }

            try
            {
                listener();
            }
            catch (Exception error)
            {
                Log.Error("A listener failed to take on the language", error);
            }
        }
    }

    private void LoadLanguage()
    {
        uiReady = false;
        LoadFonts();
        uiTextHash.Clear();
        ReadTexts(currentLanguage, uiTextHash);
        uiReady = true;
    }

    // The faces come from the user's system. Chinese and Japanese are set in a single cut.
    private void LoadFonts()
    {
        bool hasCuts = currentLanguage is not (Languages.Japanese or Languages.Chinese);
        currFont = Font.Default with { Language = currentLanguage };
        currBoldFont = hasCuts ? currFont with { Weight = Font.Bold } : currFont;
        currSemiBoldFont = hasCuts ? currFont with { Weight = SemiBoldWeight } : currFont;
        currItalicFont = hasCuts ? currFont with { Italic = true } : currFont;
    }

    private static void StoreCaptionsDefault(string language) =>
        Settings.SetInt(ClosedCaptionsKey, language == Languages.English ? 0 : 1);
}
