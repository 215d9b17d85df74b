/*
 * Loads the root record on first use, keeps it in m_json, and answers questions about it through
 * Fields, which logs a missing record and lets the getters fall back to empty text. The default
 * scene's name takes a second record to find, so it is cached separately. World.Cleared drops both
 * caches, and the next call loads again.
 */
namespace Orvalis.Content;

/// <summary>Answers for the root record, loaded on first use. What is missing reads as empty text.</summary>
public static class AppDataRootManager
{
    public const string APPDATAROOT_FILEPATH = ContentPaths.AppDataRoot;
    [Promised] public const string SCENES_FILEPATH = ContentPaths.ScenesFolder;

    private static AppDataRootJSON? m_json;
    private static string? m_defaultSceneName;

    /// <summary>
    /// Both go together because the scene name is derived from the record. A static constructor
    /// runs before the first use of the class's methods or properties, so the handler is attached
    /// before anything is cached.
    /// </summary>
    static AppDataRootManager() => World.Cleared += () => (m_json, m_defaultSceneName) = (null, null);

    /// <summary>Null while the resource is missing; the next use tries again.</summary>
    public static AppDataRootJSON? DataJSON => m_json ??= AppDataRootJSON.Load(APPDATAROOT_FILEPATH);

    private static AppDataRootJSONFields? Fields
    {
        get
        {
            // This test is what triggers the load; the return below then reads m_json directly,
            // without a second attempt.
            if (DataJSON is null)
            {
                Log.Once(LogLevel.Error, $"The content's root record is missing: {APPDATAROOT_FILEPATH}");
            }

            return m_json?.fields;
        }
    }

    /// <summary>
    /// Only a name that was found is cached. After a failure the field stays null, so the next call
    /// searches again.
    /// </summary>
    public static string GetDefaultSceneName() => (m_defaultSceneName ??= ReadDefaultSceneName()) ?? "";

    public static string GetAppNameId() => Fields?.appTitle ?? "";

    /// <summary>
    /// The stored title is a text key, so it goes through localization here; GetAppNameId returns
    /// the key itself.
    /// </summary>
    public static string GetAppName() => LocalizationManager.Text(GetAppNameId());

    /// <summary>The text key of the copyright line.</summary>
    public static string GetAppCopyright() => Fields?.appCopyright ?? "";

    public static string GetAppSharelinkURLSchemes() => Fields?.sharelinkUrlSchemes ?? "";

    [Promised]
    public static string GetCampaignTokenSourceAffix() => Fields?.campaignTokenSourceAffix ?? "";

    public static string GetFirstTimeOnboardingStartupEntryID() => Fields?.firstTimeOnboardingSlideshow?.getLinkEntryID() ?? "";

    public static string GetNewVersionOnboardingStartupEntryID() => Fields?.newVersionOnboardingSlideshow?.getLinkEntryID() ?? "";

    private static string? ReadDefaultSceneName()
    {
        string path = ContentPaths.SceneSettings(Fields?.defaultSceneSettings?.getLinkEntryID());
        string? name = SceneSettingsJSON.Load(path)?.fields.scene;
        if (name is null)
        {
            Log.Once(LogLevel.Error, $"The settings of the default scene are missing or name no scene: {path}");
        }

        return name;
    }
}
