namespace Orvalis.UI;

/// <summary>
/// A colour ID for each theme. A plain ID converts to one: it holds for all themes, unless it ends in "_" and so takes
/// the theme's digit.
/// </summary>
public sealed record Tone(string OnLight, string OnBlack)
{
    /// <summary>Icons and their labels.</summary>
    public static readonly Tone Ink = new("button", "infobox_icons");

    public static readonly Tone Text = new("button_text", "infobox_icons");
    public static readonly Tone Emphasis = new("subsection_text_on", "pulse_blue");
    public static readonly Tone Quiet = "systems_tab_up_";
    public static readonly Tone Panel = "content_box_bg_normal_";

    /// <summary>Emphasised buttons and alternate rows.</summary>
    public static readonly Tone PanelSpecial = "content_box_bg_special_";

    public static readonly Tone Header = new("button_transparent", "info_box_dark_grey");
    public static readonly Tone Bar = "bg_trans_";
    public static readonly Tone Line = "panel_line_";
    public static readonly Tone Shadow = new("panel_shadow", "none");

    /// <summary>Invisible, in a shade from which a fade does not pass through grey.</summary>
    public static readonly Tone Clear = new("white_zero", "none");

    public static implicit operator Tone(string id) => new(id, id);

    public string For(string theme)
    {
        string id = theme == Theme.Black ? OnBlack : OnLight;
        return id.EndsWith('_') ? id + Theme.Digit(theme) : id;
    }

    public Color ColorFor(string theme) => ColorManager.instance.GetColor(For(theme));
}
