/*
 * Saves pictures of the window and reads single pixels to tell what is in them and what was left
 * out, and plays dialogs, a warning screen and a tooltip as a user meets them. Each test hands a
 * script to Journey.Run and acts through the user it receives. The picture tests read the same
 * pixels twice, once from user.Look(), the window itself, and once from TakePicture, so the first
 * reading shows that the probe does find the control when it is drawn. Rows count upward from the
 * bottom, as the rectangles do.
 */
using static Journeys.Tests.Phone.PhoneUser;

namespace Journeys.Tests.Session;

public class CaptureJourneys
{
    [Fact]
    public void A_saved_picture_has_no_controls_in_it_and_a_failure_is_not_called_a_success() => Journey.Run(user =>
    {
        string pictures = DataFolder.Resolve("pictures")!;
        Settings.SetText(AndroidPhotoExporter.FolderKey, pictures);
        // Serves the save that succeeds and the one that fails. It waits until tookScreenshot is
        // false again and half a second more, then checks that the bar is back, the spinner gone
        // and the dots for taps still switched on.
        void Save()
        {
            user.PressOnBar("Save To Photos");
            user.Until(() => !guiMenu.instance.tookScreenshot);
            user.Seconds(0.5f);
            Assert.True(PhoneBar.Owner.IsActive && !Spinner.instance!.Owner.IsActive && ShowTaps.instance!.shouldShowDots);
        }

        user.PressOnBar("Tools", "Annotate", "Share");
        Save();
        Assert.Contains("Image saved", user.Read().Single(text => text.StartsWith("Image ")));
        // Exactly one file may be found, in subfolders too. Its path serves again below as the
        // folder that cannot be written to.
        string file = Assert.Single(Directory.GetFiles(pictures, "Screen Shot *.png", SearchOption.AllDirectories));
        Texture picture = Texture.Decode(File.ReadAllBytes(file), file);
        Assert.NotEqual(Color.White, picture.GetPixel(240, 500));
        // The whole column four pixels from the left edge must be white, while the point read
        // before it must not be, so an all-white picture would fail.
        Assert.All(Enumerable.Range(0, picture.Height), y => Assert.Equal(Color.White, picture.GetPixel(4, y)));
        // The first message has to be gone before the second save, or its text could still be read
        // beside the new one.
        user.Seconds(4.5f);
        Assert.Null(SlidingAlertManager.instance.currentAlert);

        // A file where the folder should be refuses even an administrator.
        Settings.SetText(AndroidPhotoExporter.FolderKey, file);
        user.Expect("cannot be copied");
        user.Expect("The picture was not saved");
        Save();
        Assert.Contains("The image could not be saved", user.Read());
    }, OnPhone);

    [Fact]
    public void Neither_the_window_of_Find_nor_the_joystick_nor_the_cross_of_a_label_is_in_a_picture() => Journey.Run(user =>
    {
        StructureTagManager.instance.CreateTag(Model.MaleFemur);
        user.Settle();
        Screenshot before = TakePicture(user);

        // In the middle of the card's edge there is nothing but the card, unless the cross is drawn.
        Rect cross = StructureTagManager.instance.Tags.Single().closeButton.ScreenRect;
        // Reads 13 pixels in a row, from 6 left of the centre of the cross to 6 right of it, and
        // counts the different colours. One colour means bare card, more mean that the cross is
        // drawn.
        int Colours(Screenshot picture) => Enumerable.Range(-6, 13)
            .Select(offset => picture[(int)cross.Center.X + offset, (int)cross.Center.Y]).Distinct().Count();
        user.Frames(2);
        Assert.Equal((1, true), (Colours(before), Colours(user.Look()) > 1));

        // With joystick and search window both showing, a second picture is compared with the
        // first value by value. The largest difference may be 0 or 1.
        Settings.SetInt(Joystick.SettingKey, 1);
        AnatomySearchScreen.instance!.Open();
        user.Settle();

        // Where the slanted line is drawn in other pieces, its edge may be rounded the other way.
        Assert.InRange(before.Pixels.Zip(TakePicture(user).Pixels, (one, other) => Math.Abs(one - other)).Max(), 0, 1);
    });

    [Fact]
    public void A_picture_names_the_selection_and_has_no_button() => Journey.Run(user =>
    {
        user.Choose(Model.MaleFemur);
        user.Settle();
        Rect box = InfoBox.instance!.Panel.ScreenRect, name = BoxUser.Naming.Owner.Rect.ScreenRect;
        Screenshot before = user.Look(), picture = TakePicture(user);

        // Down the name, and down all that the box has below it. There the picture has only the box's shadow.
        const int Shadow = 40;
        // Reads one column, 60 pixels in from the left edge of the box, and is true only if it
        // holds exactly one colour. A range without rows has no colour and so is not plain.
        bool IsPlain(Screenshot shot, float from, float to) => Enumerable.Range((int)from, (int)(to - from))
            .Select(y => shot[(int)box.X + 60, y]).Distinct().Count() == 1;
        Assert.Equal((false, false), (IsPlain(before, name.Y, name.Max.Y), IsPlain(before, box.Y, name.Y - Shadow)));
        // The name stays mixed, so it is in the picture. From the foot of the box to 40 pixels
        // under the name the column has become plain, so what stood there is gone.
        Assert.Equal((false, true), (IsPlain(picture, name.Y, name.Max.Y), IsPlain(picture, box.Y, name.Y - Shadow)));
        // Taking the picture must leave the box on the screen where it was.
        Assert.Equal(box, InfoBox.instance.Panel.ScreenRect);

        // Nor half words of a box that is tucked away.
        user.Click(BoxUser.Header);
        user.Settle();
        picture = TakePicture(user);
        // The column is measured again because the click may have moved the panel. The rows are
        // still those that the name had before it.
        int column = (int)InfoBox.instance.Panel.ScreenRect.X + 60;
        Assert.Single(Enumerable.Range((int)name.Y, (int)name.Height).Select(y => picture[column, y]).Distinct());
    });

    [Fact]
    public void A_picture_of_a_cross_section_has_its_scan_and_not_the_buttons_below() => Journey.Run(user =>
    {
        user.Visit("xs_thorax_t3");
        CrossSectionSliceViewer viewer = CrossSectionSliceViewer.instance!;
        Rect panel = viewer.collapsablePanel.ScreenRect;
        (bool Scan, bool Buttons) Shows(Screenshot shot)
        {
            // Reads one row across the panel, leaving out 4 pixels at either end so that its edges
            // do not count as a second colour.
            bool IsMixed(float y) =>
                Enumerable.Range((int)panel.X + 4, (int)panel.Width - 8).Select(x => shot[x, (int)y]).Distinct().Count() > 1;
            return (IsMixed(panel.Center.Y), IsMixed(viewer.ctAnimatedButton.Owner.Rect.ScreenRect.Center.Y));
        }

        Assert.Equal((true, true), Shows(user.Look()));
        Assert.Equal((true, false), Shows(TakePicture(user)));
    });

    [Fact]
    public void A_picture_has_drawing_and_note_in_it_and_not_the_tools_for_them() => Journey.Run(user =>
    {
        user.BeginDrawing();
        user.Drag(new(300, 600), new(420, 600));
        user.Press("Add Note");
        user.Type("Femur");
        Focus.Clear();
        user.Settle();

        // Down the middle of the panel and across the note's buttons.
        Rect panel = InfoBox.instance!.Panel.ScreenRect, buttons = Pen.Note.parts.OptionsRow.Rect.ScreenRect;
        (bool Panel, bool Buttons, bool Line) Shows(Screenshot shot) => (
            Enumerable.Range((int)panel.Y, (int)panel.Height).Select(y => shot[(int)panel.Center.X, y]).Distinct().Count() > 1,
            Enumerable.Range((int)buttons.X + 10, (int)buttons.Width - 20)
                .Select(x => shot[x, (int)buttons.Center.Y]).Distinct().Count() > 1,
            shot.IsInk(new(360, 600), Color.Black));
        // The same three probes run before, during and after. The point (360, 600) is the middle
        // of the stroke from 300 to 420, and the third look proves that the tools come back once
        // the picture is taken.
        Assert.Equal((true, true, true), Shows(user.Look()));
        Assert.Equal((false, false, true), Shows(TakePicture(user)));
        Assert.Equal((true, true, true), Shows(user.Look()));
    });

    [Fact]
    public void Dialogs_come_in_turn_each_with_its_own_answer_and_a_long_task_pulses_round_the_window() => Journey.Run(user =>
    {
        // The digit put before each answer tells which dialog it came from. All four are asked for
        // at once, so the later ones have to wait.
        List<string> heard = [];
        DialogManager.MultiButtonDialog("First", "<b>One", ["A", "B"], pressed => heard.Add("1" + pressed));
        DialogManager.MultiButtonDialog("", "Two", ["C", "D"], pressed => heard.Add("2" + pressed));
        DialogManager.MultiButtonDialog("", "Three", ["E"], pressed => heard.Add("3" + pressed));
        DialogManager.PromptDialogWithText("Name", "Four", "Fem", "", false, heard.Add);
        BorderIndicator border = BorderIndicator.instance!;
        Assert.False(border.IsShowing());
        border.SetText("Syncing: 40%");
        border.ShowBorderIndicator();
        user.Seconds(0.75f);
        // The last argument counts decimal places, so the opacity has to be 0.1 after 0.75 seconds
        // and 1 after 1.5, each to one place.
        Assert.Equal(0.1f, border.lowerLeft.Color.A, 1);
        user.Seconds(0.75f);
        Assert.Equal(1, border.upperBar.Color.A, 1);
        // Other texts may be on the screen too, for the first set only has to contain the second.
        // The tag in "<b>One" has to appear as it was written.
        Assert.Subset(user.Read().ToHashSet(), new HashSet<string> { "Syncing: 40%", "First", "<b>One", "A", "B" });
        user.Keep("dialog");

        // Return gives the first dialog's "A". Button 0 of the second is "D", the last one passed
        // in. Escape closes the third without an answer, and "ur" typed at the end of "Fem" makes
        // "Femur".
        user.Press(Key.Return);
        user.Settle();
        user.Click(OrvalisPopupManager.instance.FrontWindow!.bottomBarButtons[0].Owner);
        user.Settle();
        user.Press(Key.Escape);
        user.Settle();
        user.Press(Key.End);
        SyntheticInput.Type("ur");
        user.Press(Key.Return);
        Assert.Equal(["1A", "2D", "Femur"], heard);
    });

    [Fact]
    public void A_warning_screen_that_is_opened_again_as_it_leaves_stays_and_keeps_the_keys_from_the_body() => Journey.Run(user =>
    {
        SceneObject sheet = CanvasInitializer.instance!.parentObject.Box("Warning");
        WarningUIScreen screen = sheet.Add(new WarningUIScreen { windowObj = sheet.Box("Panel") });
        // Presses the key and compares the camera's description before and after, so true means
        // that the key reached the body.
        bool KeysTurnTheBody(Key side)
        {
            string before = ObjectInspectionCamera.instance.GetCameraString();
            user.Press(side);
            return before != ObjectInspectionCamera.instance.GetCameraString();
        }

        user.Frames();
        screen.Open();
        user.Settle();
        screen.Close();
        // Ten frames into the closing the screen is opened again. The full second afterwards gives
        // an unfinished closing time to hide it after all.
        user.Frames(10);
        screen.Open();
        user.Seconds(1);
        Assert.Equal((true, false), (screen.IsOpen(), KeysTurnTheBody(Key.Digit2)));
        screen.Close();
        user.Seconds(1);
        Assert.Equal((false, true), (screen.IsOpen(), KeysTurnTheBody(Key.Digit2)));
    });

    [Fact]
    public void A_tooltip_shows_only_when_switched_on_again_and_then_on_the_side_that_has_room() => Journey.Run(user =>
    {
        TooltipManager manager = TooltipManager.instance!;
        TooltipButton button = UIBarManager.instance!.dissectButton.Add<TooltipButton>();
        manager.Register(button);
        // The pointer first rests in the middle of the window, so that it enters the button anew
        // even if the last call left it there.
        bool ShowsOnHover()
        {
            SyntheticInput.MoveTo(user.Middle);
            user.Seconds(1);
            SyntheticInput.MoveTo(button.rect.ScreenRect.Center);
            user.Seconds(1);
            return !manager.tooltip.hidden;
        }

        // Registering the button is not enough: until useTooltip is set, hovering shows nothing.
        Assert.False(ShowsOnHover());
        button.useTooltip = true;
        Assert.True(ShowsOnHover());
        Assert.Equal("Dissect", manager.tooltip.m_text.Value);
        // The tooltip's lower edge lies verticalPadding above the button's upper edge.
        Assert.Equal(button.rect.ScreenRect.Max.Y + manager.verticalPadding, manager.tooltip.rect.ScreenRect.Y, 1);
        SyntheticInput.MoveTo(user.Middle);
        user.Seconds(0.5f);
        Assert.True(manager.tooltip.hidden);
    });

    /// <summary>
    /// Runs the capture as a routine, which hands its picture to the callback, and lets frames pass
    /// until it has come. One more frame passes before the caller goes on.
    /// </summary>
    private static Screenshot TakePicture(User user)
    {
        Screenshot? picture = null;
        UniversalAppMaster.instance.StartRoutine(CleanPicture.Take(taken => picture = taken));
        user.Until(() => picture is not null);
        user.Frames();
        return picture!;
    }
}
