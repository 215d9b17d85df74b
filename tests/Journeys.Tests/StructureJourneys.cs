namespace Journeys.Tests;

public sealed class StructureJourneys
{
    private const string FullBody = SystemAndRegionManager.FullBody;

    private static SystemAndRegionManager Systems => SystemAndRegionManager.instance;

    private static BodyHighlightManager Looks => BodyHighlightManager.instance;

    [Fact]
    public void Every_system_switches_on_and_off_in_one_step_and_shared_vessels_stay_with_either() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        List<string> systems = [.. Systems.GetSystems().Where(system => system != SystemAndRegionManager.AllSystems)];
        Assert.Superset(new HashSet<string> { "skeletal", "muscular", "arteries", "veins" }, systems.ToHashSet());
        Systems.TurnSystemOff(SystemAndRegionManager.AllSystems, FullBody);
        foreach (string system in systems)
        {
            user.Settle();
            int step = HistoryManager.instance.CurrentHistoryIndex;
            Systems.TurnSystemOn(system, FullBody);
            Assert.Equal((system, SystemAndRegionManager.On), (system, Systems.GetSystemStatus(system, FullBody)));
            Systems.TurnSystemOff(system, FullBody);
            Assert.Equal((system, SystemAndRegionManager.Off), (system, Systems.GetSystemStatus(system, FullBody)));
            Assert.Equal(step + 2, HistoryManager.instance.CurrentHistoryIndex);
            Assert.NotNull(Systems.GetSpriteForSystem(system, "female"));
        }

        // These two have the pharynx in common, of which only one copy is ever drawn.
        Systems.TurnSystemOn("respiratory", FullBody);
        Assert.Equal(SystemAndRegionManager.Off, Systems.GetSystemStatus("digestive", FullBody));
        Systems.TurnSystemOn("digestive", FullBody);
        Assert.Equal(SystemAndRegionManager.On, Systems.GetSystemStatus("digestive", FullBody));

        Systems.TurnSystemOn("skeletal", "leg_l");
        Assert.Equal(SystemAndRegionManager.PartlyOn, Systems.GetSystemStatus("skeletal", FullBody));
        Assert.Equal((true, false), (Looks.IsShown(user.Structure("000854")), Looks.IsShown(user.Structure("000930"))));
        Assert.True(Systems.DoesRegionIgnoreSystem("leg_l", "digestive"));
        Assert.False(Systems.DoesRegionIgnoreSystem("leg_l", "veins"));
        Assert.Equal(["integumentary"], Systems.GetSystemsForObject(user.Structure("401565")));

        SceneObject shared = Systems.GetObjects("arteries", "thorax").First(Systems.IsObjectInMultipleSystems);
        Systems.TurnSystemOn("arteries", FullBody);
        Systems.TurnSystemOn("veins", FullBody);
        Systems.TurnSystemOff("arteries", FullBody);
        Assert.False(Looks.IsHidden(shared));
        Systems.TurnSystemOff("veins", FullBody);
        Assert.True(Looks.IsHidden(shared));
    });

    [Fact]
    public void Skin_that_was_switched_on_is_whole_after_the_body_was_switched() => Journey.Run(user =>
    {
        user.Visit("muscles_front");
        guiMenu.instance.genderButton();
        user.Settle();
        Systems.TurnSystemOn("integumentary", FullBody);
        guiMenu.instance.genderButton();
        user.Settle();
        Assert.Equal(("male", SystemAndRegionManager.On),
            (GenderController.instance.getGender(), Systems.GetSystemStatus("integumentary", FullBody)));
    });

    [Fact]
    public void A_structure_leads_to_its_views_and_its_label_is_anchored_on_it_in_every_scene() => Journey.Run(user =>
    {
        const string Sphenoid = "001142", Vomer = "400202";
        user.CloseEyes();
        SceneObject femur = user.Structure(Model.MaleFemur);
        Assert.Contains(ViewManager.instance.GetViewByID("femur"), StructureManager.GetStructureRelatedContent(femur)!);

        StructureManager.Find(Model.MaleFemur)!.fields.relatedContent = [new("gone")];
        Assert.True(StructureManager.DoesStructureHaveRelatedViews(Model.MaleFemur + "-b"));
        Assert.False(StructureManager.HasRelatedContentAvailable(femur));
        Assert.Null(StructureManager.GetStructureRelatedContent(SceneParent.instance!.Owner));

        // The second view also turns the body.
        foreach (QuickviewJSON? view in (QuickviewJSON?[])[
            ViewManager.instance.GetViewByID("exploded_skull"), QuickviewJSON.Create("{0||rotate|0|90|268}", "", "")])
        {
            user.Launch(view);
            Bounds bone = user.Structure(Vomer).Require<MeshRenderer>().Bounds;
            Vector3 anchor = StructureManager.GetStructureMeshWorldCenterPosition(Vomer, Vomer);
            Assert.True(Vector3.Distance(anchor, bone.Center) < bone.Size.Length() / 4, $"{anchor} is not on {bone}.");
        }

        Assert.Equal(Vector3.Zero, StructureManager.GetStructureMeshWorldCenterPosition(Sphenoid, Sphenoid + "-b"));
    });

    [Fact]
    public void The_glass_body_fades_in_follows_the_sex_and_fades_out() => Journey.Run(user =>
    {
        SceneRenderer.Quality = PictureQuality.Draft;
        SceneParent root = SceneParent.instance!;
        (bool Male, bool Female) Showing() => (root.maleSkin!.IsActive, root.femaleSkin!.IsActive);
        float AlphaOf(SceneObject? skin) => skin!.Require<MeshRenderer>().SharedMaterial.Color.A;

        root.StartAnimateGlassBodyIn(0.5f);
        user.Seconds(0.4f);
        Assert.Equal((false, false), Showing());
        user.Seconds(0.6f);
        Assert.Equal((true, false), Showing());
        Assert.Equal(75 / 255f, AlphaOf(root.maleSkin), 0.02f);
        user.Seconds(0.6f);
        user.Keep("glass-body");

        Settings.SetText("_zq_gender", "female");
        user.Frames(2);
        Assert.Equal(((false, true), 150 / 255f), (Showing(), AlphaOf(root.femaleSkin)));

        root.StartAnimateGlassBodyOut();
        user.Seconds(1.1f);
        Assert.Equal(((false, false), 0), (Showing(), AlphaOf(root.femaleSkin)));
    });

    [Fact]
    public void A_damaged_structure_table_is_named_and_the_start_goes_on_once_it_is_replaced()
    {
        using var copy = new ScratchFolder();
        string table = Path.Combine(copy.Path, ContentPaths.Structures("en") + ".json");
        string sound = Path.Combine(ContentPack.Locate(), ContentPaths.Structures("en") + ".json");
        CopyAllBut(new DirectoryInfo(ContentPack.Locate()), copy.Path, sound);
        File.WriteAllText(table, File.ReadAllText(sound)[..5000]);

        Journey.RunFromLaunch(
            user =>
            {
                user.Expect("structures_en");
                user.Until(() => StartTrouble.Shown is not null);
                Assert.Equal((StartProblem.Unreadable, table), (StartTrouble.Shown!.Problem, StartTrouble.Shown.Subject));

                File.Copy(sound, table, overwrite: true);
                user.WaitForStart();
                Assert.Equal("Femur, left", StructureManager.GetStructureName("000854"));
            },
            new StartOptions { ContentFolder = copy.Path });
    }

    private static void CopyAllBut(DirectoryInfo source, string target, string leftOut)
    {
        foreach (FileInfo file in source.EnumerateFiles("*", SearchOption.AllDirectories).Where(file => file.FullName != leftOut))
        {
            string copy = Path.Combine(target, Path.GetRelativePath(source.FullName, file.FullName));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            file.CopyTo(copy);
        }
    }
}
