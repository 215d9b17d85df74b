namespace Orvalis.Menus;

/// <summary>The colours of the list screens. Records name colours for a light sheet; the black theme swaps them.</summary>
public static class ListTones
{
    public static readonly Tone Text = new("settings_text", "infobox_icons");
    public static readonly Tone Icon = new("settings_icon", "pulse_blue");
    public static readonly Tone TitleBar = new("settings_title_bg", "info_box_dark_grey");
    public static readonly Tone Row = new("list_row", "content_box_bg_normal_2");
    public static readonly Tone AlternateRow = new("list_row_alt", "content_box_bg_special_2");

    private static readonly Tone[] Swapped =
        [Text, Icon, TitleBar, Tone.Emphasis, new("alert_red", "blood_supply"), new("alert_select_others", "draw_orange")];

    /// <summary>An empty ID keeps the colour that the element has.</summary>
    public static void Tint<T>(T element, string? colorID)
        where T : Graphic, IColorKeyed
    {
        if (!string.IsNullOrEmpty(colorID))
        {
            element.Toned(Array.Find(Swapped, tone => tone.OnLight == colorID) ?? colorID);
        }
    }
}
