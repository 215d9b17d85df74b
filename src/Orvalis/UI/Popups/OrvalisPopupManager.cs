namespace Orvalis.UI;

/// <summary>Opens the popups.</summary>
[Placeholder]
public static class OrvalisPopupManager
{
    public static void OpenClearCurrentDrawingWarningPopupWindow() { }

    public static void OpenClearAllDrawingsWarningPopupWindow(bool shouldRefresh) { }
}
