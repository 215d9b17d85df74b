using Journeys.Tests.Study;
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
    public void The_info_box_covers_no_note_when_it_comes_in() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Press("Add Note");
        user.Type("femur");
        Rect placed = Note.Owner.Rect.ScreenRect;
        user.Press("Draw");
        user.Settle();
        Assert.Equal(placed, Note.Owner.Rect.ScreenRect);
        Assert.False(placed.Overlaps(BoxUser.PanelOnScreen));

        user.Press("Draw");
        user.Settle();
        Vector2 header = new(placed.Center.X, placed.Max.Y - 15);
        user.Drag(header, header with { X = Screen.Width - 100 });
        user.Press("Draw");
        user.Settle();
        Assert.False(Note.Owner.Rect.ScreenRect.Overlaps(BoxUser.PanelOnScreen));
        Assert.Equal("[]femur", StyledNote);
    });

    [Fact]
    public void A_note_that_lay_in_the_place_of_the_tucked_away_info_box_is_still_there_when_its_view_opens() => Journey.Run(user =>
    {
        user.Click(user.ShaftOf(BoxUser.LeftFemur));
        user.Press("Add Note");
        user.Type("femur");
        user.Click(BoxUser.Header);
        Rect note = Note.Owner.Rect.ScreenRect, tucked = BoxUser.PanelOnScreen;
        Vector2 header = new(note.Center.X, note.Max.Y - 15);
        user.Drag(header, header with { X = header.X + tucked.X - note.Max.X - 10 });
        Rect placed = Note.Owner.Rect.ScreenRect;
        var saved = QuickviewJSON.CreateFromQuickviewJSON(ViewNavigationController.instance!.GetCurrentViewSeriesQuickview()!);

        user.Launch(ViewManager.instance.GetViewByID("skull"));
        user.Launch(saved);
        user.Seconds(2);
        Assert.Equal((placed, tucked.X), (Note.Owner.Rect.ScreenRect, BoxUser.PanelOnScreen.X));
    }, BoxUser.OnSkeleton());

    [Theory]
    [InlineData(1280, 800)]
    [InlineData(800, 1000)]
    public void A_new_note_covers_no_label_and_stands_beside_the_tray_while_that_is_open(int width, int height) => Journey.Run(user =>
    {
        user.Resize(width, height);
        Rect label = user.Label(BoxUser.LeftFemur).Owner.Rect.ScreenRect;
        user.Press("Add Note");
        Rect placed = Note.Owner.Rect.ScreenRect;
        Assert.False(placed.Overlaps(label), $"{placed} {label}");

        string stored = Note.ConvertToJSON();
        user.Click(SystemsTray.instance.tab);
        Assert.InRange(Note.Owner.Rect.ScreenRect.X, SystemsTray.instance.tab.Rect.ScreenRect.Max.X, placed.Max.X);
        Assert.False(Note.Owner.Rect.ScreenRect.Overlaps(BoxUser.PanelOnScreen));
        Assert.Equal(stored, Note.ConvertToJSON());
        user.Click(SystemsTray.instance.tab);
        Assert.Equal(placed, Note.Owner.Rect.ScreenRect);
    });

    [Fact]
    public void A_note_that_comes_back_from_beside_the_tray_does_not_cover_what_was_tapped_meanwhile() => Journey.Run(user =>
    {
        user.Resize(800, 1000);
        user.OpenView("knee_tour");
        user.Seconds(1);
        user.Press("Add Note");
        Rect placed = Note.Owner.Rect.ScreenRect;
        user.Click(SystemsTray.instance.tab);
        user.Seconds(1);
        ObjectInspectionCamera eye = ObjectInspectionCamera.instance;
        var tapped = new Vector2(placed.Max.X - 50, placed.Center.Y);
        BoxUser.BringFemurTo(user, tapped);
        Vector3 spot = eye.mainCamera.ScreenToWorldPoint(new Vector3(tapped, eye.DistanceFromPivot));
        user.Click(tapped);
        user.Seconds(1);
        Assert.Equal(BoxUser.LeftFemur, BoxUser.SelectedID);

        user.Click(SystemsTray.instance.tab);
        user.Seconds(1);
        Vector2 shown = eye.mainCamera.WorldToScreenPoint(spot).AsVector2();
        Assert.Equal((true, false), (placed.Contains(shown), Note.Owner.Rect.ScreenRect.Contains(shown)));
    });

    [Fact]
    public void A_note_that_was_dragged_over_what_was_tapped_is_there_again_after_the_tray() => Journey.Run(user =>
    {
        user.Resize(800, 1000);
        user.Press("Add Note");
        user.Click(user.ShaftOf(BoxUser.RightFemur));
        user.Seconds(1);
        Assert.Equal(BoxUser.RightFemur, BoxUser.SelectedID);
        Rect note = Note.Owner.Rect.ScreenRect;
        var grip = new Vector2(note.Center.X, note.Max.Y - 12);
        user.Drag(grip, grip + user.ShaftOf(BoxUser.RightFemur) - note.Center - new Vector2(120, 0));
        user.Seconds(1);
        Rect placed = Note.Owner.Rect.ScreenRect;
        Assert.NotEqual(note, placed);
        user.Click(SystemsTray.instance.tab);
        user.Seconds(1);
        user.Click(SystemsTray.instance.tab);
        user.Seconds(1);
        Assert.Equal(placed, Note.Owner.Rect.ScreenRect);
    }, BoxUser.OnSkeleton());

    [Fact]
    public void A_new_note_covers_no_fresh_drawing() => Journey.Run(user =>
    {
        user.BeginDrawing();
        user.Press("Add Note");
        Vector2 usual = Note.Owner.Rect.ScreenRect.Center;
        user.Click(Note.parts.Close.Owner);
        user.Drag(usual, usual + new Vector2(40, 0));
        user.Press("Add Note");
        Assert.False(Note.Owner.Rect.ScreenRect.Contains(usual));
    });

    [Fact]
    public void On_an_upright_phone_the_info_box_makes_way_for_a_new_note() => Journey.Run(user =>
    {
        user.AddNoteOnUprightPhone();
        Assert.False(Note.Owner.Rect.ScreenRect.Overlaps(BoxUser.PanelOnScreen));
        Assert.InRange(BoxUser.PanelOnScreen.X, 0, Screen.Width - 40);
        user.Type("a");
        Assert.Equal("[]a", StyledNote);
    }, PhoneUser.OnPhone);

    [Fact]
    public void On_an_upright_phone_what_is_tapped_shows_below_the_info_box_and_the_note() => Journey.Run(user =>
    {
        user.Resize(420, 790);
        user.OpenView("thorax");
        user.Seconds(2);
        user.PressOnBar("Tools", "Annotate", "Add Note");
        user.Type("a");
        user.Seconds(2);
        user.Tap(user.DrawnOnScreen().Center);
        user.Seconds(3);
        AssertBodyBelowBoth();
        Assert.InRange(BoxUser.PanelOnScreen.X, Note.Owner.Rect.ScreenRect.X + 40, Screen.Width / 2f);

        Rect note = Note.Owner.Rect.ScreenRect;
        user.Tap(new Vector2(note.X + 20, note.Center.Y));
        user.Seconds(1);
        Assert.False(Note.Owner.Rect.ScreenRect.Overlaps(BoxUser.PanelOnScreen));
        user.Type("b");
        Assert.Equal(2, Note.parts.Page.Field.Text.Length);

        user.Tap(BoxUser.Header);
        user.Seconds(1);
        AssertBodyBelowBoth();
        Assert.InRange(BoxUser.PanelOnScreen.X, 0, Screen.Width / 2f);

        user.Tap(new Vector2(20, 150));
        user.Seconds(3);
        Assert.Equal("", BoxUser.SelectedID);
        AssertBodyBelowBoth();

        void AssertBodyBelowBoth() => Assert.InRange(
            user.DrawnOnScreen().Max.Y, 0, MathF.Min(Note.Owner.Rect.ScreenRect.Y, BoxUser.PanelOnScreen.Y));
    }, PhoneUser.OnPhone);

    [Fact]
    public void On_an_upright_phone_the_tab_of_the_systems_comes_back_beside_a_note_that_was_begun_while_drawing() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(420, 790);
        user.PressOnBar("Tools", "Annotate", "Draw");
        user.ConfirmPlane();
        user.PressOnBar("Add Note");
        user.Seconds(1);
        user.PressOnBar("Annotate Back");
        user.Seconds(2);
        Assert.True(SystemsTray.instance.IsActive());
        Assert.False(SystemsTray.instance.tab.Rect.ScreenRect.Overlaps(Note.Owner.Rect.ScreenRect));
    }, PhoneUser.OnPhone);

    [Fact]
    public void On_a_phone_the_note_steps_aside_for_drawing_and_comes_back_whole_however_the_phone_is_held() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Resize(854, 480);
        user.OpenView("heart");
        NotepadManager.instance!.CreateNotepadBox("");
        user.Type("femur");
        user.Settle();
        Rect note = Note.Owner.Rect.ScreenRect;
        Vector2 header = new(note.Center.X, note.Max.Y - 15);
        user.Drag(header, header + new Vector2(Screen.Width - 90 - note.Max.X, 0));
        user.OpenView("skull");

        user.Resize(480, 854);
        ViewNavigationController.instance!.GoToPreviousView();
        user.Seconds(2);
        note = Note.Owner.Rect.ScreenRect;
        Assert.True(note.X >= FreeArea.EndOfLeftHandle && note.Max.X <= Screen.Width, $"{note}");

        user.PressOnBar("Tools", "Annotate", "Draw");
        user.Seconds(1);
        Assert.Null(NotepadManager.instance!.NoteOnScreen);
        Assert.NotEmpty(ViewManager.instance.GetCurrentRootView()!.fields.notepadData!);
        user.Press(Key.Escape);
        user.Seconds(1);
        Assert.Equal(note, NotepadManager.instance.NoteOnScreen);
        Assert.Equal("[]femur", StyledNote);
    }, PhoneUser.OnPhone);

    [Theory]
    [InlineData(480, 854)]
    [InlineData(854, 480)]
    public void A_phone_that_is_turned_shows_no_organ_behind_the_note_that_lay_beside_it(int width, int height) => Journey.Run(user =>
    {
        user.CloseEyes();
        foreach (var place in new[] { new Vector2(0, 0), new(0.5f, 0), new(0.5f, 1), new(0, 0.5f), new(1, 0.5f) })
        {
            user.Resize(width, height);
            user.OpenView("skull");
            NotepadManager.instance!.CreateNotepadBox("");
            user.Settle();
            Rect note = Note.Owner.Rect.ScreenRect;
            Vector2 header = new(note.Center.X, note.Max.Y - 15), room = Screen.Size - new Vector2(90) - note.Size;
            user.Drag(header, header + new Vector2(0, height > width ? 90 : 0) + room * place - note.Min);

            user.Resize(height, width);
            user.Seconds(2);
            (Rect skull, note) = (user.DrawnOnScreen(), Note.Owner.Rect.ScreenRect);
            Assert.False(skull.Overlaps(note), $"{place}: {skull} {note}");
            Assert.True(new Rect(0, 0, Screen.Width, Screen.Height).Contains(skull.Center));
        }
    }, PhoneUser.OnPhone);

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
