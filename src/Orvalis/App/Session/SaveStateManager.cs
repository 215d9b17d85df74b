using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Menus;
using Orvalis.Views;

namespace Orvalis.App;

/// <summary>Keeps the state of the menu and the visited views in the settings, and brings them back at the next start.</summary>
public sealed class SaveStateManager : Manager<SaveStateManager>
{
    public const string MENU_SAVED_STATE_KEY = "menu_saved_state";
    public const string VIEW_SAVED_STATE_KEY = "view_saved_state";

    /// <summary>The setting with the views behind the arrows. Earlier versions had none.</summary>
    public const string ViewsAroundKey = "views_around_saved_state";

    /// <summary>After the last input and the last movement.</summary>
    private const float SecondsToSettle = 0.2f;

    private Vector2 window;
    private double stirredAt;
    private bool hasStirred;

    /// <summary>The start has decided whether to resume.</summary>
    public bool loaded { get; private set; }

    /// <summary>The stored view is still on its way to the screen.</summary>
    public bool IsRestoring { get; private set; }

    /// <summary>The start has decided, and nothing stored is on its way any more. What is opened now comes in front of it.</summary>
    public bool HasSettled => loaded && !IsRestoring;

    public static bool HasSavedState => Settings.GetText(VIEW_SAVED_STATE_KEY) != "" || Settings.GetText(MENU_SAVED_STATE_KEY) != "";

    public static void Reset()
    {
        Settings.SetText(MENU_SAVED_STATE_KEY, "");
        Settings.SetText(VIEW_SAVED_STATE_KEY, "");
        Settings.SetText(ViewsAroundKey, "");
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
        // Until then the screen shows the default view, which must not replace the stored one.
        if (HasSettled)
        {
            Settings.SetText(ViewsAroundKey, ViewNavigationController.instance!.m_currentViewSeries!.ViewsAroundAsText);
            Settings.SetText(VIEW_SAVED_STATE_KEY, viewSaveDataJSON);

            // What has changed the view may go on to move the body.
            Stir();
        }
    }

    public void Load()
    {
        MainMenuManager.Instance.LoadMenuStateFromJSONString(Settings.GetText(MENU_SAVED_STATE_KEY));
        Restore(TryToResume);
        SkipLoad();
    }

    /// <summary>The start has a view of its own to show; the back arrow leads from there to the last session.</summary>
    public void LoadBehind()
    {
        Restore(PutBehind);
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

    // Not every change is noted as it happens: a note being typed, a text that is closed, a body that makes way for the box, a phone
    // that is turned.
    protected override void OnAfterUpdate()
    {
        if (InputState.HadEvents || Screen.Size != window || ViewManager.instance.IsLaunching || RoomForBody.IsBodyOnItsWay)
        {
            window = Screen.Size;
            Stir();
        }
        else if (hasStirred && Clock.Time > stirredAt + SecondsToSettle)
        {
            NoteView();
            hasStirred = false;
        }
    }

    protected override void OnQuit() => NoteView();

    private void Stir() => (hasStirred, stirredAt) = (true, Clock.Time);

    // The body that a start shows behind the menu is no session to come back to.
    private void NoteView()
    {
        if (HasSettled && Settings.GetText(VIEW_SAVED_STATE_KEY) != "")
        {
            ViewNavigationController.UpdateViewNavigatorData();
        }
    }

    /// <exception cref="FormatException">It was not made with this content.</exception>
    private static ViewSeriesData WithContent(ViewSeriesData entry)
    {
        QuickviewJSON view = entry.quickview;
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

        return entry;
    }

    /// <summary>What was written about a view that cannot be shown any more comes back on the whole body.</summary>
    private static ViewSeriesData? NoteOf(ViewSeriesData entry)
    {
        string? note = NotepadManager.KeeperIn(entry.quickview).fields.notepadData;
        if (string.IsNullOrEmpty(note))
        {
            return null;
        }

        var body = QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetViewByID(SystemLoader.DefaultViewID)!);
        NotepadManager.KeeperIn(body).fields.notepadData = note;
        return new ViewSeriesData(body);
    }

    private static void TryToResume(ViewSeriesData? current, ViewsAround around)
    {
        if (current is not null)
        {
            ViewNavigationController.instance!.Resume(current, around);
            return;
        }

        PutBehind(null, around);
        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID(SystemLoader.DefaultViewID), launchInBackground: true);
        MainMenuScreen.instance.AnimateIn();
    }

    private static void PutBehind(ViewSeriesData? current, ViewsAround around) =>
        ViewNavigationController.instance!.PutBehind(
            [.. around.Before.Append(current).Concat(around.After).OfType<ViewSeriesData>()]);

    private static ViewSeriesData? Attempt(Func<ViewSeriesData> read, string otherwise)
    {
        try
        {
            return read();
        }
        catch (Exception error)
        {
            Log.Error($"TryIEnumeratorLoad Exception: {error.Message} {otherwise}");
            return null;
        }
    }

    private IEnumerator ListenToViews()
    {
        yield return Wait.Until(() => ViewNavigationController.instance?.m_currentViewSeries is not null);
        ViewNavigationController.instance!.ListenToViewSeries(UpdateSavedViewData);
    }

    private void Restore(Action<ViewSeriesData?, ViewsAround> bringBack)
    {
        const string NewSession = "A new session starts.", PassedOver = "The arrows pass over that view.";
        if (Settings.GetText(VIEW_SAVED_STATE_KEY) is not { Length: > 0 } view)
        {
            return;
        }

        IsRestoring = true;
        string around = Settings.GetText(ViewsAroundKey);

        // Long notes and many drawings take a while to read, and the body is loading meanwhile.
        Pending<(ViewSeriesData? View, ViewsAround Around)> stored = Background.Run(() => (
            Attempt(() => new ViewSeriesData(view), NewSession),
            ViewsAround.Read(around, text => Attempt(() => new ViewSeriesData(text), PassedOver))));
        StartRoutine(Finish());

        IEnumerator Finish()
        {
            yield return stored;
            yield return Wait.Until(() =>
                SystemLoader.instance.finishedLoading && QuizManager.doneLoading && AnimationsLoader.instance.doneLoading
                && TimelineManagerFunctions.instance.initialized && !ViewManager.instance.IsLaunching);
            bringBack(
                stored.Result.View is { } entry ? Attempt(() => WithContent(entry), NewSession) ?? NoteOf(entry) : null,
                stored.Result.Around.Choose(entry => Attempt(() => WithContent(entry), PassedOver) ?? NoteOf(entry)));
            yield return Wait.While(() => ViewManager.instance.IsLaunching);
            IsRestoring = false;
        }
    }
}
