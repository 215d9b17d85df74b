namespace Journeys.Tests;

public class SceneJourneys
{
    private const string MaleFemur = "000854", FemaleFemur = "301849", Skeleton = "000755", Skin = "001540";

    [Fact]
    public void Structures_are_known_by_name_system_layer_and_visibility() => Journey.Run(user =>
    {
        SceneObject femur = user.Structure(MaleFemur), skeleton = user.Structure(Skeleton);
        Assert.Equal(skeleton, UtilityFunctions.findSystem(femur));
        Assert.True(UtilityFunctions.isAncestor(femur, skeleton));
        Assert.True(UtilityFunctions.isAncestor(femur, Main_ZQ.instance.FullBody));
        Assert.False(UtilityFunctions.isAncestor(femur, user.Structure(Skin)));
        Assert.Equal((10, 11), (femur.Layer, user.Structure(FemaleFemur).Layer));
        Assert.DoesNotContain(
            KestruneSceneManager.instance.GetAllRenderers(), found => found.Owner.Name.StartsWith("Glass Body"));
        Assert.NotEmpty(KestruneSceneManager.instance.GetAllPermanentlyTransparentObjects());

        BodyHighlightManager looks = BodyHighlightManager.instance;
        looks.HideObject(femur, true);
        Assert.Equal((2, 0), (UtilityFunctions.findSystemVisibility(skeleton), UtilityFunctions.findGroupVisibility(skeleton)));

        // What is modelled twice is hidden only when both copies are.
        looks.HideObject(user.Structure("001255"), true);
        looks.ShowObject(user.Structure("001376"), true);
        Assert.Equal(2, UtilityFunctions.findSystemVisibility(user.Structure("001255")));
        looks.HideObject(user.Structure("001376"), true);
        Assert.Equal(0, UtilityFunctions.findSystemVisibility(user.Structure("001255")));
    });

    [Fact]
    public void An_extra_scene_answers_first_and_is_replaced_while_the_body_stays() => Journey.Run(user =>
    {
        KestruneSceneManager scenes = KestruneSceneManager.instance;
        SceneObject inBody = user.Structure(MaleFemur);
        void Load(string name, string screen)
        {
            Routine loading = scenes.StartRoutine(scenes.LoadScene(name, permanent: false, unloadOtherScenes: true));
            Assert.True(scenes.isLoading);

            // Augmented reality asks at any time, and a scene that is still loading must not be complained about.
            user.Until(() => scenes.GetAllSceneARConfigs().Count > 0 && !loading.IsRunning);
            guiMenu.instance.GoToScreenAnalytics();
            Assert.Contains($"\"{screen}\"", user.Logged.Last());
        }

        Load("femur", "Microanatomy View");
        SceneObject alone = user.Structure(MaleFemur);
        Assert.NotEqual(inBody, alone);

        Load("eye", "Microanatomy View");
        Assert.Equal(["default", "eye"], scenes.GetLoadedSceneNames());
        Assert.True(alone.IsDestroyed);

        user.Expect("../scenes/femur");
        Load("../scenes/femur", "Anatomy View");
        Assert.Equal(inBody, user.Structure(MaleFemur));
    });

    [Fact]
    public void Going_to_a_structure_shows_it_with_its_neighbours_and_a_script_leads_back() => Journey.Run(user =>
    {
        guiMenu hub = guiMenu.instance;
        string[] Drawn() =>
        [
            .. KestruneSceneManager.instance.GetAllRenderers()
                .Where(found => found.Enabled && found.Owner.Layer != Layers.Female).Select(found => found.Owner.Name),
        ];
        void Do(IEnumerator steps)
        {
            Routine routine = hub.StartRoutine(steps);
            user.Until(() => !routine.IsRunning);
            user.Settle();
        }

        string before = HistoryManager.instance.GetCurrentTimeline();
        string[] drawnBefore = Drawn();

        Do(hub.DoSensesStructureViewStuff(MaleFemur, ""));
        string[] drawnThere = Drawn();
        Assert.Equal([user.Structure(MaleFemur)], SelectionFunctions.instance.SelectedObjects);
        Assert.InRange(drawnThere.Length, 2, 40);

        user.Press(Key.H);
        user.Press(Key.Z);
        Assert.Equal(drawnThere, Drawn());

        Do(hub.ReloadSceneFromPreviousView("", before, "", false, false, 0));
        Assert.Equal(drawnBefore, Drawn());
    });
}
