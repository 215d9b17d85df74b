/*
 * Gathers layout measures as compile-time constants, so code that uses one has the number built
 * in, and nothing here checks one measure against another.
 */
namespace Orvalis.UI;

/// <summary>The measures of the interface, in canvas units.</summary>
public static class Sizes
{
    public const float Line = 2;
    public const float FocusRing = 4;
    public const float FocusHalo = 8;

    /// <summary>Nothing that can be pressed is lower.</summary>
    public const float Pressable = 64;

    public const float ButtonRadius = 14;
    public const float PanelRadius = 20;
    public const float PopupRadius = 24;

    public const float SmallIcon = 36;
    public const float Icon = 48;

    public const float TopBarHeight = 100;
    public const float ToolBarHeight = 120;
    public const float ToolButtonWidth = 168;

    public const float InfoBoxWidth = 600;
    public const float PhoneInfoBoxWidth = 440;
    public const float HeaderHeight = 72;
    public const float ButtonRowHeight = 120;
    /// <summary>
    /// Like the popup button (92) and the field (76) below, this must not drop under Pressable
    /// (64), a rule that no code here enforces.
    /// </summary>
    public const float RowHeight = 88;

    public const float PopupWidth = 720;
    public const float ListWindowWidth = 940;
    public const float PopupButtonHeight = 92;
    public const float FieldHeight = 76;
}
