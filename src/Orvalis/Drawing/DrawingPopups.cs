namespace Orvalis.Drawing;

/// <summary>The questions that are asked before drawings are deleted.</summary>
[Placeholder]
public static class DrawingPopups
{
    public static void OpenClearCurrentDrawingWarningPopupWindow(this OrvalisPopupManager popups) { }

    public static void OpenClearAllDrawingsWarningPopupWindow(this OrvalisPopupManager popups, bool shouldRefresh) { }
}
