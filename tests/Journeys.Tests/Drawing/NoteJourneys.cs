using static Journeys.Tests.Drawing.Pen;

namespace Journeys.Tests.Drawing;

public sealed class NoteJourneys
{
    private static string? Stored => ViewManager.instance.GetCurrentRootView()!.fields.notepadData;

    [Fact]
    public void Each_character_keeps_the_style_it_was_typed_in_through_every_kind_of_edit() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Press("Add Note");
        user.Type("a");
        user.Press(Key.LeftControl, Key.B);
        user.Type("b");
        const string tags = "\\\"italic\\\":false,\\\"color\\\":\\\"494949FF\\\",\\\"fontSize\\\":28}}";
        Assert.EndsWith(
            "\"lengthGreaterThanWidth\":false,\"isBold\":true,\"isItalic\":false,\"currentColor\":\"494949FF\",\"currentFontSize\":28,"
            + $"\"inputTextJSON\":\"{{\\\"characterList\\\":[{{\\\"character\\\":97,\\\"tags\\\":{{\\\"bold\\\":false,{tags},"
            + $"{{\\\"character\\\":98,\\\"tags\\\":{{\\\"bold\\\":true,{tags}]}}\"}}", Stored);

        user.Press(Key.Home);
        user.Press(Key.LeftShift, Key.Right);
        user.Type("c");
        Assert.Equal("[b]cb", StyledNote);

        // In the middle, among letters that look like it, and with what looks like a tag.
        user.Press("Bold", "Size Picker", "Large");
        user.Type("b<i>");
        Assert.Equal("[b]c[36]b<i>[b]b", StyledNote);
        Assert.Contains("cb<i>b", user.Read());

        user.Press(Key.LeftControl, Key.A);
        user.Press(Key.LeftControl, Key.X);
        Assert.Equal("", StyledNote);
        user.Press(Key.LeftControl, Key.Z);
        Assert.Equal("[b]c[36]b<i>[b]b", StyledNote);

        user.Press(Key.End);
        user.Press("Color Picker", "draw_red");
        SyntheticInput.Compose("しんぞう");
        user.Settle();
        Assert.Equal("[b]c[36]b<i>[b]b", StyledNote);
        user.Type("心臓");
        SyntheticInput.Compose("");
        user.Settle();
        Assert.Equal("[b]c[36]b<i>[b]b[36#E2453CFF]心臓", StyledNote);

        guiMenu.instance.SpreadTheme(Theme.Black);
        Assert.Equal("[b#FFFFFFFF]c[36#FFFFFFFF]b<i>[b#FFFFFFFF]b[36#E2453CFF]心臓", StyledNote);
        guiMenu.instance.SpreadTheme(Theme.White);
        Assert.Equal("[b]c[36]b<i>[b]b[36#E2453CFF]心臓", StyledNote);

        // The caret stays in sight in a text that is longer than the box.
        user.Type(string.Concat(Enumerable.Repeat(" atrium and ventricle", 12)));
        user.Settle();
        Assert.True(Note.IsScrollBarOn());
        Assert.Equal(0, Note.parts.Page.View.VerticalNormalizedPosition, 2);
        user.Keep("note");
        user.Press(Key.LeftControl, Key.Home);
        Assert.Equal(1, Note.parts.Page.View.VerticalNormalizedPosition, 2);

        user.Press(Key.Escape);
        Assert.False(Focus.IsEditingText || MainMenuScreen.instance.IsOpen());
    });

    [Fact]
    public void A_note_comes_back_with_its_view_and_is_not_closed_by_mistake() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Press("Add Note", "Close Note");
        Assert.Null(Stored);
        Assert.False(OrvalisPopupManager.instance.HasActivePopups());

        user.Press("Add Note", "Italic");
        user.Type("femur");
        Rect first = Note.Owner.Rect.ScreenRect;
        Vector2 header = new(first.Center.X, first.Max.Y - 15), corner = user.Find("Resize Handle").Rect.ScreenRect.Center;
        user.Drag(corner, corner + new Vector2(80, -60));
        user.Drag(header, header + new Vector2(-300, 100));

        // The caret is still there: no letter is a command to the body.
        user.Type("r");
        Assert.Equal("[i]femurr", StyledNote);
        user.Press(Key.Backspace);
        Rect placed = Note.Owner.Rect.ScreenRect;
        Assert.True(placed.Width > first.Width + 50 && placed.X < first.X - 250);

        user.Launch(ViewManager.instance.GetViewByID("skull"));
        user.Settle();
        Assert.Empty(World.FindAll<NotepadBox>());
        ViewNavigationController.instance!.GoToPreviousView();
        user.Settle();
        Assert.Equal((placed, "[i]femur", true), (Note.Owner.Rect.ScreenRect, StyledNote, Note.parts.Italic.IsOn()));

        user.Press("Close Note");
        user.Press(Key.Escape);
        Assert.Equal("[i]femur", StyledNote);
        user.Press("Close Note");
        user.Press(Key.Return);
        Assert.Null(Stored);
        Assert.True(UIBarManager.instance!.notepadToggle.IsActive());
    });

    [Fact]
    public void Who_touches_a_note_types_into_it_and_windows_over_the_body_give_the_caret_back() => Journey.Run(user =>
    {
        string text = "";
        void Type(string added)
        {
            user.Press(Key.R);
            user.Type(added);
            text += added;
            Assert.Equal((text, false), (Note.parts.Page.Field.Text, HistoryManager.instance.ShouldUndoBeAvailable()));
        }

        // With the body turned, R would be a step.
        user.Visit("heart");
        user.Drag(new(300, 300), new(500, 300));
        user.Press("Add Note");
        Type("one");

        // One question follows the other, and is cancelled or answered.
        user.PressSave();
        user.Press(Key.Escape);
        Type(" two");
        user.PressSave();
        user.NameAndSave("Mine");
        Type(" three");

        // Find and the lists look no different, and have their own fields and keys.
        foreach (string button in (string[])["Find", "Settings", "Help"])
        {
            user.Press(button);
            user.Until(() => !UIDetection.CanUseKeyboard);
            user.Press(Key.Escape);
            user.Until(() => Focus.IsEditingText);
            Type($" {button}");
        }

        user.Visit("skull");
        user.Click(SeriesUser.BackButton);
        Rect note = Note.Owner.Rect.ScreenRect;
        var title = new Vector2(note.Center.X, note.Max.Y - 15);
        user.Drag(title, title + new Vector2(60, -60));
        Type(" four");
        user.Press(Key.Escape);
        user.Click(title + new Vector2(60, -60));
        Type(" five");
    });

    [Fact]
    public void A_note_says_when_it_is_full_and_all_that_it_has_taken_comes_back() => Journey.Run(user =>
    {
        user.Press("Add Note");
        Clipboard.Text = new string('a', CustomDisplayCharacterList.MostCharacters - 1) + "bc";
        user.Press(Key.LeftControl, Key.V);
        Assert.Contains(LocalizationManager.Text("note_is_full"), user.Read());
        user.Press(Key.Escape);
        user.Launch(ViewManager.instance.GetViewByID("skull"));
        ViewNavigationController.instance!.GoToPreviousView();
        user.Settle();
        string text = Note.parts.Page.Field.Text;
        Assert.Equal((CustomDisplayCharacterList.MostCharacters, 'b'), (text.Length, text[^1]));
    });

    [Fact]
    public void Damaged_and_hostile_drawings_and_notes_leave_their_view_usable() => Journey.Run(user =>
    {
        user.ExpectAnyComplaints();
        const string piece = """{"settings":{"drawType":"Arrow","drawThickness":1e38},"mousePoints":[{"x":1e99},7,{"x":-3}],"scale":1e30}""";
        (string Drawing, string Note, string? Shown)[] cases =
        [
            ("{\"viewDrawingSeriesList\":[{", "[1]", null),
            ($$"""{"viewDrawingSeriesList":[{"drawingDataList":[null,{"topRight":{"x":1},"pieceIndexCurrent":99,"pieces":[{{piece}},{}]}]}]}""",
                """{"rectSizeX":-5,"rectPosY":1e30,"currentFontSize":99999,"inputTextJSON":"<b>a</b><size=x>\u0007b<color=#12"}""",
                "[b]a[0]b<color=#12"),
        ];
        foreach ((string drawing, string note, string? shown) in cases)
        {
            var view = QuickviewJSON.Create(TimelineScript.Item(TimelineScript.EnableRender, "~" + Model.MaleFemur), "male", "");
            (view.fields.drawingData, view.fields.notepadData) = (drawing, note);
            user.Launch(view);
            user.Press("Draw");
            Drawings.ReturnToLastDrawing();
            user.Drag(new(500, 300), new(600, 300));
            user.Look();
            Assert.Equal(shown, NotepadManager.instance!.HasOpenNotepads() ? StyledNote : null);
        }

        Assert.True(Note.Owner.Rect.ScreenRect.Overlaps(new Rect(0, 0, Screen.Width, Screen.Height)));
    });

    [Fact]
    public void The_box_for_tagged_text_stores_the_same_record() => Journey.Run(user =>
    {
        user.CloseEyes();
        NotepadManager notes = NotepadManager.instance!;
        notes.notepadBoxPrefabMobile = notes.notepadBoxPrefabWebGL;
        user.Press("Add Note");
        user.Type("a");
        user.Press("Bold");
        user.Type("b");
        user.Press("Bold");
        user.Type("c");
        Assert.True(notes.hasChangesToSave);

        string stored = notes.ConvertToJSON()!;
        notes.CloseAllNotepads();
        notes.notepadBoxPrefabMobile = NotepadTemplate.Standard;
        notes.CreateNotepadBox(stored);
        Assert.Equal("[]a[b]b[]\u200Bc", StyledNote);
    });
}
