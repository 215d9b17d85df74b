namespace Orvalis.UI;

/// <summary>
/// The colours of a button: its fill at rest and under a press, its icon and label, and the same while it is on.
/// </summary>
public sealed record ButtonLook(Tone Fill, Tone PressedFill, Tone Ink)
{
    /// <summary>No frame at rest.</summary>
    public static readonly ButtonLook Plain = new(Tone.Clear, Tone.Header, Tone.Ink);

    /// <summary>Shaded, for buttons that lead away or change the model.</summary>
    public static readonly ButtonLook Special = new(Tone.PanelSpecial, Tone.Line, Tone.Ink);

    /// <summary>A switch that is not filled while it is on: a caret, a row that opens.</summary>
    public static readonly ButtonLook Bare = Plain with { OnFill = Tone.Clear, OnInk = Tone.Ink };

    /// <summary>The one coloured button of a popup.</summary>
    public static readonly ButtonLook Coloured = new("iphone_colored_button", "subsection_text_on", "white");

    /// <summary>The other buttons of a popup.</summary>
    public static readonly ButtonLook Popup = new("popup_bottom_light_gray", "popup_top", "popup_text");

    /// <summary>Of the label at rest, where it needs more contrast than the icon.</summary>
    public Tone? LabelInk { get; init; }

    public Tone OnFill { get; init; } = "iphone_colored_button";

    public Tone OnInk { get; init; } = "white";

    internal void Dress(AnimatedButton button, string theme)
    {
        button.bgUpNormalID = button.bgUpHoverID = Fill.For(theme);
        button.bgUpPressedID = PressedFill.For(theme);
        button.bgDownNormalID = button.bgDownPressedID = OnFill.For(theme);
        button.imageUpNormalID = button.imageUpPressedID = button.imageUpHoverID = Ink.For(theme);
        button.textUpNormalID = button.textUpPressedID = button.textUpHoverID = (LabelInk ?? Ink).For(theme);
        button.imageDownNormalID = button.imageDownPressedID = OnInk.For(theme);
        button.textDownNormalID = button.textDownPressedID = OnInk.For(theme);
        button.ReapplyLook();
    }
}
