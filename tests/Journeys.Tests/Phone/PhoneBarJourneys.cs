/*
 * Drives the phone's bottom bar and the joystick beside it through clicks, turns of the screen and
 * hidden menus. PhoneUser supplies the start options, the bar itself and PressOnBar, which looks a
 * button up by name in the row that is current at that moment. So the names in a journey form a
 * path: a button can be pressed only after the presses that lead to its row, and every row entered
 * must be left by its Back button or by a change that resets the bar.
 */
using Orvalis.Bench.Soak;
using static Journeys.Tests.Phone.PhoneUser;

namespace Journeys.Tests.Phone;

public class PhoneBarJourneys
{
    /// <summary>
    /// Reads the anchored X of the buttons in the order in which barStates lists them, so the
    /// expected arrays check order and place together.
    /// </summary>
    private static float[] Across(BarState state) => [.. PhoneBar.barStates[state].Select(b => b.Owner.Rect.AnchoredPosition.X)];

    [Fact]
    public void A_sub_bar_unfolds_from_its_button_and_folds_back_and_a_turn_of_the_window_ends_the_move() => Journey.Run(user =>
    {
        user.CloseEyes();
        SyntheticInput.Click(PhoneBar.toolsButton.Owner.Rect.ScreenRect.Center);
        SyntheticInput.RunUntilTaken();
        user.Seconds(0.2f);
        Assert.Equal([384, 384, 384, 384, 384], Across(BarState.Tools));
        // Called in the middle of the move, this must change nothing: the bar is still in Tools
        // afterwards. The five buttons start stacked at 384 = 3 * 128, the fourth place, and end
        // 128 apart from 0 to 512.
        PhoneBar.MoreButton();
        user.Seconds(0.6f);
        Assert.Equal(BarState.Tools, PhoneBar.GetState());
        Assert.Equal([0, 128, 256, 384, 512], Across(BarState.Tools));

        PhoneBar.ToolsBackButton();
        user.Seconds(0.55f);
        Assert.Equal([384, 384, 384, 384, 384], Across(BarState.Tools));
        // The buttons are stacked again but the way back still has to be completed. The resize
        // must do that, so that two frames later the bar holds exactly the buttons of Main.
        Screen.Resize(854, 480);
        user.Frames(2);
        Assert.Equal(PhoneBar.barStates[BarState.Main], PhoneBar.Owner.GetAllInChildren<AnimatedButton>());
        // On its side the bar is a column at the right edge, starting at 854 - 90 = 764. Five
        // buttons share the height of 480, 96 each, which puts the centres at 432 for the first
        // down to 48 for the last.
        Assert.Equal(new Rect(764, 0, 90, 480), PhoneBar.Owner.Rect.ScreenRect);
        Assert.Equal([432, 336, 240, 144, 48], PhoneBar.barStates[BarState.Main].Select(b => MathF.Round(b.Owner.Rect.ScreenRect.Center.Y)));

        user.PressOnBar("More", "History");
        SyntheticInput.Click(PhoneBar.refreshButton.Owner.Rect.ScreenRect.Center);
        SyntheticInput.RunUntilTaken();
        user.Seconds(0.25f);
        // About half way through its turn the icon stands near 180 degrees, and Abs accepts either
        // direction. At 0.25 + 0.3 = 0.55 seconds it must be back at 0.
        Assert.InRange(Math.Abs(PhoneBar.refreshButton.image!.Owner.LocalEulerAngles.Z), 150, 210);
        user.Seconds(0.3f);
        Assert.Equal(0, PhoneBar.refreshButton.image.Owner.LocalEulerAngles.Z, 2);
    }, OnPhone);

    [Fact]
    public void The_joystick_stands_beside_the_body_and_cannot_be_dragged_under_the_bar() => Journey.Run(user =>
    {
        user.CloseEyes();
        Settings.SetInt(Joystick.SettingKey, 1);
        user.Visit("skeleton");
        CanvasRect stick = Joystick.instance!.Owner.Rect;
        Assert.InRange(stick.ScreenRect.Max.X, 0, user.Middle.X - 40);
        Legibility.AssertWhole(stick.Owner);
        foreach ((int width, int height) in new[] { (480, 854), (854, 480) })
        {
            user.Resize(width, height);
            // The target is the lower right corner, which the bar covers in both positions: as the
            // bottom row upright and as the right column on the side.
            user.Drag(user.Find("Title").Rect.ScreenRect.Center, new Vector2(width, 0));
            Assert.False(stick.ScreenRect.Overlaps(PhoneBar.Owner.Rect.ScreenRect));
        }
    }, OnPhone);

    [Fact]
    public void Every_tool_of_the_tablet_can_be_reached_upright_and_on_the_side() => Journey.Run(user =>
    {
        foreach ((int width, int height) in new[] { (480, 854), (854, 480) })
        {
            user.Resize(width, height);
            user.PressOnBar("Find");
            Assert.True(AnatomySearchScreen.instance!.IsOpen());
            user.PressOnBar("Tools", "Dissect");
            user.Keep($"phone-tools-{width}");
            // Counted before the click with Dissect on, which must take away exactly one piece.
            // Undo further down has to bring the count back to this number.
            int drawn = Model.Drawn().Count;
            user.Click(user.Camera.WorldToScreenPoint(new Vector3(0.2f, 0.8f, 0)).AsVector2());
            Assert.Equal(drawn - 1, Model.Drawn().Count);
            user.PressOnBar("Multi Select");
            Assert.Equal((false, true), (PhoneBar.multiHideButton.IsOn(), SelectionFunctions.instance.MultiSelect));
            // The second press on Multi Select switches it off again before the path leaves Tools
            // for the history.
            user.PressOnBar("Multi Select", "Tools Back", "More", "History", "Undo");
            Assert.Equal(drawn, Model.Drawn().Count);

            user.PressOnBar("History Back", "More Back", "Tools", "Annotate", "Draw");
            user.Keep($"phone-draw-{width}");
            Assert.False(PhoneBar.shareButton.IsActive());
            user.Click(World.FindAll<Text>().Single(text => text.IsRunning && text.Value == "Confirm").Owner);
            user.PressOnBar("Share");
            // Going on to the Share row keeps drawing switched on; only Annotate Back ends it.
            Assert.False(DrawManager.Instance.IsOff());
            user.PressOnBar("Share Back", "Annotate Back");
            Assert.True(DrawManager.Instance.IsOff() && !PhoneBar.drawButton.IsOn());

            user.PressOnBar("Save View");
            Assert.True(OrvalisPopupManager.instance.HasActivePopups());
            user.Press(Key.Escape);
            user.PressOnBar("Tools Back", "More", "Settings");
            Assert.True(OrvalisContentDrivenListManager.instance.IsScreenOpen());
            user.Press(Key.Escape);
            user.PressOnBar("More Back", "Menu");
            Assert.True(MainMenuScreen.instance.IsOpen());
            // Closes the menu again, so that the next pass can begin with Find in the main row.
            user.Click(MainMenuScreen.instance.bottomBar.menuToggle.Owner);
        }

        user.PressOnBar("Search");
        Assert.True(SearchScreen.instance!.IsOpen());
        user.Press(Key.Escape);
        user.PressOnBar("Tools", "Annotate", "Add Note");
        Assert.True(NotepadManager.instance!.HasOpenNotepads() && !PhoneBar.addNotepadButton.IsActive());
    }, OnPhone);

    [Fact]
    public void Hidden_menus_leave_one_button_and_come_back_by_it_or_with_a_view_that_has_none() => Journey.Run(user =>
    {
        user.PressOnBar("More");
        SceneObject button = PhoneBar.fullScreenButton.Owner;
        // Taken before the bar slides away: the button must stay where it was while the rest goes
        // below the lower edge.
        Rect place = button.Rect.ScreenRect;
        user.PressOnBar("Full Screen");
        Assert.True(PhoneBar.Owner.Rect.ScreenRect.Max.Y <= 0);
        Assert.True(Vector2.Distance(place.Center, button.Rect.ScreenRect.Center) < 1);
        user.Keep("phone-hidden");

        // Turned in the middle of the slide, the bar must still take the next press.
        PhoneBar.FullScreenButton();
        user.Frames(3);
        user.Resize(854, 480);
        // The bar stayed in the More row while hidden, so the path first goes back. That both
        // presses work shows that the row was not left half moved.
        user.PressOnBar("More Back", "More", "Full Screen");
        user.Click(button);
        Assert.Equal((false, 0f), (PhoneBar.isInFullScreenMode(), PhoneBar.Owner.Rect.ScreenRect.Y));

        // A view that keeps the info box on screen would otherwise lie there alone.
        user.PressOnBar("Full Screen");
        guiMenu.instance.MakeWayForLink();
        user.Settle();
        Assert.Equal((false, 0f), (PhoneBar.isInFullScreenMode(), PhoneBar.Owner.Rect.ScreenRect.Y));

        // Unlike the press on Full Screen above, this one needs More first, because making way for
        // the link has put the bar back into its main row.
        user.PressOnBar("More", "Full Screen");
        var plain = QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetViewByID(SystemLoader.DefaultViewID)!);
        plain.AddCustomDataKeyVal(ViewSettings.HIDE_MENU_BUTTON, false);
        plain.AddCustomDataKeyVal(ViewSettings.DISSECT, false);
        // Switched on beforehand, so that launching a view with DISSECT false has something to
        // end: the mode must go off and its button disappear, besides the bar coming back.
        Main_ZQ.instance.MultiHideMode = true;
        user.Launch(plain);
        user.Settle();
        Assert.Equal((false, 0f), (PhoneBar.isInFullScreenMode(), PhoneBar.Owner.Rect.ScreenRect.Y));
        Assert.False(Main_ZQ.instance.MultiHideMode || PhoneBar.multiHideButton.IsActive());
    }, OnPhone);

    [Fact]
    public void No_label_is_cut_in_any_language_text_size_or_position() => Journey.Run(user =>
    {
        user.CloseEyes();
        foreach (BarState state in Enum.GetValues<BarState>())
        {
            PhoneBar.AnimateToState(state);
            user.Settle();
            // Language and text size change while the row is already up, so its labels have to be
            // refitted in place. Each pair is checked in both positions, three frames after the
            // resize.
            foreach ((string language, string size) in Languages.All.SelectMany(l => new[] { (l, "small"), (l, "large") }))
            {
                Preferences.SetLanguage(language);
                UniversalAppMaster.SetFontSize(size);
                foreach ((int width, int height) in new[] { (854, 480), (480, 854) })
                {
                    Screen.Resize(width, height);
                    user.Frames(3);
                    Legibility.AssertWhole(PhoneBar.Owner, $"{state}, {size}, {width} wide");
                }
            }
        }
    }, OnPhone);
}
