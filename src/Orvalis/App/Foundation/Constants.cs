/*
 * Supplies fixed texts and setting keys for other code to share. Each key property passes a stem
 * through ModifySettingKeyForApp, which appends one common suffix; the settings themselves are not
 * touched here, so callers take a key and do their own reading or writing. Keys are rebuilt at
 * each read, while the version text is worked out once, when the class is initialised.
 */
namespace Orvalis.App;

/// <summary>Fixed texts, and the keys of settings that each edition of the application keeps for itself.</summary>
public static class Constants
{
    public const string LINE_BREAK_CODE = "[br]";
    [Promised] public const string LINE_BREAK_WITH_HYPHEN = "[hyphenbr]";
    public const string AppName = "orvalis";

    public static string ModifiedVersionNumber { get; } = typeof(Constants).Assembly.GetName().Version!.ToString(3);

    public static string FirstTimeRunningAppSettingKey => ModifySettingKeyForApp("_firstTime_ob_startup");

    [Promised] public static string ResumeLastSessionSettingKey => ModifySettingKeyForApp("resume_last_session");

    [Promised] public static string ResumeAskAtStartupSettingKey => ModifySettingKeyForApp("resume_ask_at_startup");

    [Promised] public static string ResumeStartNewSessionSettingKey => ModifySettingKeyForApp("resume_start_new_session");

    [Promised] public static string SavedMenuStateSettingKey => ModifySettingKeyForApp("savedState_menuState");

    [Promised] public static string SavedScrollPositionSettingKey => ModifySettingKeyForApp("savedState_lastScrollPos");

    [Promised] public static string SavedViewTypeSettingKey => ModifySettingKeyForApp("savedState_view_type");

    [Promised] public static string SavedViewTimelineSettingKey => ModifySettingKeyForApp("savedState_view_timeline");

    [Promised] public static string SavedStopIndexSettingKey => ModifySettingKeyForApp("savedState_stop_index");

    [Promised] public static string SavedContentJSONSettingKey => ModifySettingKeyForApp("savedState_content_json");

    [Promised]
    public static string LastSavedHeartRateDataSettingKey => ModifySettingKeyForApp("health_data_last_saved_heart_rate_data");

    [Promised]
    public static string LastSavedRestingHeartRateDataSettingKey =>
        ModifySettingKeyForApp("health_data_last_saved_resting_heart_rate_data");

    [Promised]
    public static string LastSavedWorkoutDataSettingKey => ModifySettingKeyForApp("health_data_last_saved_workout_data");

    [Promised] public static string HasSeenAllowHealthDataAccessPopup => ModifySettingKeyForApp("allow_health_data_access_seen");

    /// <summary>
    /// Gives a settings key, not a version; the running version is in ModifiedVersionNumber.
    /// </summary>
    [Promised] public static string LastLaunchedVersionNumber => ModifySettingKeyForApp("last_launched_version_number");

    /// <summary>
    /// Turns "resume_last_session" into "resume_last_session_ed_android". A value is found again
    /// only under the identical key, so changing a stem or the suffix leaves earlier stored values
    /// unread.
    /// </summary>
    public static string ModifySettingKeyForApp(string key) => key + "_ed" + "_android";
}
