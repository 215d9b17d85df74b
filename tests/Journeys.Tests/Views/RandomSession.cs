using static Journeys.Tests.Views.Model;

namespace Journeys.Tests.Views;

/// <summary>A restless student, who uses every command that changes the model and is drawn to the awkward structures.</summary>
internal sealed class RandomSession
{
    private readonly Random random;
    private readonly List<SceneObject>[] kinds;
    private readonly (int Weight, string Name, Action Act)[] habits;
    private readonly int totalWeight;
    private SceneObject? lastTapped;
    private string detail = "";

    public RandomSession(int seed)
    {
        random = new Random(seed);
        KestruneSceneManager scenes = KestruneSceneManager.instance;
        List<SceneObject> all = scenes.GetAllRenderers().ConvertAll(renderer => renderer.Owner);
        kinds =
        [
            all,
            all.FindAll(mesh => mesh.Name.StartsWith('^')),
            all.FindAll(scenes.IsObjectInAVisibilityGroup),
            all.FindAll(mesh => scenes.GetVisibilityGroupParentObject(mesh) == mesh),
            all.FindAll(mesh => mesh.Layer != Layers.Default),
            [.. SystemLoader.instance.DuplicateStructures.Values],
        ];
        Assert.All(kinds, Assert.NotEmpty);

        habits =
        [
            (16, "tap", () => Tap()),
            (12, "tap with multi-select", () => Tap(adds: true)),
            (6, "tap for the group", () => Tap(meansGroup: true)),
            (3, "tap for one more group", () => Tap(adds: true, meansGroup: true)),
            (3, "tap to hide", () => Tap(adds: Toss(), hides: true)),
            (3, "tap to fade", () => Tap(adds: Toss(), fades: true)),
            (2, "tap beside the body", () => Selection.SelectEvent(null)),
            (7, "cycle", () => Buttons.VisibilityCycleHandler()),
            (4, "hide key", () => Buttons.HideStructureHandler()),
            (4, "fade key", () => Buttons.FadeStructureHandler()),
            (3, "hide button", () => WithSelection(Buttons.HideButton)),
            (3, "fade button", () => WithSelection(Buttons.FadeButton)),
            (4, "hide others", () => Buttons.HideOtherStructuresHandler()),
            (1, "select others", () => WithSelection(Selection.SelectOthers)),
            (2, "reveal neighbours", RevealNeighbours),
            (6, "system on", () => SwitchSystem(SystemAndRegionManager.instance.TurnSystemOn)),
            (4, "system off", () => SwitchSystem(SystemAndRegionManager.instance.TurnSystemOff)),
            (1, "show all", () => GUIFunctions.instance.ShowAllHandler()),
            (2, "other body", () => guiMenu.instance.genderButton()),
            (2, "other body as a step", SwitchBodyAsStep),
            (8, "undo", History.Undo),
            (4, "redo", History.Redo),
        ];
        totalWeight = habits.Sum(habit => habit.Weight);
    }

    private static SelectionFunctions Selection => SelectionFunctions.instance;

    private static VisibilityButtonsControl Buttons => VisibilityButtonsControl.instance!;

    /// <summary>Does one thing and says what. Mostly the next follows before the fades of this one have ended.</summary>
    public string Step()
    {
        int lot = random.Next(totalWeight);
        (_, string name, Action act) = habits.First(habit => (lot -= habit.Weight) < 0);
        detail = "";
        act();
        Frame.Run(random.Next(4) == 0 ? 1 : 1 / 60.0);
        return $"{name} {detail}";
    }

    public T OneOf<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    private static bool IsInSight(SceneObject mesh) => Looks.IsVisible(mesh) && IsOfCurrentBody(mesh);

    private static void WithSelection(Action press)
    {
        if (Selection.LastSelectedObject is not null)
        {
            press();
        }
    }

    private static void SwitchBodyAsStep()
    {
        GenderController.instance.setGender(GenderController.instance.OtherGender);
        History.RecordGenderSwap();
    }

    // What stands before the selection can be told only while the camera sees the body.
    private static void RevealNeighbours()
    {
        Camera camera = Orbit.mainCamera;
        (int mask, camera.CullingMask) = (camera.CullingMask, GenderController.instance.Masks.Camera);
        RadiusBlaster.RevealAroundSelection();
        camera.CullingMask = mask;
    }

    private bool Toss() => random.Next(2) == 0;

    private void Tap(bool adds = false, bool meansGroup = false, bool hides = false, bool fades = false)
    {
        IEnumerable<SceneObject> near = lastTapped?.Parent!.Parent!.SelfAndDescendants() ?? [];
        List<SceneObject> inSight = [.. (random.Next(3) == 0 ? near : OneOf(kinds)).Where(IsInSight)];
        if (inSight.Count == 0 && (inSight = kinds[0].FindAll(IsInSight)).Count == 0)
        {
            return;
        }

        lastTapped = OneOf(inSight);
        detail = lastTapped.Name;
        (Selection.MultiSelect, Selection.ParentSelect) = (adds, meansGroup);
        (Main_ZQ.instance.MultiHideMode, Main_ZQ.instance.MultiFadeMode) = (hides, fades);
        Selection.SelectEvent(lastTapped);

        // The key for groups is sometimes still down during the next command.
        Selection.ParentSelect &= Toss();
        Selection.MultiSelect = Main_ZQ.instance.MultiHideMode = Main_ZQ.instance.MultiFadeMode = false;
    }

    private void SwitchSystem(Action<string, string> turn)
    {
        SystemAndRegionManager index = SystemAndRegionManager.instance;
        SceneObject member = OneOf(OneOf(kinds));
        string system = OneOf(index.GetSystemsForObject(member) ?? index.GetSystems());
        string region = Toss() ? SystemAndRegionManager.FullBody : OneOf(index.GetRegionsForObject(member) ?? ["thorax"]);
        detail = $"{system} {region}";
        turn(system, region);
    }
}
