namespace Orvalis.Menus;

/// <summary>Opens the list screens, such as the settings.</summary>
[Placeholder]
public sealed class OrvalisContentDrivenListManager
{
    public static OrvalisContentDrivenListManager instance { get; } = new();

    public bool IsScreenOpen() => false;

    public void OpenSettingsWindow() => OrvalisPopupManager.instance.OpenDisplaySettingsPopupWindow();
}
