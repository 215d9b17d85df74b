using static Journeys.Tests.Views.Model;

namespace Journeys.Tests.Views;

public sealed class ViewJourneys
{
    private const string FemurScript =
        "{0|1|cameraMove|0.5|-1|0|40|10|20}{0||enableRender|~000755}{0||transparent|~001160}{0||select|~000854}";

    private static ViewManager Views => ViewManager.instance;

    [Fact]
    public void A_view_with_subviews_is_announced_in_order_and_a_slow_handler_holds_up_the_rest() => Journey.Run(user =>
    {
        user.CloseEyes();
        List<string> heard = [];
        Dictionary<string, long> frames = [];
        IEnumerator Handle(string name, bool first, bool second, int waits = 0)
        {
            heard.Add($"{name}({first}, {second})");
            frames[name] = Clock.FrameCount;
            for (int i = 0; i < waits; i++)
            {
                yield return null;
            }

            Assert.True(Views.CurrentlyLoadingView());
        }

        Views.onHandleLeavingView += () => heard.Add("leaving " + Views.GetCurrentRootView()!.GetViewID());
        Views.onCleanAppForNewView += layer => heard.Add($"clean({layer})");
        Views.onPrepareForNewView += () => heard.Add("prepare");
        Views.onInitializeQuickview += (layer, isNew, _) => heard.Add($"initialise({layer}, {isNew})");
        Views.onLaunchQuickview += (a, b) => Handle("slow", a, b, waits: 10);
        Views.onLaunchQuickview += (a, b) => Handle("launch", a, b);
        Views.onFinishLaunchQuickview += (a, b) => Handle("finish", a, b);

        user.Launch(Views.GetViewByID("back_layers"));
        QuickviewJSON layers = Views.GetCurrentRootView()!;
        Assert.Equal(
            "leaving human_body; clean(0); prepare; initialise(1, True); "
                + "slow(True, True); launch(True, True); finish(True, False)",
            string.Join("; ", heard));
        Assert.Equal(10, frames["launch"] - frames["slow"]);
        Assert.Equal((0, 3), (Views.GetCurrentSubviewIndex(), Views.GetSubviewCount()));

        heard.Clear();
        Views.LaunchPreviousSubview(layers, wrap: true);
        Assert.Empty(heard);

        user.Settle();
        List<SceneObject> outermost = Drawn();
        Views.LaunchPreviousSubview(layers, wrap: true);
        user.Settle();
        Assert.Equal(
            "leaving back_layers; clean(1); prepare; initialise(1, False); "
                + "slow(True, False); launch(True, False); finish(True, False)",
            string.Join("; ", heard));
        Assert.Equal(2, Views.GetCurrentSubviewIndex());
        Assert.NotEqual(outermost, Drawn());
    });

    [Fact]
    public void After_a_view_of_one_sex_the_chosen_body_comes_back() => Journey.Run(user =>
    {
        user.CloseEyes();
        GenderController body = GenderController.instance;
        body.setGender(GenderController.Female);
        (string View, string Body)[] visits =
        [
            ("male_pelvic_organs", "male"), ("male_perineum", "male"), ("skull", "female"), ("female_perineum", "female"), ("skull", "female"),
        ];
        foreach ((string view, string shown) in visits)
        {
            user.Visit(view);
            Assert.Equal((view, shown), (view, body.getGender()));
        }
    });

    [Fact]
    public void A_views_script_sets_model_and_camera_for_either_body() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        Assert.Equal(9217, user.Camera.CullingMask);
        Assert.Equal(("male", 0), (Settings.GetText("_zq_gender"), Settings.GetInt("SettingsGenderToggled", -1)));
        user.Keep("default-view");
        QuickviewJSON view = QuickviewJSON.Create(FemurScript, "", "");
        string before = Orbit.GetCameraString();
        user.Launch(view);

        Assert.Equal(Meshes().Where(mesh => mesh.IsWithin(user.Structure(Skeleton))), Drawn());
        Assert.All(Drawn(), mesh => Assert.Equal(mesh.IsWithin(user.Structure(ThoracicCage)), Looks.IsFaded(mesh)));
        Assert.Contains(Drawn(), mesh => Looks.IsFaded(mesh) && mesh.Require<MeshRenderer>().Tint.A == 0.5f);
        Assert.Equal([MaleFemur], SelectedIDs());
        user.Seconds(0.9f);
        Assert.InRange(Orbit.X, 30, 39);
        user.Seconds(0.15f);
        Assert.Equal("{0|1|cameraMove|0.5|-1|0|40|10|20}", Orbit.GetCameraString());
        Assert.False(CameraFunctions.instance.animating);
        TimelineManagerFunctions.instance.executeKeyframeCamera(0);
        Assert.Equal(before, Orbit.GetCameraString());

        Settings.SetText("_zq_gender", "female");
        user.Frames();
        Assert.Equal(
            (10241, 2049, 1), (user.Camera.CullingMask, Orbit.mainLight.CullingMask, Settings.GetInt("SettingsGenderToggled")));
        user.Launch(view);
        Assert.Equal(user.Structure(FemaleFemur), Assert.Single(SelectionFunctions.instance.SelectedObjects));

        // What is captured from the model, rather than from its history, gives the same picture too.
        user.Settle();
        VisibilityFunctions.instance.hideObjectByID(FemaleFemur, force: true, fromOtherGender: true);
        var state = ModelState.Now();
        string captured = TimelineLinkFunctions.GenerateTimeline(includeAllScenes: false);
        user.Open("{0|1|c|0|0|0|0|0|50}{0||e|component}");
        Assert.Equal(Meshes().Count(mesh => VisibilityFunctions.CopyInUse(mesh) == mesh), Drawn().Count);
        user.Open(captured);
        Assert.Empty(state.Differences(ModelState.Now()));
        Assert.Equal("{0|1|cameraMove|0.5|-1|0|40|10|20}", Orbit.GetCameraString());

        view.AddCustomDataKeyVal(ViewSettings.LIMIT_ROTATION, true);
        user.Launch(view);
        user.Settle();
        user.Drag(user.Middle, user.Middle + new Vector2(400, 0));
        Assert.Equal(75, Orbit.X);
    });

    [Fact]
    public void A_damaged_script_from_a_link_loses_only_its_bad_items() => Journey.Run(user =>
    {
        user.CloseEyes();
        string[] bad =
        [
            "{soon||enableRender|~001599}", "{0|1|cameraMove|1|2}", "{0|1e30|cameraMove|0|0|0|0|0|9}", "{0||rotate|x|y|z}",
            "{0||select}", "{0}", "{0||zoom}", "{0||arconfig|1|2|3}", "{0||limitcamera|1}", "{0|0|cameraMove|3e38|0|0|0|0|9}",
        ];
        Array.ForEach(bad, user.Expect);
        user.Expect("no longer exists: ../../secret");
        user.Expect("../default");
        string script = $"}}{string.Concat(bad)}{{0|1|c|0|0|0|30|0|12,5}}{{0||dance|~1}}{{0||e|~../../secret}}"
            + "{0||e|Main Camera}{0||e|Femur (thigh), L#male~000854}{5||e|~000755}{0||s|~000854";
        user.Launch(QuickviewJSON.Create(script, "neither", "../default"));
        user.Settle();

        Assert.Equal([user.Structure(MaleFemur)], Drawn());
        Assert.Equal([MaleFemur], SelectedIDs());
        Assert.Equal("{0|1|cameraMove|0|0|0|30|0|12.5}", Orbit.GetCameraString());

        user.Choose(MaleFemur);
        History.Undo();
        Assert.Equal([user.Structure(MaleFemur)], Drawn());
        Assert.Equal([MaleFemur], SelectedIDs());

        // One without end is read until it is too much, and keeps nothing for moments that are never played.
        user.Expect("The rest is left out.");
        string hidden = string.Concat(
            Meshes().Select(mesh => TimelineScript.Item(TimelineScript.DisableRender, "~" + UtilityFunctions.getID(mesh))));
        string later = string.Concat(Enumerable.Range(1, 100_000).Select(second => $"{{{second}||e|~000755}}"));
        long before = GC.GetAllocatedBytesForCurrentThread();
        user.Open(hidden + "{0||e|~000854}" + later);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 400 << 20);
        Assert.Equal([user.Structure(MaleFemur)], Drawn());
    });

    [Theory]
    [InlineData("male")]
    [InlineData("female")]
    public void Every_prepared_view_shows_something_and_is_rebuilt_as_it_opened(string gender) => Journey.Run(user =>
    {
        user.CloseEyes();
        List<QuickviewJSON> ofStructures =
        [
            .. KestruneSceneManager.instance.GetLatestSceneParent()!.Owner.SelfAndDescendants()
                .Select(structure => StructureManager.GetStructureExploreView(UtilityFunctions.getID(structure)))
                .OfType<QuickviewJSON>(),
        ];
        Assert.NotEmpty(ofStructures);
        foreach (QuickviewJSON view in Views.AllViews.Concat(ofStructures.Distinct()))
        {
            GenderController.instance.setGender(gender, shouldSkipSwitch: true);
            user.Launch(view);
            Check(view.GetViewID());
            for (int i = 1; i < (view.GetSubviews()?.Count ?? 0); i++)
            {
                Views.LaunchSubview(view, i);
                user.Until(() => !Views.CurrentlyLoadingView());
                Check($"{view.GetViewID()} {i}");
            }

            Assert.Equal(view.GetGender() is { Length: > 0 } own ? own : gender, GenderController.instance.getGender());
        }

        void Check(string? name)
        {
            SceneObject scene = KestruneSceneManager.instance.GetLatestSceneParent()!.Owner;
            Assert.True(Drawn().Count > 0, $"{name} shows nothing.");
            Assert.True(Drawn().TrueForAll(mesh => mesh.IsWithin(scene)), $"{name} shows something of another scene.");
            var opened = ModelState.Now();
            History.GoToCurrentAction();
            Assert.Empty(opened.Differences(ModelState.Now()).Select(difference => $"{name}: {difference}"));
        }
    });

    [Theory]
    [InlineData("knee_joint", null, "male")]
    [InlineData(null, "female", "female")]
    [InlineData("knee_joint", "female", "female")]
    [InlineData("eye", "female", "female")]
    [InlineData("female_pelvic_organs", "male", "female")]
    public void The_program_starts_in_the_view_and_body_that_it_is_asked_for(string? view, string? gender, string shown) => Journey.Run(
        user =>
        {
            QuickviewJSON active = Views.GetCurrentActiveView()!;
            Assert.Equal(view ?? "human_body", active.GetViewID());
            Assert.Equal(shown == "male" ? 9217 : 10241, user.Camera.CullingMask);
            Assert.StartsWith(Orbit.GetCameraString(), active.GetTimeline());
            Assert.False(History.ShouldUndoBeAvailable());
            Screenshot picture = user.Look();
            Assert.Contains(Enumerable.Range(540, 200), x => picture[x, 400] != picture[200, 400]);
        },
        new StartOptions { View = view, Gender = gender });
}
