namespace Orvalis.AR;

/// <summary>The popups of AR mode.</summary>
[Placeholder]
public static class ARPopups
{
    public static void OpenARDisabledFeaturePopupWindow(this OrvalisPopupManager popups) { }
}
