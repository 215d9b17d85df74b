using static Journeys.Tests.Views.Model;

namespace Journeys.Tests.Views;

/// <summary>Each way back leads to what was there, and Escape to what lies behind.</summary>
public sealed class WayBackJourneys
{
    private const string Heart = "000697";

    private static bool IsMale => GenderController.instance.IsGenderMale();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Escape_closes_what_is_in_front_before_it_undoes_anything(bool phone) => Journey.Run(user =>
    {
        user.Visit("skeleton");
        user.Choose(MaleFemur);
        int steps = History.CurrentHistoryIndex;
        (string Name, Action Open, Func<bool> IsOpen)[] layers =
        [
            ("the tray", SystemsTray.instance.Open, SystemsTray.instance.IsOpen),
            ("hidden menus", ToggleMenus, () => UIBarManager.instance?.fullScreenMode ?? BottomBarIPhone.instance.inFullScreenMode),
            ("placing a drawing", BarActions.Draw, () => !Pen.Drawings.IsOff()),
        ];
        foreach ((string name, Action open, Func<bool> isOpen) in layers)
        {
            open();
            user.Settle();
            Assert.True(isOpen(), name);
            user.Press(Key.Escape);
            Assert.False(isOpen(), name);
            Assert.Equal((steps, "human_body [skeleton]"), (History.CurrentHistoryIndex, SeriesUser.Trail()));
        }

        BarActions.Draw();
        user.Settle();
        user.ConfirmPlane();
        user.Press(Key.Escape);
        Assert.True(Pen.Drawings.IsOff());

        // Of two popups one goes, and an alert beside them takes no click.
        OrvalisPopupManager popups = OrvalisPopupManager.instance;
        bool isTapped = false;
        SlidingAlertManager.instance.StartRoutine(SlidingAlertManager.instance.FavoriteSavedAlert("Ribs", () => isTapped = true));
        user.Seconds(1);
        popups.Ask(PopupID.QuitAppWarning, "save_view", "save_view", PopupAnswer.Cancel);
        popups.Ask(PopupID.CreateTour, "save_view", "save_view", PopupAnswer.Cancel);
        user.Seconds(1);
        user.Click(SlidingAlertManager.instance.currentAlert!.Owner);
        Assert.False(isTapped);
        user.Press(Key.Escape);
        Assert.Equal([PopupID.QuitAppWarning], popups.openPopupIDs);
        user.Press(Key.Escape);
        Assert.Equal(steps, History.CurrentHistoryIndex);
    }, new StartOptions { Phone = phone });

    [Fact]
    public void To_climb_to_the_whole_leaves_the_dissection_as_it_is() => Journey.Run(user =>
    {
        user.Visit("heart");
        SceneObject wall = Drawn().First(part => part.IsWithin(user.Structure(Heart)) && !part.Name.StartsWith('^'));
        SceneObject other = Drawn().Last(part => part.IsWithin(user.Structure(Heart)) && !part.Name.StartsWith('^'));
        user.Choose(UtilityFunctions.getID(wall));
        user.Press(Key.H);
        user.Choose(UtilityFunctions.getID(other));
        user.Settle();
        HashSet<SceneObject> dissected = [.. Drawn()];
        SelectedObjectInfoControl names = SelectedObjectInfoControl.instance!;
        user.Click(names.breadcrumbArrow);
        names.breadcrumbObjects.Find(row => row.objID == Heart)!.ButtonPress();
        user.Settle();
        Assert.Equal(Heart, BoxUser.SelectedID);
        Assert.True(dissected.SetEquals(Drawn()));

        // Nor do fading and hiding the whole bring back what was taken out of it.
        foreach (Key key in new[] { Key.V, Key.V, Key.H, Key.H })
        {
            user.Press(key);
            Assert.DoesNotContain(wall, Drawn());
        }

        Assert.True(dissected.SetEquals(Drawn()));
        user.Press(Key.Z);
        user.Press(Key.Z);
        Assert.True(dissected.SetEquals(Drawn()));
    });

    [Fact]
    public void The_body_that_was_chosen_stays_from_layer_to_layer() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Visit("layers");
        void Step(int layer)
        {
            ViewManager.instance.LaunchSubview(ViewManager.instance.GetActiveSubviewParent(), layer);
            user.Settle();
        }

        Step(3);
        Step(0);
        OrvalisContentDrivenListManager.instance.SettingsChangeGenderToggle();
        user.Settle();
        foreach (int layer in new[] { 3, 0, 2 })
        {
            Step(layer);
            Assert.False(IsMale);
        }

        user.Visit("heart");
        OrvalisContentDrivenListManager.instance.SettingsChangeGenderToggle();
        user.Settle();
        user.Click(SeriesUser.BackButton);
        Assert.False(IsMale);
    });

    [Fact]
    public void Undo_flies_back_from_a_double_click_and_takes_one_step_for_a_change_of_body() => Journey.Run(user =>
    {
        user.Visit("skeleton");
        user.Choose(MaleFemur);
        user.Settle();
        string far = Orbit.GetCameraString();
        CameraFunctions.instance.CenterOnStructure(user.Structure(MaleFemur));
        user.Settle();
        Assert.NotEqual(far, Orbit.GetCameraString());
        user.Press(Key.Z);
        Assert.Equal((far, MaleFemur), (Orbit.GetCameraString(), Assert.Single(SelectedIDs())));

        // The other body has no prostate: it can stay selected no longer.
        user.Open(string.Concat(((string[])[Prostate, Skeleton]).Select(id => TimelineScript.Item(TimelineScript.EnableRender, "~" + id))));
        SelectionFunctions.instance.selectParent(user.Structure(Prostate));
        History.RecordEvent(toSelect: Prostate, isDeselectAll: true);
        string[] selected = SelectedIDs();
        Assert.NotEmpty(selected);
        int steps = History.CurrentHistoryIndex;
        OrvalisContentDrivenListManager.instance.SettingsChangeGenderToggle();
        user.Settle();
        Assert.Empty(SelectedIDs());
        Assert.Equal(steps + 1, History.CurrentHistoryIndex);
        user.Press(Key.Z);
        Assert.True(IsMale);
        Assert.Equal(selected, SelectedIDs());
    });

    private static void ToggleMenus()
    {
        if (UIBarManager.instance is not null)
        {
            MainMenuScreen.instance.HideMenusButton();
        }
        else
        {
            BottomBarIPhone.instance.FullScreenToggle(fromButton: true);
        }
    }
}
