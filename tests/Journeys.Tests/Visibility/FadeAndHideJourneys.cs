using static Journeys.Tests.Views.Model;
using static Journeys.Tests.Visibility.Body;

namespace Journeys.Tests.Visibility;

public class FadeAndHideJourneys
{
    private static VisibilityButtonsControl Row => VisibilityButtonsControl.instance!;

    [Fact]
    public void Keys_fade_hide_and_show_in_one_undo_step_each_and_idle_keys_keep_redo() => Journey.Run(user =>
    {
        user.OpenWith(Skeleton);
        user.Click(user.PointOn(MaleFemur));
        int selected = History.CurrentHistoryIndex;
        Assert.Equal(["faded", "hidden", "shown"], Press(Key.Space, Key.Space, Key.Space));
        Assert.Equal(selected + 3, History.CurrentHistoryIndex);
        Assert.Equal(["hidden", "faded", "shown"], Press(Key.Z, Key.Z, Key.Z));
        Assert.Equal([MaleFemur], SelectedIDs());

        // After an undo the keys go on from what is showing.
        Assert.Equal(["faded", "hidden", "faded", "shown", "hidden", "shown"], Press(Key.V, Key.H, Key.Z, Key.V, Key.H, Key.H));
        Assert.Equal(["hidden", "faded"], Press(Key.H, Key.V));
        user.CheckUndoAndRedo();

        Array.ForEach(new int[History.CurrentHistoryIndex + 1], _ => History.Undo());
        user.Settle();
        Assert.Empty(SelectedIDs());
        Press(Key.Space, Key.H, Key.V, Key.O);
        Assert.Equal(-1, History.CurrentHistoryIndex);
        Assert.True(History.ShouldRedoBeAvailable());

        string[] Press(params Key[] keys) => Array.ConvertAll(keys, key =>
        {
            user.Press(key);
            return user.LookOf(MaleFemur);
        });
    });

    [Fact]
    public void The_buttons_follow_neighbours_and_pins_that_bring_a_muscle_back() => Journey.Run(user =>
    {
        const string ExternalOblique = "400548", Infraspinatus = "400625";

        user.OpenView("muscles_front");
        user.Choose(ExternalOblique);
        user.Settle();
        user.Click(Row.hideButtons[0].Owner);
        Assert.Equal(("hidden", true), (user.LookOf(ExternalOblique), Row.hideButtons[0].IsOn()));
        user.Click(SelectedObjectInfoControl.instance!.radiusBlastButton.Owner);
        Assert.Equal(("shown", false), (user.LookOf(ExternalOblique), Row.hideButtons[0].IsOn()));

        user.OpenView("rotator_cuff");
        user.Choose(Infraspinatus);
        user.Settle();
        user.Click(Row.fadeButtons[0].Owner);
        MusclePinsControl.instance.ShowPinsForSelection();
        MusclePinsControl.instance.SelectPin(MusclePinsControl.instance.GetLoadedPinsForStructure(Infraspinatus)[0]);
        user.Settle();
        Assert.Equal(("shown", false), (user.LookOf(Infraspinatus), Row.fadeButtons[0].IsOn()));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_buttons_change_the_selection_and_show_its_state(bool phone) => Journey.Run(
        user =>
        {
            user.OpenWith(Skeleton);
            Assert.False(Row.IsOn());
            user.Choose(MaleFemur);
            user.Settle();
            Assert.Equal(["faded: Fade", "hidden: Hide", "faded: Fade", "shown: "], Click("Fade", "Hide", "Fade", "Fade"));
            Assert.Equal(["hidden: Hide", "shown: ", "faded: Fade"], Click("Hide", "Hide", "Fade"));
            user.Press(Key.Z);
            Assert.Equal("", Lit());
            user.Press(Key.LeftShift, Key.Z);
            Assert.Equal("Fade", Lit());

            SystemAndRegionManager.instance.TurnSystemOff("skeletal", SystemAndRegionManager.FullBody);
            user.Settle();
            Assert.Equal("Hide", Lit());
            user.Press(Key.Z);

            // A mixed selection lights nothing, and is then changed as a whole.
            SelectionFunctions.instance.ForceMultiSelect = true;
            SyntheticInput.MoveTo(Screen.Size * new Vector2(0.2f, 0.3f));
            user.Frames(2);
            user.Choose(Tibia);
            user.Settle();
            Assert.Equal("", Lit());
            Click("Hide");
            Assert.Equal("hidden hidden shown", user.LookOf(MaleFemur, Tibia, Humerus));
            user.CheckUndoAndRedo();

            Click("Hide", "Others");
            Assert.Equal(Drawn().Count - 2, SelectedIDs().Length);
            Click("Hide");
            Assert.Equal([user.Structure(MaleFemur), user.Structure(Tibia)], Drawn().OrderBy(mesh => mesh.Name));
            user.CheckUndoAndRedo();

            string Lit() => string.Join(' ', Row.fadeButtons.Concat(Row.hideButtons)
                .Where(button => button.IsRunning && button.IsOn()).Select(button => button.Owner.Name));

            string[] Click(params string[] names) => Array.ConvertAll(names, name =>
            {
                user.Click(Row.normalButtonSet.FindChild(name)!);
                return $"{user.LookOf(MaleFemur)}: {Lit()}";
            });
        },
        new StartOptions { Phone = phone });

    [Fact]
    public void A_view_decides_which_buttons_and_keys_there_are() => Journey.Run(user =>
    {
        user.CloseEyes();
        (string Setting, string Value, string Buttons, string Cycle)[] cases =
        [
            ("hide", "false", "Fade Others", "faded shown"),
            ("selectOthers", "false", "Fade Hide", "faded hidden"),
            ("fade", "false", "", "shown shown"),
            ("limitFadeAndHideToSystems", "muscular|skeletal", "", "shown shown"),
            ("limitFadeAndHideToSystems", "muscular|skelet", "Fade Hide Others", "faded hidden"),
        ];
        foreach ((string setting, string value, string buttons, string cycle) in cases)
        {
            var view = QuickviewJSON.Create(Script("enableRender", Tibia) + Script("select", Tibia), "", "");
            view.AddCustomDataKeyVal(setting, value);
            user.Launch(view);
            user.Settle();
            string offered = string.Join(' ', Row.Owner.GetAllInChildren<AnimatedButton>().Select(button => button.Owner.Name));
            user.Press(Key.Space);
            string first = user.LookOf(Tibia);
            user.Press(Key.Space);
            Assert.Equal((setting, value, buttons, cycle), (setting, value, offered, $"{first} {user.LookOf(Tibia)}"));
        }
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_set_fits_the_box_in_every_language_with_large_type(bool phone) => Journey.Run(
        user =>
        {
            user.CloseEyes();
            UniversalAppMaster.SetFontSize("large");
            user.Choose(MaleFemur);
            VisibilityButtonsState[] states =
            [
                .. typeof(VisibilityButtonsState).Assembly.GetTypes()
                    .Where(type => type.IsSubclassOf(typeof(VisibilityButtonsState)))
                    .Select(type => (VisibilityButtonsState)Activator.CreateInstance(type, Row)!),
            ];
            foreach (string language in Languages.All)
            {
                LocalizationManager.instance!.ChangeLanguage(language);
                user.Settle();
                foreach (VisibilityButtonsState state in states)
                {
                    Row.ForceState(state);
                    user.Frames(2);
                    Legibility.AssertWhole(Row.Owner, state.GetType().Name);
                }
            }

            // An animated change ends in the same place as a forced one.
            Row.ForceState(new VisibilityButtonsNoneState(Row));
            Row.ChangeState(new VisibilityButtonsFadeOnlyState(Row));
            user.Seconds(1);
            Assert.Equal(Row.GetDesiredHeight(), Row.Rect.Height);
            user.Click(Row.fadeOnlyButtonSet.FindChild("Fade")!);
            Assert.Equal("faded", user.LookOf(MaleFemur));
        },
        new StartOptions { Phone = phone });
}
