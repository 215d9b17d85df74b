/*
 * Holds the operations behind the settings rows: theme, language, font size, body, startup choice
 * and various switches. OfferSettings registers them with ListCallbacks, through which a list
 * record reaches them by name. Most store a value in Settings, and some also apply it at once to
 * the running scene or report it to analytics. Changes that alter the size of texts end in
 * RefitScreens, which lays out the open lists again.
 */
using Orvalis.Anatomy;
using Orvalis.Input;
using Orvalis.Overlays;
using Orvalis.Views;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Menus;

// What the rows of the settings do.
public sealed partial class OrvalisContentDrivenListManager
{
    public const string HighQualityKey = "SettingsHighQuality";

    public void SettingsChangeBackground(string theme)
    {
        Settings.SetText(Theme.SettingKey, theme);
        // The theme is stored and applied in any case, but only a listed one is reported, with a
        // capital first letter: "black" becomes "Black".
        if (Theme.All.Contains(theme))
        {
            Report($"Settings Background Color: {char.ToUpperInvariant(theme[0])}{theme[1..]}");
        }

        if (UIBarManager.instance is { } bar)
        {
            bar.SwitchBackground(theme);
        }
        else
        {
            guiMenu.instance.SpreadTheme(theme);
        }

        // Raised last, so listeners find the setting stored and the theme already passed on.
        onBGColorChange?.Invoke(theme);
    }

    public void SettingsChangeLanguage(string language)
    {
        // Choosing the current language again does nothing, which spares a reload and a new
        // layout.
        if (language != LocalizationManager.Language)
        {
            LocalizationManager.instance.ChangeLanguage(language);
            RefitScreens();
        }
    }

    public void SettingsChangeFontSize(string size)
    {
        if (size != Settings.GetText(UniversalAppMaster.FontSizeKey))
        {
            UniversalAppMaster.SetFontSize(size);
            RefitScreens();
        }
    }

    /// <summary>One step of the history. The body that is showing records none: undoing that would swap it.</summary>
    public void SettingsChangeGender(string gender)
    {
        GenderController body = GenderController.instance;
        if (gender != body.OtherGender)
        {
            return;
        }

        // Read before the swap, since afterwards IsGenderMale would describe the new body and the
        // label would be reversed.
        string label = body.IsGenderMale() ? "To Female" : "To Male";
        KestruneAnalyticsWrapper.doEventHit("Anatomy screen Buttons", "Gender Toggle", label);
        HistoryManager.instance.RecordTogether(() =>
        {
            // The switch is skipped in a view where the gender toggle feature is off.
            body.setGender(gender, shouldSkipSwitch: !ViewSettings.IsFeatureOn(ViewSettings.GENDER_TOGGLE));
            HistoryManager.instance.RecordGenderSwap();
        });
        ViewNavigationController.UpdateViewNavigatorData();
    }

    /// <summary>
    /// Passes the body that is not showing, so the guard in SettingsChangeGender lets it through.
    /// </summary>
    public void SettingsChangeGenderToggle() => SettingsChangeGender(GenderController.instance.OtherGender);

    private static void Report(string action, string? label = null) =>
        KestruneAnalyticsWrapper.doEventHit("Settings", action, label);

    /// <summary>
    /// A stored 1 becomes 0 and anything else becomes 1. The value for an absent key sets what the
    /// first flip does: with 0 it stores 1, with 1 it stores 0.
    /// </summary>
    private static void Flip(string key, int whenAbsent = 0) =>
        Settings.SetInt(key, Settings.GetInt(key, whenAbsent) == 1 ? 0 : 1);

    private static void FlipAndReport(string key, string action)
    {
        // Reports the state about to be entered, so it must read the setting before Flip: a stored
        // 0 is reported as "On" and then becomes 1.
        Report(action, Settings.GetInt(key) != 0 ? "Off" : "On");
        Flip(key);
    }

    private static void SettingsChangeStartup(string choice) => Settings.SetText(StartupScreen.ChoiceKey, choice);

    private static void SettingsClosedCaptioningToggle() =>
        FlipAndReport(LocalizationManager.ClosedCaptionsKey, "Settings: Closed Captioning");

    private static void SettingsToggleBlankTags()
    {
        FlipAndReport(StructureTag.BlankSettingKey, "Settings: Blank Tags");
        // Comes after the flip so that the tags are updated with the new setting. Without a tag
        // manager only the setting changes.
        StructureTagManager.instance?.UpdateAllTags();
    }

    private static void SettingsShowGesturesToggle() => ShowTaps.instance?.shouldShowDots ^= true;

    private static void ToggleJoystick() => Flip(Joystick.SettingKey, whenAbsent: 1);

    /// <summary>
    /// A rate other than the low one, whatever it is, switches to low.
    /// </summary>
    private static void SettingsToggleFrameRateLimit() => UniversalAppMaster.appFrameRate =
        UniversalAppMaster.appFrameRate == UniversalAppMaster.APP_FRAME_RATE_LOW
            ? UniversalAppMaster.APP_FRAME_RATE_HIGH
            : UniversalAppMaster.APP_FRAME_RATE_LOW;

    private static void SettingsToggleHighQuality()
    {
        // An absent setting counts as 1, high. The first press therefore gives false, stores 0 and
        // selects the automatic quality.
        bool isHigh = Settings.GetInt(HighQualityKey, 1) == 0;
        Settings.SetInt(HighQualityKey, isHigh ? 1 : 0);
        SceneRenderer.Quality = isHigh ? PictureQuality.Finished : PictureQuality.Automatic;
    }

    /// <summary>
    /// With nameof, a method's name is also the name that list records must use, so renaming a
    /// method breaks the records that name it. Methods that take a string are registered under that
    /// type and are found only by "Name|argument".
    /// </summary>
    private void OfferSettings()
    {
        ListCallbacks.Register(nameof(SettingsChangeBackground), SettingsChangeBackground);
        ListCallbacks.Register(nameof(SettingsChangeLanguage), SettingsChangeLanguage);
        ListCallbacks.Register(nameof(SettingsChangeFontSize), SettingsChangeFontSize);
        ListCallbacks.Register(nameof(SettingsChangeGender), SettingsChangeGender);
        ListCallbacks.Register(nameof(SettingsChangeGenderToggle), SettingsChangeGenderToggle);
        ListCallbacks.Register(nameof(SettingsChangeStartup), SettingsChangeStartup);
        ListCallbacks.Register(nameof(SettingsClosedCaptioningToggle), SettingsClosedCaptioningToggle);
        ListCallbacks.Register(
            nameof(SettingsToggleBlankTags), SettingsToggleBlankTags, () => StructureTagManager.instance is not null);
        ListCallbacks.Register(nameof(SettingsShowGesturesToggle), SettingsShowGesturesToggle);
        ListCallbacks.Register(nameof(ToggleJoystick), ToggleJoystick);
        ListCallbacks.Register("TogglePanInversion", () => Controls.InvertPan());
        ListCallbacks.Register("ToggleRotationInversion", () => Controls.InvertRotation());
        ListCallbacks.Register(nameof(SettingsToggleFrameRateLimit), SettingsToggleFrameRateLimit);

        // A graphics card draws every frame in full anyway.
        ListCallbacks.Register(nameof(SettingsToggleHighQuality), SettingsToggleHighQuality, () => Gpu.IsSoftware);
    }
}
