/*
 * Keeps the whole style of a note as tags inside the field's text. A button builds a TaggedText
 * from the text and selection, lets it add or remove a tag, and Apply writes the result back.
 * Loading turns a character list into tags and saving turns tags into a list. Each frame the
 * switches and the colour dot are matched to the selection.
 */
namespace Orvalis.Drawing;

/// <summary>The note for a build in a browser: it edits tagged text, and stores the same record as the usual one.</summary>
public sealed class NotepadBoxWebGL : NotepadBox
{
    private const int RgbDigits = 6;

    private TaggedText? shown;

    /// <summary>
    /// A selection made backwards has its caret before its anchor: anchor 7 and caret 3 give 3 to
    /// 7.
    /// </summary>
    private TaggedText Tagged => new(
        Field.Text, Math.Min(Field.AnchorPosition, Field.CaretPosition), Math.Max(Field.AnchorPosition, Field.CaretPosition));

    public override NotepadBoxData GetCurrentData() =>
        DataWith(ConvertHTMLFormatToCharacterDisplayJSON(Field.Text), CustomTextEditTags.Default);

    /// <summary>
    /// Set without notice, so that loading a note does not count as a change to save.
    /// </summary>
    public override void LoadCustomText(string text) => Field.SetWithoutNotify(
        CustomDisplayCharacterList.CreateFromJSON(text) is { } list ? TaggedText.ConvertJSONFormatToHTML(list) : text);

    /// <summary>
    /// The loaded style is ignored here and in the next three methods, because the tags in the text
    /// already carry it.
    /// </summary>
    public override void SetBoldFromLoad(bool isOn) { }

    public override void SetItalicFromLoad(bool isOn) { }

    public override void ParseColor(string hex) { }

    public override void ParseFontSize(int size) { }

    public override void BoldButton() => Toggle(NotepadManager.TAG_BOLD_START);

    public override void ItalicButton() => Toggle(NotepadManager.TAG_ITALIC_START);

    public override void SetTextColorFromLoad(Color color)
    {
        base.SetTextColorFromLoad(color);
        Apply(Tagged.AddStyleTag($"{NotepadManager.TAG_COLOR_START}{Rgb(color)}>", "<color=.*?>"));
    }

    public override void SetFontSizeFromLoad(int size)
    {
        base.SetFontSizeFromLoad(size);
        Apply(Tagged.AddStyleTag($"{NotepadManager.TAG_SIZE_START}{size}>", "<size=.*?>"));
    }

    public override void LanguageChange()
    {
        parts.OptionsRow.SetActive(HasBoldAndItalic);
        Field.Text = HasBoldAndItalic ? Field.Text : TaggedText.RemoveAllStyleTags(Field.Text);
    }

    public override void SwapTextColorWithDefaults(Color old, Color now)
    {
        // A change of theme is no edit, so no notice is given. Clearing shown below makes the next
        // frame draw the dot again.
        Field.SetWithoutNotify(Field.Text.Replace("color=#" + Rgb(old), "color=#" + Rgb(now)));
        Field.TextComponent!.Color = now;
        shown = null;
    }

    /// <summary>Shows the style that the selection has.</summary>
    public void UpdateBoxState()
    {
        if (HasBoldAndItalic && Tagged is var now && now != shown)
        {
            shown = now;
            ShowSwitch(parts.Bold, now.IsInsideTag(NotepadManager.TAG_BOLD_START));
            ShowSwitch(parts.Italic, now.IsInsideTag(NotepadManager.TAG_ITALIC_START));
            parts.ColorPicker.GetDot().Color =
                Color.TryParse(now.FindCurrentColorTag() ?? "", out Color color) ? color : parts.Colors[0].color;
        }
    }

    public void SetChangesMade(string text) => NotepadManager.instance?.SetCanSaveChanges(text != "");

    protected override void OnCreate()
    {
        base.OnCreate();
        Field.ValueChanged += SetChangesMade;
    }

    /// <summary>
    /// Moving the selection leaves the text as it is, so ValueChanged would miss it.
    /// </summary>
    protected override void OnUpdate() => UpdateBoxState();

    private static string Rgb(Color color) => color.ToHex()[..RgbDigits];

    private void Toggle(string tag)
    {
        if (HasBoldAndItalic)
        {
            Apply(Tagged.IsInsideTag(tag) ? Tagged.TurnStyleTagOff(tag) : Tagged.AddStyleTag(tag));
        }
    }

    private void Apply(TaggedText edited)
    {
        // The text goes first, because Start and End count in the edited text, tags included.
        // Unlike loading, this does raise ValueChanged.
        Field.Text = edited.Text;
        Field.BeginEditing();
        Field.SetSelection(edited.Start, edited.End);
    }
}
