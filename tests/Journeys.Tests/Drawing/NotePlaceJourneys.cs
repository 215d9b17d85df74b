using static Journeys.Tests.Drawing.Pen;

namespace Journeys.Tests.Drawing;

/// <summary>Where a note lies beside the body, the panels and the labels, and what makes way for what.</summary>
public sealed class NotePlaceJourneys
{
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
}
