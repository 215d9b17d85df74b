/*
 * Deals out stops through Next, each a name and an action that the caller runs to open one screen.
 * Stops that go through Watch run frames on the shared Pace while Sights looks on; the
 * introduction, a movie and a notecard just open and leave the frames to the caller. OnTheBody
 * gives many stops the default view as a common start. Uncover is the way back, closing what a
 * stop or chance has left open.
 */
using Stage.Tracking;

namespace Orvalis.Bench.Soak;

/// <summary>
/// Chance alone seldom gets far from the body. So now and then the run is taken to a screen, each in its turn, and left to
/// do its worst there.
/// </summary>
internal sealed class Itinerary(Random random, Pace pace, Sights sights)
{
    /// <summary>A muscle, a bone and a tooth, whose views have sections of their own.</summary>
    private static readonly string[] Explored = ["400631", "000854", "400233"];

    private readonly Queue<(string Name, Action Go)> stops = [];
    /// <summary>
    /// Raised before each sign-up, so that no two accounts of this object share a name.
    /// </summary>
    private int accounts;

    private static MainMenuScreen Menu => MainMenuScreen.instance;

    private static ViewManager Views => ViewManager.instance;

    private static OrvalisContentDrivenListManager Lists => OrvalisContentDrivenListManager.instance;

    /// <summary>Something lies over the body that has to be left first.</summary>
    public static bool IsCovered =>
        OrvalisPopupManager.instance.IsCoveringScreen || Lists.IsScreenOpen() || OnboardingScreenController.instance!.IsOpen()
        || MoviePlayer.IsOpen || NotecardDisplayUIScreen.instance!.IsOpen() || AnatomySearchScreen.instance!.IsOpen();

    public static IEnumerable<MenuNode> MenuPages() => MainMenuManager.Instance.MenuRootNode!.SelfAndDescendants()
        .Where(node => MenuTypes.IsBlock(node.childNodes.FirstOrDefault()?.containerType));

    /// <summary>Each with the lists that lead to it.</summary>
    public static IEnumerable<ContentDrivenListScreenJSON[]> ListScreens()
    {
        // Walks depth first and gives a path before those of its children: a list A with a child B
        // that has a child C gives [A], [A, B], [A, B, C]. Rows without a child list end the
        // recursion.
        static IEnumerable<ContentDrivenListScreenJSON[]> From(ContentDrivenListScreenJSON[] path) =>
            (path[^1].fields.listElements ?? []).Select(row => row.fields.childListScreen).OfType<ContentDrivenListScreenJSON>()
            .SelectMany(child => From([.. path, child])).Prepend(path);

        string[] first = [ContentPaths.SettingsScreen, ContentPaths.HelpScreen, ContentPaths.RegionPickerScreen];
        return first.SelectMany(path => From([ContentDrivenListScreenJSON.Load(path)!]));
    }

    /// <summary>Closes what lies over the body, as a user would, and leaves the room.</summary>
    public void Uncover()
    {
        // Screens can lie on one another, so each press is followed by half a second for closing
        // and a new look. Eight presses, some four seconds, bound the loop if something does not
        // answer to Escape.
        for (int presses = 0; presses < 8 && IsCovered; presses++)
        {
            SyntheticInput.Strike(Key.Escape);
            pace.Seconds(0.5);
        }

        LeaveWhatNeverRests();
    }

    /// <summary>
    /// Movie and room are left by direct calls, which work even where Escape has not closed them.
    /// The room gets half a second to go.
    /// </summary>
    public void LeaveWhatNeverRests()
    {
        if (MoviePlayer.IsOpen)
        {
            MoviePlayer.Instance!.Exit();
        }

        if (ARModeController.instance is { arModeOn: true } room)
        {
            room.TurnARModeOff();
            pace.Seconds(0.5);
        }
    }

    /// <summary>
    /// The word is typed in the second step, a second after the screen was opened, so that the
    /// screen is there to take it.
    /// </summary>
    public void SearchIndex()
    {
        Preferences.SetLanguage(Languages.English);
        OnTheBody(AnatomySearchScreen.instance!.Open, then: () => SyntheticInput.Type("vein"));
    }

    public (string Name, Action Go) Next()
    {
        // A new round is built when the last is used up, so each stop comes once a round, in an
        // order set by the seed. The last of one round may still be the first of the next.
        if (stops.Count == 0)
        {
            (string, Action)[] all = [.. Stops()];
            random.Shuffle(all);
            Array.ForEach(all, stops.Enqueue);
        }

        return stops.Dequeue();
    }

    /// <summary>
    /// The list is built at once, so the view that stands for each kind of system, interface and
    /// quiz is drawn here and may differ in the next round. The movie is drawn inside its action,
    /// when the stop is made.
    /// </summary>
    private IEnumerable<(string, Action)> Stops() =>
    [
        .. MenuPages().Select(page => ($"the page {page.Name}", (Action)(() => OpenPage(page)))),
        .. ListScreens().Select(path => ($"the list {path[^1].fields.id}", (Action)(() => OpenList(path)))),
        .. Views.AllViews.GroupBy(view => (view.GetSystem(), view.GetSubviewSelectionInterface(), view.IsQuiz()))
            .Select(kind => OneOf([.. kind])).Concat(Explored.Select(id => StructureManager.GetStructureExploreView(id)!))
            .Select(view => ($"the view {view.GetViewID()}", (Action)(() => Launch(view)))),
        ("the introduction", () => OnboardingManager.instance.activateOnboardingForTopic("first_steps", skippable: true)),
        ("a movie", () => OneOf([.. AnimationsLoader.instance.animationsList]).Watch()),
        ("a notecard", () => NotecardDisplayUIScreen.instance!.ActivateNotecardDisplay("Soak", new Texture(40, 30))),
        ("the content search", SearchContent),
        ("all structures of a search", SearchAllStructures),
        ("the index", SearchIndex),
        ("the tray", () => OnTheBody(SystemsTray.instance.Open)),
        ("drawing", () => OnTheBody(BarActions.Draw)),
        ("drawing again", () => OnTheBody(BarActions.Draw)),
        ("the joystick", () => OnTheBody(() => Settings.SetInt(Joystick.SettingKey, 1))),
        ("a note", () => OnTheBody(() => BarActions.AddNote(() => { }))),
        ("saving", () => OnTheBody(BarActions.SaveView, then: () => SyntheticInput.Strike(Key.Return))),
        ("sharing", () => OnTheBody(BarActions.OfferLink)),
        ("a pin", () => OnTheBody(() => Launch(StructureManager.GetStructureExploreView(Explored[0])!), then: SelectPin)),
        ("the room", () => OnTheBody(EnterRoom)),
        ("the account", SignIn),
    ];

    private T OneOf<T>(T[] choices) => choices[random.Next(choices.Length)];

    /// <summary>
    /// Looks after every third frame. At 60 frames a second that is each 0.05 s, so a watch of one
    /// second looks about twenty times. Time is the application's clock, so frames of no length do
    /// not shorten a watch.
    /// </summary>
    private void Watch(double seconds)
    {
        for (double end = Clock.RealTime + seconds; Clock.RealTime < end; sights.Look())
        {
            pace.Frames(3);
        }
    }

    private void Launch(QuickviewJSON view)
    {
        // The menu is put away first, so that it does not lie over the view that is launched.
        Menu.SetToOutState();
        Views.LaunchQuickview(view);
        Watch(3);
    }

    /// <summary>
    /// Starting from the default view makes a stop independent of where chance had got to. What
    /// needs the opened screen belongs in then, which runs a second later.
    /// </summary>
    private void OnTheBody(Action open, Action? then = null)
    {
        Launch(Views.GetViewByID(SystemLoader.DefaultViewID)!);
        open();
        Watch(1);
        then?.Invoke();
        Watch(1);
    }

    private void OpenPage(MenuNode page)
    {
        Menu.AnimateIn();
        Watch(0.6);
        Menu.MenuSelectionFromNodeName(page.Name!);
        Watch(0.3);
    }

    private void OpenList(ContentDrivenListScreenJSON[] path)
    {
        foreach (ContentDrivenListScreenJSON list in path)
        {
            // The front screen is read anew for each list, so that each opens from the one before
            // it, as its path demands.
            Lists.OpenListScreenWithJSON(list, Lists.FrontScreen);
            Watch(0.5);
        }
    }

    private void SearchContent()
    {
        // In most other languages the word finds nothing, and there is no list to open.
        Preferences.SetLanguage(Languages.English);
        Menu.AnimateIn();
        Watch(0.6);
        SearchScreen.instance!.AnimateIn();
        Watch(0.6);
        SyntheticInput.Type("artery");
        Watch(1);
    }

    /// <summary>
    /// Builds on the results of the content search. If no container of structures is found, nothing
    /// is expanded and the search is simply watched on.
    /// </summary>
    private void SearchAllStructures()
    {
        SearchContent();
        World.FindAll<StructureContainerElement>().FirstOrDefault()?.ExpandButton();
        Watch(1);
    }

    /// <summary>
    /// Meant as the second step of a stop: by then the explored view has had three seconds from
    /// Launch and one from OnTheBody to bring its pins.
    /// </summary>
    private static void SelectPin() => SelectionFunctions.instance.SelectEvent(
        World.FindAll<MeshRenderer>().Select(shown => shown.Owner).FirstOrDefault(PinNames.IsPin));

    private void EnterRoom()
    {
        // Chance may have walked away from the table the last time, and nothing can be placed beside it.
        if (ARModeController.instance!.Source is SimulatedRoom room)
        {
            room.Scene = new RoomScene();
        }

        SyntheticInput.Click(ARButton.instance.arModeButton.Rect.ScreenRect.Center);
        // Waits for a plane up to 100 times 0.1 s, about ten seconds. A focus square that does not
        // exist yet compares as not true, so the wait goes on. The click in the middle follows in
        // either case.
        for (int looks = 0; looks < 100 && ARModeController.instance!.arFocusSquare?.IsTargetingFoundPlane() != true; looks++)
        {
            Watch(0.1);
        }

        SyntheticInput.Click(Screen.Size / 2);
    }

    private void SignIn()
    {
        // Signing up is skipped while someone is logged in. Chance can log the user out, and then
        // the next visit makes a new account.
        if (!UserAccountManager.Instance.IsUserLoggedIn())
        {
            Arrival.SignIn($"soak{++accounts}@example.org", pace);
            Watch(2);
        }
    }
}
