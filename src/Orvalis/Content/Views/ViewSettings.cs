using Orvalis.Views;

namespace Orvalis.Content;

/// <summary>Loads and keeps the flag records, and says whether a feature is on for the view being shown.</summary>
public static partial class ViewSettings
{
    public const string DefaultEntryID = "hwuWbPu1RYe14Q67lKXbb";
    public const string QuizEntryID = "3FdPm5OXad2lqV8HKvcYVC";
    public const string CrossSectionEntryID = "2GbFBPw9CeHGTNh3evL5lh";
    public const string TourEntryID = "7GyR8Fvfc5upmIgtHawOeq";

    private const string DefaultKey = "default_view_settings";
    private const string QuizKey = "quiz_view_settings";
    private const string CrossSectionKey = "cross_section_view_settings";
    private const string TourKey = "tour_view_settings";

    private static readonly Dictionary<string, ViewSettingsJSON> m_viewSettingsDict = [];

    private static readonly string[] wholeBodyFeatures =
    [
        SYSTEMS_TRAY, ANATOMY_SEARCH, GENDER_TOGGLE, ISOLATE_MODE, RADIUS_BLAST, SELECT_OTHERS, SELECT_OTHERS_OPTION_TAB,
        AR_GLASS_BODY,
    ];

    private static readonly string[] dissectionFeatures = [DISSECT, FADE, HIDE, HISTORY_ARROWS];
    private static readonly string[] dissectableScenes = ["eye", "femur", "skull_coronal", "skull_exploded", "skull_sagittal"];

    static ViewSettings() => World.Cleared += m_viewSettingsDict.Clear;

    private static QuickviewJSON? ActiveView => ViewManager.instance?.GetCurrentActiveView();

    /// <summary>A file that is missing or broken gives a warning and the flags of a plain view.</summary>
    public static ViewSettingsJSON LoadViewSettings(string? fileName, string dictionaryKey = "", string? scene = "")
    {
        ViewSettingsJSON settings = LoadFile(fileName, dictionaryKey) ?? Role(DefaultKey);
        if (string.IsNullOrEmpty(scene))
        {
            return settings;
        }

        return settings.EntryID switch
        {
            DefaultEntryID => GetDefaultViewSettings(scene),
            TourEntryID => GetTourViewSettings(scene),
            _ => settings,
        };
    }

    /// <summary>Loads the records of the four roles, once. Without the plain view's own file every feature is off.</summary>
    public static void SetDefaultViewSettings()
    {
        if (m_viewSettingsDict.ContainsKey(DefaultKey))
        {
            return;
        }

        ViewSettingsJSON plain = LoadFile(DefaultEntryID, DefaultKey) ?? new ViewSettingsJSON { EntryID = DefaultEntryID };
        m_viewSettingsDict[DefaultKey] = plain;
        m_viewSettingsDict[QuizKey] = LoadFile(QuizEntryID, QuizKey) ?? plain;
        m_viewSettingsDict[CrossSectionKey] = LoadFile(CrossSectionEntryID, CrossSectionKey) ?? plain;
        m_viewSettingsDict[TourKey] = LoadFile(TourEntryID, TourKey) ?? plain;
    }

    public static ViewSettingsJSON GetDefaultViewSettings(string? scene = "") =>
        UpdateForMicroanatomyViewSettings(Role(DefaultKey), scene);

    [Promised]
    public static ViewSettingsJSON GetFavoriteViewSettings(string? scene = "") => GetDefaultViewSettings(scene);

    public static ViewSettingsJSON GetTourViewSettings(string? scene = "") =>
        UpdateForMicroanatomyViewSettings(Role(TourKey), scene);

    [Promised]
    public static ViewSettingsJSON GetQuizViewSettings() => Role(QuizKey);

    [Promised]
    public static ViewSettingsJSON GetCrossSectionViewSettings() => Role(CrossSectionKey);

    /// <summary>Asks the deepest current subview, or the launched view itself; with no view shown, the plain flags.</summary>
    public static bool IsFeatureOn(string key, bool checkRoot = false) =>
        checkRoot && ViewManager.instance?.m_currentViewRoot is { } root
            ? root.GetBoolValue(key)
            : Json.IsTrue(GetStringValue(key));

    public static bool GetBoolValue(string key, bool checkRoot = false) => IsFeatureOn(key, checkRoot);

    public static string GetStringValue(string key) => ActiveView?.GetStringValue(key) ?? Role(DefaultKey).GetStringValue(key);

    public static bool HasField(string key) => ActiveView?.ContainsSettingField(key) ?? Role(DefaultKey).fields.ContainsKey(key);

    public static bool HasMatchingValue(string key, string? value) => GetStringValue(key) == value;

    private static ViewSettingsJSON Role(string key)
    {
        SetDefaultViewSettings();
        return m_viewSettingsDict[key];
    }

    private static ViewSettingsJSON? LoadFile(string? fileName, string dictionaryKey)
    {
        // Cached under the whole path, a file name from a share link can never be taken for the key of a role.
        string path = ContentPaths.ViewSettings(fileName);
        string key = dictionaryKey == "" ? path : dictionaryKey;
        if (m_viewSettingsDict.TryGetValue(key, out ViewSettingsJSON? cached))
        {
            return cached;
        }

        if (ViewSettingsJSON.Load(path) is { } settings)
        {
            return m_viewSettingsDict[key] = settings;
        }

        Log.Warning($"Cannot Load View Settings. File Not Found: {path}.\nLoading Default View Settings.");
        return null;
    }

    // A model of one organ has no systems, no other gender and no neighbours, and only some can be taken apart.
    private static ViewSettingsJSON UpdateForMicroanatomyViewSettings(ViewSettingsJSON settings, string? scene)
    {
        if (!ContentPaths.NamesAScene(scene) || scene == AppDataRootManager.GetDefaultSceneName())
        {
            return settings;
        }

        var adapted = ViewSettingsJSON.CreateFromTemplate(settings);
        foreach (string key in wholeBodyFeatures.Concat(dissectableScenes.Contains(scene) ? [] : dissectionFeatures))
        {
            adapted.fields[key] = NO;
        }

        return adapted;
    }
}
