using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>Keeps the state of the menu and the current view in the settings, and brings them back at the next start.</summary>
public sealed class SaveStateManager : Manager<SaveStateManager>
{
    public const string MENU_SAVED_STATE_KEY = "menu_saved_state";
    public const string VIEW_SAVED_STATE_KEY = "view_saved_state";

    /// <summary>The start has decided whether to resume.</summary>
    public bool loaded { get; private set; }

    /// <summary>The stored view is still on its way to the screen.</summary>
    public bool IsRestoring { get; private set; }

    public static bool HasSavedState => Settings.GetText(VIEW_SAVED_STATE_KEY) != "" || Settings.GetText(MENU_SAVED_STATE_KEY) != "";

    /// <summary>Until then the screen shows the default view, which must not replace the stored one.</summary>
    private bool IsSessionUnderWay => loaded && !IsRestoring;

    public static void Reset()
    {
        Settings.SetText(MENU_SAVED_STATE_KEY, "");
        Settings.SetText(VIEW_SAVED_STATE_KEY, "");
    }

    public bool IsLoaded() => loaded;

    public void UpdateSavedMenuData(string menuSaveDataJSON)
    {
        if (loaded)
        {
            Settings.SetText(MENU_SAVED_STATE_KEY, menuSaveDataJSON);
        }
    }

    public void UpdateSavedViewData(string viewSaveDataJSON)
    {
        if (IsSessionUnderWay)
        {
            Settings.SetText(VIEW_SAVED_STATE_KEY, viewSaveDataJSON);
        }
    }

    public void Load()
    {
        MainMenuManager.Instance.LoadMenuStateFromJSONString(Settings.GetText(MENU_SAVED_STATE_KEY));
        if (Settings.GetText(VIEW_SAVED_STATE_KEY) is { Length: > 0 } view)
        {
            IsRestoring = true;
            StartRoutine(LoadView(view));
        }

        SkipLoad();
    }

    public void SkipLoad()
    {
        StartRoutine(MainMenuScreen.instance.InitializeMenu());
        loaded = true;
    }

    public void ResetAndLoad()
    {
        Reset();
        Load();
    }

    public void ResetAndSkipLoad()
    {
        Reset();
        SkipLoad();
    }

    protected override void OnFirstFrame()
    {
        MainMenuManager.Instance.onMenuStateUpdate += UpdateSavedMenuData;
        StartRoutine(ListenToViews());
    }

    // Not every change is noted as it happens: a note being typed, a scene that plays.
    protected override void OnQuit()
    {
        if (IsSessionUnderWay && Settings.GetText(VIEW_SAVED_STATE_KEY) != "")
        {
            ViewNavigationController.UpdateViewNavigatorData();
        }
    }

    /// <exception cref="FormatException">It is damaged, or was not made with this content.</exception>
    private static void Check(string stored)
    {
        QuickviewJSON view = new ViewSeriesData(stored).quickview;
        while (view.HasSubviews())
        {
            view = view.GetSubviewAtIndex(view.GetFirstSubviewIndex()) ?? throw new FormatException("A subview is missing.");
        }

        if (ContentPaths.NamesAScene(view.GetScene()) && !Resources.Exists(ContentPack.ScenePath(view.GetScene()!), ".glb"))
        {
            throw new FormatException("The stored view needs a model that this content does not have.");
        }

        if (view.GetTimeline()?.Contains('{') != true && ViewManager.instance.GetViewByID(view.GetViewID()) is null)
        {
            throw new FormatException("The stored view shows nothing.");
        }
    }

    private static void TryToResume(string stored)
    {
        try
        {
            Check(stored);
            ViewNavigationController.instance!.LoadViewSeriesData(stored);
        }
        catch (Exception error)
        {
            Log.Error($"TryIEnumeratorLoad Exception: {error.Message} A new session starts.");
            ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID(SystemLoader.DefaultViewID), launchInBackground: true);
            MainMenuScreen.instance.AnimateIn();
        }
    }

    private IEnumerator ListenToViews()
    {
        yield return Wait.Until(() => ViewNavigationController.instance?.m_currentViewSeries is not null);
        ViewNavigationController.instance!.ListenToViewSeries(UpdateSavedViewData);
    }

    private IEnumerator LoadView(string stored)
    {
        yield return Wait.Until(() =>
            SystemLoader.instance.finishedLoading && QuizManager.doneLoading && AnimationsLoader.instance.doneLoading
            && TimelineManagerFunctions.instance.initialized && !ViewManager.instance.IsLaunching);
        TryToResume(stored);
        yield return Wait.While(() => ViewManager.instance.IsLaunching);
        IsRestoring = false;
    }
}
