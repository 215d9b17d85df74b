using static Journeys.Tests.InfoPanel.BoxUser;

namespace Journeys.Tests.InfoPanel;

/// <summary>The info box on a phone on its side, where its sections compete for the height.</summary>
public sealed class LowBoxJourneys
{
    private const string Humerus = "000796";

    [Fact]
    public void In_every_kind_of_view_the_box_stays_in_the_window_and_a_definition_can_be_read() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(860, 430);
        UniversalAppMaster.SetFontSize("large");
        user.Speak("de");

        void Check(string situation)
        {
            user.Settle();
            user.Keep("low-" + situation);
            Assert.True(PanelOnScreen.Y >= 0, situation + ": the box leaves the window.");
            Assert.False(DefinitionsAndDiseasesControl.instance!.IsStarved, situation + ": the text has no room.");
        }

        void Read(string situation)
        {
            Check(situation);
            user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
            Check(situation + "-definition");
            Assert.True(DefinitionsAndDiseasesControl.instance!.IsOn(), situation);
        }

        string[] views = ["skeleton", "arm_layers", "blood_tour", "lab_thigh", "xs_forearm", "qv_action_hip_abduction"];
        foreach (string view in views)
        {
            user.Visit(view);
            Choose(World.FindAll<MeshRenderer>().Where(part => part.Enabled && part.Owner.IsActiveInHierarchy)
                .Select(part => UtilityFunctions.getID(part.Owner)).First(id => id != ""));
            Read(view);
        }

        user.Launch(StructureManager.GetStructureExploreView(LeftFemur));
        user.Settle();
        GenericLandmarkManager landmarks = GenericLandmarkManager.instance;
        QuickviewJSON femur = ViewManager.instance.GetCurrentActiveView()!;
        landmarks.StartRoutine(landmarks.WaitToSelectLandmark(femur.GetLandmarkByIndex(2)!));
        Read("landmark");
    }, OnSkeleton(phone: true));

    [Fact]
    public void All_that_drawing_needs_stays_in_the_window_whatever_is_selected() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        user.Resize(854, 480);
        foreach ((string view, string size) in new[] { ("heart", "small"), ("arm_layers", "small"), ("blood_tour", "large") })
        {
            UniversalAppMaster.SetFontSize(size);
            user.Visit(view);
            Choose(World.FindAll<MeshRenderer>().Where(part => part.Enabled && part.Owner.IsActiveInHierarchy)
                .Select(part => UtilityFunctions.getID(part.Owner)).Where(id => StructureManager.Find(id) is not null)
                .MaxBy(id => StructureManager.GetStructureName(id)?.Length)!);
            Action[] modes =
                [Pen.Drawings.DetermineDrawMode, () => Pen.Drawings.EnterEditMode(null), Pen.Drawings.EnterMoveBodyModeButton];
            foreach ((int mode, Action enter) in modes.Index())
            {
                enter();
                user.Settle();
                user.Keep($"low-drawing-{view}-{mode}");
                Assert.True(PanelOnScreen.Y >= 0, $"{view}, {mode}: the box ends at {PanelOnScreen.Y}.");
            }

            Pen.Drawings.TurnAllDrawingOff();
            user.Settle();
            Assert.True(Naming.IsActive());
        }
    }, new StartOptions { Phone = true });

    [Fact]
    public void All_that_drawing_needs_is_also_there_when_it_was_begun_upright() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Choose(LeftFemur);
        Pen.Drawings.EnterEditMode(null);
        user.Settle();
        Assert.True(Naming.IsActive());
        user.Resize(854, 480);
        Assert.True(PanelOnScreen.Y >= 0 && !Naming.IsActive(), $"The box ends at {PanelOnScreen.Y}.");
        user.Resize(480, 854);
        Assert.True(Naming.IsActive());
    }, OnSkeleton(phone: true));

    [Fact]
    public void The_layers_follow_a_turn_of_the_phone_and_come_back_after_a_text() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        SubviewFunctionToggleControl layers = SubviewFunctionToggleControl.instance!;
        user.Visit("arm_layers");
        Assert.True(layers.m_buttons[0].iconToggle.Owner.IsActiveInHierarchy);
        user.Resize(860, 430);
        Assert.False(layers.m_buttons[0].iconToggle.Owner.IsActiveInHierarchy);

        user.Click(layers.functionAnimatedButton.Owner);
        Choose(Humerus);
        user.Settle();
        user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        Assert.Equal(0, layers.Owner.Rect.Height);
        user.Click(MainButtonsControl.instance.definitionsButton.Owner);
        Assert.True(layers.Owner.Rect.Height > 0 && layers.IsFunctionToggleOn());
    }, OnSkeleton(phone: true));
}
