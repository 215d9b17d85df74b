/*
 * Drives the tool bar by mouse, touch and keyboard and checks the modes it sets, the structures
 * drawn or selected, and the tools on offer. Dissecting and selecting several exclude each other,
 * so most journeys press the two switches in turn and let Bar.AssertModes compare the program's
 * modes with the look of the switches. Calls on user let a step finish, while SyntheticInput
 * queues raw events for cases in which the timing matters. Counts of drawn structures are compared
 * with a number taken at the start of the journey.
 */
namespace Journeys.Tests.ToolBar;

public sealed class ToolBarJourneys
{
    private static readonly StartOptions Skeleton = new() { View = "skeleton", Gender = "male" };

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Structures_are_dissected_and_collected_and_each_step_can_be_undone(bool byTouch) => Journey.Run(
        user =>
        {
            // Stands for a tap or a click, so that the same steps are checked for both.
            Action<Vector2> press = byTouch ? user.Tap : user.Click;
            SceneObject femur = user.Structure(Model.MaleFemur);
            int drawn = Model.Drawn().Count;

            press(Bar.MiddleOf(Bar.Manager.dissectToggle));
            Bar.AssertModes(dissects: true, selectsSeveral: false);
            press(user.PointOn(Model.MaleFemur));
            Assert.DoesNotContain(femur, Model.Drawn());
            // A structure that was dissected away still counts as the last one selected.
            Assert.Equal(femur, SelectionFunctions.instance.LastSelectedObject);
            press(OnSkull(user));
            Assert.Equal(drawn - 2, Model.Drawn().Count);
            user.Keep("dissect");

            // Each undo brings back one structure, the skull bone first and then the femur: from
            // drawn - 2 to drawn - 1 to drawn.
            user.Press(Key.Z);
            Assert.Equal(drawn - 1, Model.Drawn().Count);
            user.Press(Key.Z);
            Assert.Equal(drawn, Model.Drawn().Count);
            Assert.Empty(Model.SelectedIDs());
            // Shift and Z do the last undone step again, so the femur goes once more until the
            // next undo. The mode itself is no step and stays on throughout.
            user.Press(Key.LeftShift, Key.Z);
            Assert.DoesNotContain(femur, Model.Drawn());
            user.Press(Key.Z);
            Bar.AssertModes(dissects: true, selectsSeveral: false);

            // Turning this switch on also turns dissecting off.
            press(Bar.MiddleOf(Bar.Manager.multiSelectToggle));
            Bar.AssertModes(dissects: false, selectsSeveral: true);
            press(user.PointOn(Model.MaleFemur));
            press(OnSkull(user));
            // A press at this place, off the structures, must not clear the selection.
            press(new Vector2(100, 400));
            Assert.Equal(2, Model.SelectedIDs().Length);
            // Pressing a selected structure takes it out and leaves the skull bone; the undo puts
            // it back.
            press(user.PointOn(Model.MaleFemur));
            Assert.NotEqual(Model.MaleFemur, Assert.Single(Model.SelectedIDs()));
            user.Press(Key.Z);
            Assert.Equal(2, Model.SelectedIDs().Length);
            Assert.Equal(drawn, Model.Drawn().Count);
            Bar.AssertModes(dissects: false, selectsSeveral: true);

            // Leaving the mode keeps what was collected.
            press(Bar.MiddleOf(Bar.Manager.multiSelectToggle));
            Bar.AssertModes(dissects: false, selectsSeveral: false);
            Assert.Equal(2, Model.SelectedIDs().Length);
            // Splitting at the quotation marks puts quoted texts at odd indices, so 3 and 5 are
            // the second and third of them. Dissecting was ended by the other switch, not by its
            // own, and so has no "Off" in the log.
            Assert.Equal(
                ["Dissect On", "Multi Select On", "Multi Select Off"],
                user.Logged.Where(line => line.Contains("Anatomy screen Buttons"))
                    .Select(line => line.Split('"')).Select(parts => $"{parts[3]} {parts[5]}"));
        },
        Skeleton);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Quick_clicks_on_one_spot_dissect_layer_after_layer(bool byTouch) => Journey.Run(user =>
    {
        user.Click(Bar.Manager.dissectButton);
        int drawn = Model.Drawn().Count;
        string pose = Model.Orbit.GetCameraString(false);

        for (int click = 0; click < 3; click++)
        {
            // Sends the raw event, as the clicks have to follow one another within about a tenth
            // of a second, without settling in between.
            Action<Vector2> press = byTouch ? point => SyntheticInput.Tap(point) : point => SyntheticInput.Click(point);
            press(user.Middle + new Vector2(30, 60));
            SyntheticInput.RunUntilTaken();
            user.Seconds(0.1f);
        }

        user.Settle();
        // Three clicks remove three structures, each laying bare the next, and the unchanged pose
        // shows that none was taken as a gesture for the camera.
        Assert.Equal(drawn - 3, Model.Drawn().Count);
        Assert.Equal(pose, Model.Orbit.GetCameraString(false));
    });

    [Fact]
    public void Double_clicks_and_presses_that_end_elsewhere_leave_no_button_stuck() => Journey.Run(user =>
    {
        user.CloseEyes();
        Vector2 dissect = Bar.MiddleOf(Bar.Manager.dissectToggle), several = Bar.MiddleOf(Bar.Manager.multiSelectToggle);
        string pose = Model.Orbit.GetCameraString(false);

        // The first click is merely queued, so the second follows at once; the switch goes on and
        // off again.
        SyntheticInput.Click(dissect);
        user.Click(dissect);
        Bar.AssertModes(dissects: false, selectsSeveral: false);

        // Traced through: dissect on, several on in its place, dissect on in its place, dissect
        // off, several on.
        Array.ForEach([dissect, several, dissect, dissect, several], point => SyntheticInput.Tap(point));
        user.Settle();
        Bar.AssertModes(dissects: false, selectsSeveral: true);

        // A press that begins on a switch and is released elsewhere changes nothing, even if it
        // ends on the other switch.
        user.Drag(dissect, user.Middle);
        user.Drag(several, dissect);
        Bar.AssertModes(dissects: false, selectsSeveral: true);

        // The focus is lost while the button is held and no release follows, so the press must
        // lapse.
        SyntheticInput.MoveTo(dissect);
        SyntheticInput.Press();
        SyntheticInput.RunUntilTaken();
        SyntheticInput.LoseFocus();
        user.Settle();
        Bar.AssertModes(dissects: false, selectsSeveral: true);

        // Two fingers at once: the one that lifts last has its way.
        SyntheticInput.TouchDown(0, several);
        // The events are taken one at a time, so that both fingers are down before the first
        // lifts.
        SyntheticInput.TouchDown(1, dissect);
        SyntheticInput.RunUntilTaken();
        SyntheticInput.TouchUp(0, several);
        SyntheticInput.RunUntilTaken();
        SyntheticInput.TouchUp(1, dissect);
        user.Settle();
        Bar.AssertModes(dissects: true, selectsSeveral: false);

        user.Click(Bar.Manager.drawToggle.Owner);
        Assert.True(DrawManager.Instance.IsInPositionPlaneMode());
        user.Click(Bar.Manager.drawToggle.Owner);
        Assert.True(DrawManager.Instance.IsOff());
        // The pose dates from the start, so none of the taps, drags and lost presses above has
        // moved the camera.
        Assert.Equal(pose, Model.Orbit.GetCameraString(false));

        // The second click comes while the first is still opening the settings, and one list has
        // to be the result.
        SyntheticInput.Click(user.Find("Settings").Rect.ScreenRect.Center);
        user.Click(user.Find("Settings"));
        Assert.Single(OrvalisContentDrivenListManager.instance.openListScreens);
    });

    [Fact]
    public void The_view_and_drawing_decide_which_tools_are_offered() => Journey.Run(user =>
    {
        user.CloseEyes();
        Assert.Equal(["Save View", "Dissect", "Multi Select", "Find", "Email", "Share", "Draw", "Add Note"], Bar.Usable);
        Assert.Equal("view", Bar.Manager.exitMode);

        // Drawing ends the mode that was on and leaves itself as the one usable tool. The click on
        // the switch in between must do nothing, or the mode would be on in the check that
        // follows.
        foreach (AnimatedButton tool in new[] { Bar.Manager.dissectToggle, Bar.Manager.multiSelectToggle })
        {
            user.Click(tool.Owner);
            Bar.Manager.UI_DrawButton();
            user.Click(tool.Owner);
            Assert.Equal(["Draw"], Bar.Usable);
            Bar.AssertModes(dissects: false, selectsSeveral: false);
            Bar.Manager.UI_DrawButton();
            user.Settle();
            Assert.Equal(["Save View", "Dissect", "Multi Select", "Find", "Email", "Share", "Draw", "Add Note"], Bar.Usable);
        }

        // A new view ends the selecting of several, whereas dissecting, tried next, carries over
        // from the skull to the skeleton.
        user.Click(Bar.Manager.multiSelectToggle.Owner);
        user.OpenView("skull");
        Bar.AssertModes(dissects: false, selectsSeveral: false);

        user.Click(Bar.Manager.dissectButton);
        user.OpenView("skeleton");
        Bar.AssertModes(dissects: true, selectsSeveral: false);

        // The ear offers neither Dissect nor Find, so the dissecting that was still on has to end
        // with the launch.
        user.Launch(ViewManager.instance.AllViews.First(view => view.fields.scene == "ear"));
        user.Settle();
        Assert.Equal(["Save View", "Multi Select", "Email", "Share", "Draw", "Add Note"], Bar.Usable);
        Bar.AssertModes(dissects: false, selectsSeveral: false);
        Bar.Manager.ActivateExitMode();
        Assert.Contains("Microanatomy View", user.Logged.Last());
    });

    [Fact]
    public void Hidden_menus_stay_away_until_they_are_asked_for_or_there_is_no_other_way_back() => Journey.Run(
        user =>
        {
            user.CloseEyes();
            InfoBoxPositioner box = InfoBoxPositioner.instance!;
            // The bar's place at rest, against which each return is measured.
            Rect home = Bar.OnScreen;
            user.Choose(Model.MaleFemur);
            user.Settle();

            Bar.Manager.FullScreenButton();
            // The bar slides: after 8 frames it is on its way, and after 16 its top has reached
            // the lower edge of the screen.
            user.Frames(8);
            Assert.InRange(Bar.OnScreen.Max.Y, 1, home.Max.Y - 1);
            user.Frames(8);
            Assert.Equal(0, Bar.OnScreen.Max.Y, 0.5f);
            user.Settle();
            Assert.False(box.IsOnScreen);

            // Neither another view, a new screen size nor a new selection may bring the menus
            // back. The size returns to 1280 by 800 so that the bar can be compared with home
            // later.
            user.OpenView("skull");
            user.Resize(1920, 1080);
            Assert.Equal(0, Bar.OnScreen.Max.Y, 0.5f);
            user.Resize(1280, 800);
            user.OpenView("skeleton");
            user.Choose(Model.MaleFemur);
            user.Settle();
            Assert.False(box.IsOnScreen);

            Bar.Manager.FullScreenButton();
            user.Settle();
            Assert.Equal((home, true), (Bar.OnScreen, box.IsOnScreen));

            user.Click(Bar.Manager.dissectButton);
            Bar.Manager.FullScreenButton();
            // The spotlight is entered after 3 frames, with the bar still sliding out; it must
            // turn round, and dissecting ends.
            user.Frames(3);
            Bar.Manager.EnterSpotlight();
            user.Settle();
            Assert.Equal((home, true, false), (Bar.OnScreen, box.IsOnScreen, Bar.Manager.fullScreenMode));
            Bar.AssertModes(dissects: false, selectsSeveral: false);

            Bar.Manager.FullScreenButton();
            QuickviewJSON withoutButton = ViewManager.instance.GetViewByID("skull")!;
            // This view rules out the button for hiding the menus, so launching it has to bring
            // them back, as the user would have no other way to do so.
            withoutButton.AddCustomDataKeyVal(ViewSettings.HIDE_MENU_BUTTON, false);
            user.Launch(withoutButton);
            user.Settle();
            Assert.Equal((home, false), (Bar.OnScreen, Bar.Manager.fullScreenMode));
            Assert.IsNotType<InfoBoxPositionerHideMenuState>(box.currentState);
        },
        Skeleton);

    [Fact]
    public void The_listings_name_the_objects_without_texts_children_first() => Journey.Run(user =>
    {
        SceneObject cage = user.Structure(Model.ThoracicCage);
        // The two listings are joined, so an empty result means that both are empty.
        Assert.Equal("", Bar.Manager.FindObjectsWithoutDefinitions(cage) + Bar.Manager.FindObjectsWithoutStructureLists(cage));

        user.Expect("No structure found");
        // The names consist of a name and an id, parted by a tilde. The first listing gives whole
        // names and the second the ids, each entry after a line break and the child before its
        // parent.
        var stray = new SceneObject("Stray~999998");
        _ = new SceneObject("Piece~999999", stray);
        Assert.Equal("\nPiece~999999\nStray~999998", Bar.Manager.FindObjectsWithoutDefinitions(stray));
        Assert.Equal("\n999999\n999998", Bar.Manager.FindObjectsWithoutStructureLists(stray));
    });

    /// <summary>
    /// Finds the frontal bone among the drawn structures, so it has to be called while that bone is
    /// in sight; First throws otherwise.
    /// </summary>
    private static Vector2 OnSkull(User user) =>
        user.PointOn(UtilityFunctions.getID(Model.Drawn().First(mesh => mesh.Name.Contains("Frontal bone"))));
}
