using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>Brings up the body and the first view, waiting on each manager's ready flag in turn.</summary>
public sealed class SystemLoader : Manager<SystemLoader>
{
    public const string DefaultViewID = "Q1TXdHABqKyS4YeyaKuqM";

    /// <summary>Logged when the first picture without the loading screen has been shown.</summary>
    public const string InSightMessage = "The body is in sight.";

    public const string ARControlsPath = "universal_assets/prefabs/ARStuff/ARControls_Android_Orvalis";

    /// <summary>After this long the user is told what the start is waiting for. The wait itself goes on.</summary>
    public const float PatienceSeconds = 20;

    /// <summary>The IDs of structures that stand in two places. Of two copies that are both shown, the first is not drawn.</summary>
    private static readonly (string, string)[] Twins =
    [
        ("001255", "001376"), // oropharynx
        ("001250", "001377"), // laryngopharynx
        ("301581", "301565"), // corniculate tubercles
        ("301580", "301566"), // cuneiform tubercles
        ("301577", "301562"), // epiglottic vallecula
        ("301579", "301563"), // piriform sinus
        ("301578", "301564"), // vestibule of larynx
        ("400289", "460040"), // thyroid cartilage
        ("400290", "460041"), // cricoid cartilage
        ("400291", "460042"), // arytenoid cartilage, left
        ("400292", "460043"), // arytenoid cartilage, right
        ("470009", "401129"), // ascending aorta: in the aorta, at the heart
        ("470010", "401130"), // aortic arch
    ];

    /// <summary>Hardly anything is drawn while loading, and each step that waits for the next frame would lose most of it.</summary>
    private const int FramesPerSecondWhileLoading = 250;

    /// <summary>In bytes. With less, the body is not damaged when it cannot be read.</summary>
    private const long LeastMemory = 700_000_000;

    private readonly Dictionary<string, SceneObject> duplicates = [];

    /// <summary>What the start is waiting for, and since when; none while it waits for a file or for nothing.</summary>
    private (string Flag, double Since)? awaited;

    /// <summary>True once the first view is up. Nothing opens a view or a link before.</summary>
    public bool finishedLoading { get; private set; }

    /// <summary>True once the first picture without the loading screen has been shown.</summary>
    public bool IsBodyInSight { get; private set; }

    /// <summary>For work that the first picture need not wait for.</summary>
    public static Wait UntilBodyIsInSight => Wait.Until(() => instance is not { IsBodyInSight: false });

    /// <summary>For a structure that is modelled twice: the ID of one copy leads to the object of the other.</summary>
    public IReadOnlyDictionary<string, SceneObject> DuplicateStructures => duplicates;

    protected override void OnCreate()
    {
        Settings.SetInt("_load_content", -1);
        Host.FrameRate = FramesPerSecondWhileLoading;
        Templates.Instantiate(ARControlsPath);
        StartRoutine(LoadDefaultScene());
    }

    protected override void OnUpdate()
    {
        // The user may take as long as they like over the slides and the question.
        if (finishedLoading && StartupScreen.instance.AwaitsUser && awaited is var (waitedFor, _))
        {
            awaited = (waitedFor, Clock.RealTime);
        }

        if (awaited is var (flag, since) && Clock.RealTime - since > PatienceSeconds)
        {
            StartTrouble.Show(StartProblem.Stalled, flag);
        }
    }

    private IEnumerator LoadDefaultScene()
    {
        string scene = AppDataRootManager.GetDefaultSceneName();
        var body = new WatchedFile(ContentPack.ScenePath(scene));
        var structures = new WatchedFile(ContentPaths.Structures(Languages.English));
        var views = new WatchedFile(ContentPaths.Quickviews);
        yield return Await("KestruneSceneManager.instance", () => KestruneSceneManager.instance.IsPresent());

        KestruneSceneManager scenes = KestruneSceneManager.instance;
        IEnumerator Load() => scenes.LoadScene(scene, permanent: true, unloadOtherScenes: false);
        yield return Await(body.Path, Load());
        yield return Insist(body, () => scenes.IsSceneLoaded(scene), Load);
        InitializeFullBodyDuplicates();
        Settings.SetInt("_zq_showSpinner", -1);

        yield return Await("StructureManager.doneLoading", () => StructureManager.doneLoading);
        yield return Insist(structures, () => StructureManager.HasStructures, ReadStructuresAgain);
        yield return Await("ARModeController.ARConfigInitialized", ARModeController.ARConfigInitialized);
        SystemAndRegionManager.instance.SetupObjectsBySystemAndRegion();

        yield return Await("ViewManager.m_initialized", () => ViewManager.instance is { m_initialized: true });
        yield return Insist(views, () => ViewManager.instance.GetViewByID(DefaultViewID) is not null, ReadViewsAgain);
        yield return Launch(DefaultViewID, isFirstViewLoaded: true);
        if (UniversalAppMaster.instance.Options.View is { } asked)
        {
            yield return Launch(asked, isFirstViewLoaded: false);
        }

        yield return Await("SaveStateManager.loaded", Finish());
        Expect(null);
    }

    private IEnumerator Finish()
    {
        OnboardingManager.instance.checkModelRendering();
        finishedLoading = true;
        OnboardingManager.instance.CheckRegisterReminder();
        LoadingScreen.instance?.BeginDestroy();
        yield return Wait.Until(() => LoadingScreen.instance is null);
        yield return Wait.EndOfFrame;
        Log.Info(InSightMessage);
        IsBodyInSight = true;
        Host.FrameRate = UniversalAppMaster.APP_FRAME_RATE_HIGH;
    }

    private IEnumerator Launch(string id, bool isFirstViewLoaded)
    {
        if (ViewManager.instance.GetViewOpeningOn(id) is not { } view)
        {
            Log.Warning($"There is no view \"{id}\"; the default view stays.");
            yield break;
        }

        yield return Await(
            "ViewManager.LaunchQuickviewAsync",
            ViewManager.instance.LaunchQuickviewAsync(view, launchInBackground: true, isFirstViewLoaded: isFirstViewLoaded));
    }

    private static IEnumerator ReadStructuresAgain()
    {
        StructureManager.LanguageChange();
        yield return Wait.Until(() => StructureManager.doneLoading);
    }

    private static IEnumerator ReadViewsAgain()
    {
        ViewManager.instance.LoadAllQuickviewData();
        yield break;
    }

    private static bool HasLittleMemory => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes < LeastMemory;

    private void InitializeFullBodyDuplicates()
    {
        foreach ((string firstID, string secondID) in Twins)
        {
            if (KestruneSceneManager.instance.GetStructureByID(secondID) is { } second
                && KestruneSceneManager.instance.GetStructureByID(firstID) is { } first)
            {
                duplicates[secondID] = first;
                duplicates[firstID] = second;
            }
        }
    }

    private void Expect(string? flag)
    {
        StartTrouble.Hide();
        awaited = flag is null ? null : (flag, Clock.RealTime);
    }

    private IEnumerator Await(string flag, Func<bool> isReady)
    {
        Expect(flag);
        yield return Wait.Until(isReady);
    }

    private IEnumerator Await(string name, IEnumerator work)
    {
        Expect(name);
        yield return work;
    }

    /// <summary>While a resource has turned out damaged: names it, and reads it again whenever it has been replaced.</summary>
    private IEnumerator Insist(WatchedFile file, Func<bool> isSound, Func<IEnumerator> readAgain)
    {
        while (!isSound())
        {
            Expect(null);
            StartTrouble.Show(HasLittleMemory ? StartProblem.NoMemory : StartProblem.Unreadable, Resources.Locate(file.Path) ?? file.Path);
            yield return file.Replacement;
            file = new WatchedFile(file.Path);
            yield return Await(file.Path, readAgain());
        }
    }

    private sealed record WatchedFile(string Path)
    {
        public Wait Replacement { get; } = ContentPack.UntilReplaced(Path);
    }
}
