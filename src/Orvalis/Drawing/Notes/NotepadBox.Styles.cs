/*
 * Buttons and shortcut keys pass a choice to the text display, whose current tags style the
 * characters entered next, and show it on the toolbar. The button methods also report the choice
 * and end in FocusAndSaveFromFormatChange; the setters beneath them do neither. The two pickers
 * are states of the box, and setting a colour or size closes them. A theme change goes further and
 * recolours text already written.
 */
namespace Orvalis.Drawing;

// Bold, italic, colour and size. A choice holds for what is typed after it.
public partial class NotepadBox
{
    /// <summary>
    /// The same colour as CustomTextEditTags.DefaultColor. Keep the two equal, since a theme change
    /// finds default text by comparing hex strings.
    /// </summary>
    protected static readonly Color defaultColor = Color.FromBytes(0x49, 0x49, 0x49);
    protected static readonly Color defaultColorForBlackBG = Color.White;

    /// <summary>Japanese and Chinese type has neither.</summary>
    protected static bool HasBoldAndItalic => LocalizationManager.Language is not ("ja" or "zh-Hans");

    private CustomTextInputDisplay Display => textInputDisplay!;

    private bool TakesStyleKeys => Field.IsEditing && HasBoldAndItalic;

    public virtual void BoldButton()
    {
        SetBoldFromLoad(!Display.GetBold());
        Report("Font Bold", Display.GetBold() ? "On" : "Off");
        FocusAndSaveFromFormatChange();
    }

    public virtual void ItalicButton()
    {
        SetItalicFromLoad(!Display.GetItalic());
        Report("Font Italic", Display.GetItalic() ? "On" : "Off");
        FocusAndSaveFromFormatChange();
    }

    public virtual void SetBoldFromLoad(bool isOn)
    {
        Display.SetBold(isOn);
        ShowSwitch(parts.Bold, isOn);
    }

    public virtual void SetItalicFromLoad(bool isOn)
    {
        Display.SetItalic(isOn);
        ShowSwitch(parts.Italic, isOn);
    }

    public void ColorPickerButton()
    {
        UpdateTextColorButtons();
        TogglePicker(new NotepadBoxChoosingTextColorState(this));
    }

    public void SizePickerButton()
    {
        UpdateFontSizeButtons();
        TogglePicker(new NotepadBoxChoosingFontSizeState(this));
    }

    public void TextColorButton(ColorButtonData choice)
    {
        Report("Font Color", choice.colorID);
        SetTextColorFromLoad(choice.color);
        FocusAndSaveFromFormatChange();
    }

    public void FontSizeButton(NotepadFontSizeButtonData choice)
    {
        Report("Font Size", choice.fontSizeID);
        SetFontSizeFromLoad(choice.fontSize);
        FocusAndSaveFromFormatChange();
    }

    /// <summary>
    /// The hex comes without its "#". One that does not parse leaves the current colour as it was.
    /// </summary>
    public virtual void ParseColor(string hex)
    {
        if (Color.TryParse("#" + hex, out Color color))
        {
            SetTextColorFromLoad(color);
        }
    }

    public virtual void ParseFontSize(int size) => SetFontSizeFromLoad(size);

    public virtual void SetTextColorFromLoad(Color color)
    {
        parts.ColorPicker.GetDot().Color = color;
        // Without a display the dot is still coloured and the pickers still close; bold and
        // italic, in contrast, need a display.
        textInputDisplay?.SetColor(color.ToHex());
        UpdateTextColorButtons();
        ClosePickers();
    }

    public virtual void SetFontSizeFromLoad(int size)
    {
        textInputDisplay?.SetFontSize(size);
        UpdateFontSizeButtons();
        ClosePickers();
    }

    /// <summary>
    /// Compared as hex text, so a current colour that is not among the choices lights none.
    /// </summary>
    public void UpdateTextColorButtons() => parts.Colors.Select(choice => choice.Button)
        .Light(parts.Colors.Find(choice => choice.color.ToHex() == textInputDisplay?.GetColor())?.Button);

    public void UpdateFontSizeButtons() => parts.FontSizes.Select(choice => choice.Button)
        .Light(parts.FontSizes.Find(choice => choice.fontSize == textInputDisplay?.GetFontSize())?.Button);

    /// <summary>
    /// Where the language has no bold or italic, the current style loses them, and changing back
    /// does not restore them. Otherwise the same values are set again, which makes ShowSwitch
    /// redraw the buttons.
    /// </summary>
    public virtual void LanguageChange()
    {
        SetBoldFromLoad(HasBoldAndItalic && Display.GetBold());
        SetItalicFromLoad(HasBoldAndItalic && Display.GetItalic());
    }

    /// <summary>Text in the default colour takes that of the new background; other colours stay.</summary>
    public virtual void UpdateColors(string theme)
    {
        Themed.Apply(Owner, theme);
        (Color old, Color now) =
            theme == Theme.Black ? (defaultColor, defaultColorForBlackBG) : (defaultColorForBlackBG, defaultColor);
        // The first choice has to be the default colour. It changes before the swap, because the
        // swap may look for the new colour among the choices to light its button.
        parts.Colors[0].color = parts.Colors[0].GetDot().Color = now;
        SwapTextColorWithDefaults(old, now);
    }

    public virtual void SwapTextColorWithDefaults(Color old, Color now)
    {
        // This covers the states remembered for undo too, so undoing does not bring back the old
        // default.
        Display.SwapColorTags(old.ToHex(), now.ToHex());
        if (Display.GetColor() == old.ToHex())
        {
            SetTextColorFromLoad(now);
        }
    }

    protected static void ShowSwitch(AnimatedButton button, bool isOn)
    {
        // Disabling comes first: without bold and italic in the language, isOn makes no
        // difference.
        Action<bool, bool> show = !HasBoldAndItalic ? button.Disable : isOn ? button.TurnOn : button.TurnOff;
        show(false, false);
    }

    private void BoldByKey()
    {
        if (TakesStyleKeys)
        {
            BoldButton();
        }
    }

    private void ItalicByKey()
    {
        if (TakesStyleKeys)
        {
            ItalicButton();
        }
    }

    private void ClosePickers() => ShowPickers(new NotepadBoxStandardState(this));

    private void TogglePicker(NotepadBoxState open)
    {
        // States are compared by type because each press creates a new one. Pressing the open
        // picker's button closes it; pressing the other switches straight over.
        ShowPickers(currentState.GetType() == open.GetType() ? new NotepadBoxStandardState(this) : open);
        Field.BeginEditing();
    }

    private void ShowPickers(NotepadBoxState state)
    {
        ChangeState(state);
        // The lit button follows from the state, so the standard state lights neither.
        new[] { parts.ColorPicker, parts.SizePicker }.Light(state switch
        {
            NotepadBoxChoosingTextColorState => parts.ColorPicker,
            NotepadBoxChoosingFontSizeState => parts.SizePicker,
            _ => null,
        });
    }
}
