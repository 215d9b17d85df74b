namespace Orvalis.Drawing;

/// <summary>
/// Gives each character of a plain field a style of its own. The field does the editing; this follows each change in a
/// list of styled characters, in which what is new takes the current style. Nothing typed is ever read as a tag.
/// </summary>
public sealed class CustomTextInputDisplay : Component
{
    private const int MostRemembered = 200, MostCharactersRemembered = 2_000_000;

    /// <summary>The field's undo knows only letters; their styles come back from here.</summary>
    private readonly List<(string Text, List<CustomDisplayCharacter> Characters)> earlier = [];

    private readonly CustomDisplayCharacterList displayTextElements = new();
    private string lastInputfieldValue = "";

    /// <summary>Where the first character of the change under way was entered.</summary>
    private int? newCharIndex;

    private string? styledValue;
    private bool hasRefused;

    public event Action? typedTextEvent;

    /// <summary>Some of what was entered has found no room.</summary>
    public event Action? RanFull;

    public required InputField invisibleField { get; init; }

    /// <summary>The style of what is typed from now on.</summary>
    public CustomTextEditTags currentTags { get; set; } = CustomTextEditTags.Default;

    public Text displayText => invisibleField.TextComponent!;

    public IReadOnlyList<CustomDisplayCharacter> Characters => displayTextElements.characterList;

    public bool GetBold() => currentTags.bold;

    public void SetBold(bool bold) => currentTags = currentTags with { bold = bold };

    public void ToggleBold() => SetBold(!GetBold());

    public bool GetItalic() => currentTags.italic;

    public void SetItalic(bool italic) => currentTags = currentTags with { italic = italic };

    [Promised]
    public void ToggleItalic() => SetItalic(!GetItalic());

    public string GetColor() => currentTags.color;

    public void SetColor(string color) => currentTags = currentTags with { color = color };

    public int GetFontSize() => currentTags.fontSize;

    public void SetFontSize(int size) => currentTags = currentTags with { fontSize = size };

    [Promised]
    public (int Start, int Length) GetCurrentSelection() => invisibleField.IsEditing
        ? (Math.Min(invisibleField.AnchorPosition, invisibleField.CaretPosition), invisibleField.SelectedText.Length)
        : default;

    [Promised]
    public bool IsCursorAtEnd() =>
        Math.Max(invisibleField.AnchorPosition, invisibleField.CaretPosition) == invisibleField.Text.Length;

    [Promised]
    public bool IsValidating() => newCharIndex is not null;

    public char OnValidateInput(string text, int index, char added)
    {
        newCharIndex ??= index;
        int length = text.Length + index - newCharIndex.Value + (char.IsHighSurrogate(added) ? 2 : 1);
        hasRefused |= length > CustomDisplayCharacterList.MostCharacters;
        return hasRefused ? '\0' : added;
    }

    public void OnValueChanged(string value)
    {
        List<CustomDisplayCharacter> characters = Restored(value) ?? Spliced(value);
        earlier.Add((lastInputfieldValue, displayTextElements.characterList));
        while (earlier.Count > MostRemembered || earlier.Sum(state => (long)state.Text.Length) > MostCharactersRemembered)
        {
            earlier.RemoveAt(0);
        }

        (displayTextElements.characterList, lastInputfieldValue, newCharIndex) = (characters, value, null);
        UpdateDisplayText();
        typedTextEvent?.Invoke();
    }

    public void UpdateDisplayText()
    {
        Dictionary<CustomTextEditTags, CharacterStyle> known = [];
        CharacterStyle StyleOf(CustomTextEditTags tags) =>
            known.TryGetValue(tags, out CharacterStyle style) ? style : known[tags] = tags.ToCharacterStyle();

        // The word that an input method is composing stands at the caret, and is not in the list yet.
        List<CharacterStyle> styles = displayTextElements.characterList.ConvertAll(one => StyleOf(one.tags));
        styledValue = displayText.Value;
        styles.InsertRange(Math.Min(invisibleField.CaretPosition, styles.Count),
            Enumerable.Repeat(StyleOf(currentTags), Math.Max(0, styledValue.Length - styles.Count)));
        displayText.Styles = styles;
    }

    public void SwapColorTags(string oldColor, string newColor)
    {
        foreach (List<CustomDisplayCharacter> list in
            earlier.Select(state => state.Characters).Append(displayTextElements.characterList))
        {
            for (int i = 0; i < list.Count; i++)
            {
                list[i] =
                    list[i].tags.color == oldColor ? list[i] with { tags = list[i].tags with { color = newColor } } : list[i];
            }
        }

        UpdateDisplayText();
    }

    public string SaveCustomText() => displayTextElements.ConvertToJSON();

    /// <summary>Raises no event. Control characters, which the field would not hold, are left out.</summary>
    public void LoadCustomText(CustomDisplayCharacterList list)
    {
        static char Held(char character) => character is '\t' ? ' ' : character is '\u2028' or '\u2029' ? '\n' : character;
        displayTextElements.characterList =
        [
            .. list.characterList.Select(one => one with { character = Held(one.character) })
                .Where(one => one.character == '\n' || !char.IsControl(one.character)),
        ];
        earlier.Clear();
        invisibleField.SetWithoutNotify(lastInputfieldValue = displayTextElements.PlainText);
        UpdateDisplayText();
    }

    [Promised]
    public void ActivateInputField()
    {
        RefocusTextInput();
        invisibleField.MoveCaretToEnd();
    }

    /// <summary>The caret stays where it was, so that a style can be changed in the middle of a sentence.</summary>
    public void RefocusTextInput() => invisibleField.BeginEditing();

    protected override void OnAttached()
    {
        invisibleField.Validate = OnValidateInput;
        invisibleField.ValueChanged += OnValueChanged;
    }

    protected override void OnAfterUpdate()
    {
        newCharIndex = null;
        if (hasRefused)
        {
            hasRefused = false;
            RanFull?.Invoke();
        }

        if (displayText.Value != styledValue)
        {
            UpdateDisplayText();
        }
    }

    /// <summary>Text that appears without having been entered comes from undo or redo.</summary>
    private List<CustomDisplayCharacter>? Restored(string value)
    {
        (int kept, int keptAtEnd) = Unchanged(value);
        bool hasAppeared = newCharIndex is null && kept + keptAtEnd < value.Length;
        return hasAppeared ? earlier.FindLast(state => state.Text == value).Characters?.ToList() : null;
    }

    private List<CustomDisplayCharacter> Spliced(string value)
    {
        (int kept, int keptAtEnd) = Unchanged(value);
        return
        [
            .. Characters.Take(kept),
            .. value[kept..^keptAtEnd].Select(character => new CustomDisplayCharacter(character, currentTags)),
            .. Characters.TakeLast(keptAtEnd),
        ];
    }

    /// <summary>
    /// How many characters at each end the change has left alone. It ends at the caret, which is what tells one "a" in
    /// a row of them from the others.
    /// </summary>
    private (int AtStart, int AtEnd) Unchanged(string value)
    {
        string before = lastInputfieldValue;
        int shorter = Math.Min(before.Length, value.Length), atEnd = 0;
        while (atEnd < Math.Min(shorter, value.Length - invisibleField.CaretPosition)
            && before[^(atEnd + 1)] == value[^(atEnd + 1)])
        {
            atEnd++;
        }

        return (Math.Min(Math.Min(before.AsSpan().CommonPrefixLength(value), shorter - atEnd), newCharIndex ?? shorter), atEnd);
    }
}
