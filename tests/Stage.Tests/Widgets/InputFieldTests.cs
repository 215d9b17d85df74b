namespace Stage.Tests.Widgets;

public sealed class InputFieldTests : WidgetTest
{
    private const string Family = "👨‍👩‍👧";

    private static readonly Key Shortcut = OperatingSystem.IsMacOS() ? Key.LeftCommand : Key.LeftControl;
    private static readonly Key ByWords = OperatingSystem.IsMacOS() ? Key.LeftAlt : Key.LeftControl;

    private readonly InputField input;
    private readonly Text shown;

    public InputFieldTests()
    {
        SceneObject frame = Panel("field", 100, 100, 300, 80);
        frame.Add<Mask>();
        shown = new SceneObject("text", frame).Rect.Stretch().Owner.Add<Text>();
        input = frame.Add(new InputField { TextComponent = shown, Placeholder = new SceneObject("hint", frame).Add<Text>() });
        input.BeginEditing();
    }

    /// <summary>The text with "|" at the caret and "^" at the anchor of a selection.</summary>
    private string Marked
    {
        get
        {
            (int caret, int anchor) = (input.CaretPosition, input.AnchorPosition);
            string text = input.Text.Insert(caret, "|");
            return anchor == caret ? text : text.Insert(anchor > caret ? anchor + 1 : anchor, "^");
        }
    }

    /// <summary>
    /// Keys are separated by blanks; "S" is the shortcut modifier, "W" the one for words, a quote starts typed text.
    /// </summary>
    [Theory]
    [InlineData("left femur", "Left Left 'x", "left femx|ur")]
    [InlineData("left femur", "W+Left W+LeftShift+Left", "|left ^femur")]
    [InlineData("left femur", "Home W+Right W+Delete", "left|")]
    [InlineData("left femur", "W+Backspace", "left |")]
    [InlineData("left femur", "LeftShift+Home Right", "left femur|")]
    [InlineData("left femur", "S+A S+X 'a S+V S+V", "aleft femurleft femur|")]
    [InlineData("", "'a 'b '_ 'c 'd S+Z", "ab |")]
    [InlineData("", "'a 'b Backspace Backspace S+Z", "ab|")]
    [InlineData("", "'a S+Z S+Z S+LeftShift+Z", "a|")]
    [InlineData("a" + Family + "e\u0301", "Backspace Left 'x Delete", "ax|")]
    [InlineData("大腿骨のテスト", "W+Left W+Left", "大腿骨|のテスト")]
    public void Keys_edit_as_people_expect(string text, string keys, string expected)
    {
        input.Text = text;

        foreach (string stroke in keys.Split(' '))
        {
            if (stroke.StartsWith('\''))
            {
                Type(stroke[1..].Replace('_', ' '));
            }
            else
            {
                Strike([.. stroke.Split('+')
                    .Select(key => key switch { "S" => Shortcut, "W" => ByWords, _ => Enum.Parse<Key>(key) })]);
            }
        }

        Assert.Equal(expected, Marked);
    }

    [Fact]
    public void The_mouse_places_the_caret_drags_a_selection_and_takes_words_by_double_click()
    {
        input.Text = "left femur head";
        Focus.Clear();

        SyntheticInput.Drag(PointAt(2), PointAt(7));
        Assert.Equal("le^ft fe|mur head", Marked);
        Assert.True(Focus.IsEditingText);

        SyntheticInput.Click(PointAt(7));
        SyntheticInput.Click(PointAt(7));
        Settle();
        Assert.Equal("left ^femur| head", Marked);
    }

    [Fact]
    public void What_is_typed_before_a_click_is_answered_goes_into_the_field_that_it_opens_and_nowhere_else()
    {
        Focus.Clear();
        Button opener = Panel("opener", 600, 600, 100, 100).Add<Button>();
        void TypeEarly(string letters)
        {
            foreach (char letter in letters)
            {
                SyntheticInput.Strike(Key.A + (letter - 'a'));
                InputState.Enqueue(new InputEvent.TextTyped(letter.ToString(), IsEarly: true));
            }

            Settle();
        }

        SyntheticInput.Click(new Vector2(650, 650));
        TypeEarly("lost");
        opener.Clicked += input.BeginEditing;
        SyntheticInput.Click(new Vector2(650, 650));
        TypeEarly("femur");
        Assert.Equal("femur|", Marked);
    }

    [Fact]
    public void A_press_anywhere_on_a_form_gives_its_chief_field_the_caret()
    {
        SceneObject form = Panel("form", 500, 100, 300, 300);
        form.Add(new FormGround { ChiefField = input });
        foreach (Action leave in new[] { Focus.Clear, input.EndEditing })
        {
            leave();
            SyntheticInput.Drag(new Vector2(600, 200), new Vector2(700, 300));
            Assert.True(input.IsEditing);
        }

        Click(900, 700);
        Assert.False(input.IsEditing);
    }

    [Fact]
    public void After_a_window_typing_goes_on_where_the_caret_was()
    {
        input.Text = "left femur";
        input.CaretPosition = 5;
        Focus.Clear();

        Focus.ReturnTo(input.Owner);
        Type("x");

        Assert.Equal("left x|femur", Marked);
    }

    [Fact]
    public void Events_come_for_code_and_user_and_the_edit_ends_once()
    {
        List<string> heard = [];
        input.ValueChanged += text => heard.Add($"changed {text}");
        input.Submitted += text => heard.Add($"submitted {text}");
        input.EditEnded += text => heard.Add($"ended {text}");
        Assert.True(input.Placeholder!.Enabled);

        input.Text = "a";
        input.Text = "a";
        Type("b");
        Strike(Key.Return);
        Type("c");
        Click(900, 700);

        Assert.Equal(["changed a", "changed ab", "submitted ab", "ended ab"], heard);
        Assert.False(input.Placeholder.Enabled || InputState.IsTextInputActive || Focus.IsEditingText);
    }

    [Fact]
    public void Pasted_text_is_cleaned_validated_and_cut_between_characters()
    {
        input.CharacterLimit = 4;
        input.Validate = (_, _, character) => char.IsDigit(character) ? '\0' : char.ToUpperInvariant(character);
        Clipboard.Text = "a1\r\nb\0" + Family + Family;

        Strike(Shortcut, Key.V);

        Assert.Equal("A B" + Family, input.Text);
    }

    [Fact]
    public void A_composition_shows_inline_and_enters_the_text_only_when_done()
    {
        input.Text = "ab";
        input.CaretPosition = 1;

        SyntheticInput.Compose("ほね");
        Settle();
        Strike(Key.Return);
        Assert.Equal(("ab", "aほねb", (1, 3), true), (input.Text, shown.Value, input.Caret!.Composition, input.IsEditing));

        Type("骨");
        Assert.Equal(("a骨|b", "a骨b"), (Marked, shown.Value));

        SyntheticInput.Compose("の");
        Settle();
        Focus.Clear();
        Assert.Equal("a骨のb", input.Text);
    }

    [Fact]
    public void A_password_is_neither_shown_nor_copied_and_a_read_only_text_only_copied()
    {
        input.IsPassword = true;
        Type("s3" + Family);
        Strike(Shortcut, Key.A);
        Strike(Shortcut, Key.X);
        Assert.Equal(("•••", "", (0, 3)), (shown.Value, Clipboard.Text, input.Caret!.Selection));

        (input.IsPassword, input.IsReadOnly) = (false, true);
        Strike(Shortcut, Key.X);
        Type("x");
        Strike(Shortcut, Key.Z);
        Assert.Equal(("s3" + Family, "s3" + Family), (input.Text, Clipboard.Text));
    }

    [Fact]
    public void What_was_undone_cannot_be_redone_once_something_else_is_typed()
    {
        Type("ulna");
        Strike(Shortcut, Key.Z);
        Type("radius");
        Strike(Shortcut, Key.Y);
        Assert.Equal("radius", input.Text);

        Strike(Shortcut, Key.Z);
        Strike(Shortcut, Key.Y);
        Assert.Equal("radius", input.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_caret_stays_in_sight(bool isMultiLine)
    {
        input.IsMultiLine = isMultiLine;
        Type(string.Join(' ', Enumerable.Repeat("musculus biceps brachii", 8)));
        Assert.True(input.Rect.ContainsScreenPoint(PointAt(input.Text.Length)));
        Assert.False(input.Rect.ContainsScreenPoint(PointAt(0)));

        Strike(Key.PageUp);
        Assert.True(input.Rect.ContainsScreenPoint(PointAt(0) + Vector2.UnitX));
    }

    [Fact]
    public void Up_and_down_keep_their_column_across_a_short_line()
    {
        input.IsMultiLine = true;
        Type("0000");
        Strike(Key.Return);
        Type("0\n000000");
        input.CaretPosition = 3;

        Strike(Key.Down);
        Strike(Key.Down);
        Strike(Key.LeftShift, Key.End);

        Assert.Equal("0000\n0\n000^000|", Marked);
    }

    [Fact]
    public void The_caret_blinks_and_then_lets_the_program_rest()
    {
        RunFrames(40);
        Assert.Null(input.Caret!.Caret);

        RunFrames(600);
        long version = Redraw.CanvasVersion;
        RunFrames(120);
        Assert.Equal((0, version), (input.Caret.Caret, Redraw.CanvasVersion));
    }

    private static void Type(string text)
    {
        SyntheticInput.Type(text);
        Settle();
    }

    private Vector2 PointAt(int index) => shown.Rect.LocalToScreen(shown.CaretRect(index).Center);
}
