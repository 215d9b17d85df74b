namespace Orvalis.Bench.Soak;

/// <summary>Changes the stored choices by the calls that their controls make, wherever those controls are.</summary>
public static class Preferences
{
    public static string[] TextSizes { get; } = ["small", "medium", "large"];

    public static void SetGender(string gender) => GenderController.instance.setGender(gender);

    public static void SetLanguage(string language) => LocalizationManager.instance.ChangeLanguage(language);

    public static void SetTheme(string theme)
    {
        Settings.SetText(Theme.SettingKey, theme);
        if (UIBarManager.instance is { } toolBar)
        {
            toolBar.SwitchBackground(theme);
        }
        else
        {
            guiMenu.instance.SpreadTheme(theme);
        }
    }
}
