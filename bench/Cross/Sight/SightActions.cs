namespace Orvalis.Bench.Cross;

/// <summary>Each way there is to ask for something. Whoever asks has to see it afterwards.</summary>
internal sealed class SightActions : IActions
{
    public const string Show = "ask Find to show", Search = "ask Search for", Isolate = "ask to isolate", Explore = "ask to explore",
        Landmark = "ask for the landmark", Wheel = "turn the wheel at";

    private const int Notches = 40, FramesOfRest = 60;

    /// <summary>A place beside the model and one on it, in most views.</summary>
    private static readonly string[] Places = ["0.45 0.5", "0.15 0.3"];

    private static readonly string[] Vowels = ["a", "e", "i", "o", "u"];

    private string[] landmarks = [];

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        var sight = new Sight(user);
        void ExpectToSee(string id) => sight.Expect(KestruneSceneManager.instance.GetStructureByID(id)!);

        return !Sight.IsOn ? [] :
        [
            new(Show, () => PatientUser.CanPress(SearchActions.FindButton) ? BodyStructures() : [], id =>
            {
                StructureVisit.GoTo(id, GenderController.instance.getGender());
                ExpectToSee(id);
            }),
            new(Search, BodyStructures, id =>
            {
                SearchFor(id);
                ExpectToSee(id);
            }),
            new(Isolate, BodyStructures, id =>
            {
                SearchFor(id);
                ExpectToSee(id);
                user.Press(MainButtonsControl.instance!.isolateButton.Owner);
                ExpectToSee(id);
                if (Sight.CanJudge && !FitsInWindow(KestruneSceneManager.instance.GetStructureByID(id)!))
                {
                    user.Complain([$"\"{NameOf(id)}\" was isolated and reaches out of the window"]);
                }
            }),
            new(Explore, () => BodyStructures().Where(StructureManager.DoesStructureHaveExploreView), id =>
            {
                SearchFor(id);
                user.Rest();
                user.Press(MainButtonsControl.instance!.detailsButton.Owner);
                user.Rest();

                // A typical rib stands for most ribs, and a muscle for its openings. The pages of a man's bone show a woman's too.
                bool hasOwnPages = ViewManager.instance.GetCurrentRootView()!.HasSubviews();
                string tracked = ViewManager.instance.GetTrackedStructureObjectID()!;
                ExpectToSee(hasOwnPages && !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(tracked) ? tracked : id);
            }),
            new(Landmark, () => PatientUser.MayTouchBody ? Landmarks() : [], place =>
            {
                string[] parts = place.Split(' ');
                ViewManager.instance.LaunchQuickview(new ExploreStructureContent(parts[1], parts[0]).GetContentQuickview());
                user.Rest();
                if (Sight.CanJudge && !sight.ShowsLandmark())
                {
                    user.Complain([$"the landmark \"{GenericLandmarkManager.instance.GetCurrentLandmarkName()}\" is out of sight"]);
                }
            }),
            new(Wheel, () => PatientUser.MayTouchBody && ModelInSight.IsInWindow(ObjectInspectionCamera.instance.mainCamera) ? Places : [],
                place => TurnWheel(user, Screen.Size * Read(place))),
        ];
    }

    // The search screen, from which people come here, closes what has slid in.
    private static void SearchFor(string id)
    {
        SlidingAlertManager.instance?.DestroyCurrentAlert();
        ViewManager.instance.LaunchQuickview(QuickviewJSON.CreateForStructureView(id, ""));
    }

    private static string NameOf(string id) => KestruneSceneManager.instance.GetStructureByID(id)?.Name ?? id;

    private static Vector2 Read(string place) => new([.. place.Split(' ').Select(share => Numbers.ParseOr(share, 0f))]);

    /// <summary>All that can be found in the body on screen.</summary>
    public static IEnumerable<string> BodyStructures() =>
        PatientUser.MayTouchBody && KestruneSceneManager.instance.OnlyDefaultScenesLoaded()
            ? StructureManager.GetAllStructureIDs().Where(id => KestruneSceneManager.instance.GetStructureByID(id) is { } structure
                && structure.GetAllInChildren<MeshRenderer>().Any()
                && !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(id))
            : [];

    private static bool FitsInWindow(SceneObject structure)
    {
        Camera camera = ObjectInspectionCamera.instance.mainCamera;
        var window = new Rect(-2, -2, Screen.Width + 4, Screen.Height + 4);
        SceneObject shown = VisibilityFunctions.CopyInUse(structure);
        return ModelInSight.Structures().Where(part => part.IsWithin(shown)).All(part => part.Require<MeshRenderer>().Mesh!.Positions
            .All(vertex => window.Contains(camera.WorldToScreenPoint(part.PointToWorld(vertex)).AsVector2())));
    }

    private static void TurnWheel(PatientUser user, Vector2 place)
    {
        // A thin nerve may lie between the points at which it asks.
        bool canTell = PatientUser.StructuresInSight().Count > 0;
        SyntheticInput.MoveTo(place);
        user.Frames(2);
        for (int notch = 0; notch < Notches; notch++)
        {
            SyntheticInput.Scroll(1);
            user.Frames();
        }

        // The application takes the wheel for at rest after a second, and only then looks which labels are covered.
        user.Frames(FramesOfRest);
        user.Rest();
        if (canTell && Sight.CanJudge && PatientUser.StructuresInSight().Count == 0)
        {
            user.Complain(["the wheel leads through the model into emptiness"]);
        }
    }

    private string[] Landmarks() => landmarks is [_, ..] ? landmarks : landmarks =
    [
        .. Vowels.SelectMany(GenericLandmarkManager.Search).Where(found => found.system.Contains('|'))
            .Select(found => $"{found.id} {found.system}").Distinct().Order(StringComparer.Ordinal),
    ];
}
