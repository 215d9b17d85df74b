namespace Orvalis.Bench.Soak;

/// <summary>
/// Uses the running application at random for a long time. After each round it must come to rest; it is then brought
/// back to one and the same state, in which it must still answer, and what it holds is counted.
/// </summary>
public sealed class SoakRun
{
    private const double MinutesInARound = 3;
    private const int FewestRounds = 4;
    private const double SecondsAtAStop = 10;
    private const double MinutesToSeeAll = 60;

    private readonly Pace pace;
    private readonly RandomUser user;
    private readonly Census census = new();
    private readonly (int Width, int Height) firstSize = (Screen.Width, Screen.Height);

    private SoakRun(int seed, Pace pace) => (this.pace, user) = (pace, new RandomUser(seed, pace));

    /// <summary>The host must be open and the application begun; the first frame may be still to come.</summary>
    /// <exception cref="SoakFailure">With the seed and the last actions.</exception>
    public static void Play(SoakOptions options, TextWriter progress)
    {
        using var pace = new Pace(options.InRealTime);
        var run = new SoakRun(options.Seed, pace);
        try
        {
            run.PlayRounds(options, progress);
        }
        catch (Exception error)
        {
            string device = UniversalAppMaster.IsIPad() ? "tablet" : "phone";
            throw new SoakFailure($"""
                {(error is SoakFailure ? error.Message : error.ToString())}
                Seed {options.Seed}, {device}, {options.Minutes} minutes. The last actions:
                {string.Join('\n', run.user.LastActions)}
                """, error);
        }
    }

    private void PlayRounds(SoakOptions options, TextWriter progress)
    {
        double minutes = options.Minutes;
        Arrival.AwaitStart(pace);
        WarmUp();
        var sights = new Sights();
        var itinerary = new Itinerary(new Random(options.Seed), pace, sights);
        double nextStop = Clock.RealTime + SecondsAtAStop;
        int rounds = Math.Max(FewestRounds, (int)(minutes / MinutesInARound));
        progress.WriteLine($"{"minute",8}{"actions",9}{"pictures",10}{"undo steps",12}{Census.Heading}");
        for (int round = 1; round <= rounds; round++)
        {
            double end = Clock.RealTime + 60 * minutes / rounds;
            int longestHistory = 0;
            while (Clock.RealTime < end)
            {
                if (Clock.RealTime > nextStop)
                {
                    (string name, Action go) = itinerary.Next();
                    user.LetGo();
                    user.Note($"go to {name}");
                    itinerary.Uncover();
                    go();
                    nextStop = Clock.RealTime + SecondsAtAStop;
                }

                user.Act();
                sights.Look();
                longestHistory = Math.Max(longestHistory, HistoryManager.instance.CurrentHistoryIndex + 1);
            }

            user.LetGo();
            EndEditing();
            itinerary.LeaveWhatNeverRests();
            Rest.Await(pace);
            GoHome(itinerary);
            CheckThatTheBodyTurns();
            Rest.Await(pace);
            string done = $"{minutes * round / rounds,8:0.##}{user.ActionCount,9}{Presenter.PictureCount,10}{longestHistory,12}";
            progress.WriteLine(done + census.Take());
        }

        progress.WriteLine(sights.Summary);
        if (minutes >= MinutesToSeeAll && sights.Missed.Count > 0)
        {
            throw new SoakFailure($"Never reached: {string.Join("; ", sights.Missed)}.");
        }

        if (census.Growing().ToArray() is { Length: > 0 } growing)
        {
            throw new SoakFailure($"Memory is not flat: {string.Join("; ", growing)}.");
        }
    }

    /// <summary>
    /// Takes up at once what would otherwise come bit by bit and look like a leak: records, fonts, the menu, the rows of the index.
    /// </summary>
    private void WarmUp()
    {
        // The first content search reads the views of all structures, and they are kept.
        ViewManager.instance.StartRoutine(ViewManager.instance.ReadExploreViewsAhead());
        user.Note("warm up");
        Arrival.StartServer(pace);
        Settings.SetText(Accounts.AndroidPhotoExporter.FolderKey, DataFolder.Location);
        foreach (string language in Languages.All)
        {
            Preferences.SetLanguage(language);
            pace.Frames(4);
        }

        MainMenuScreen.instance.AnimateIn();
        foreach (MenuNode page in Itinerary.MenuPages().Where(node => node.containerType != MenuTypes.TourCreator))
        {
            MainMenuScreen.instance.MenuSelectionFromNodeName(page.Name!);
            pace.Seconds(0.2);
        }

        MainMenuScreen.instance.SetToOutState();
        var guide = new Itinerary(new Random(0), pace, new Sights());
        guide.SearchIndex();
        guide.Uncover();
    }

    // The cells of the last page stay while the menu is closed, until another page is chosen.
    private void CloseMenu()
    {
        MainMenuScreen.instance.SetToOutState();
        pace.Seconds(0.3);
        MainMenuScreen.instance.MenuSelectionFromNodeName(Itinerary.MenuPages().First().Name!);
    }

    // A caret blinks for as long as its field is being edited, and that is no fault.
    private void EndEditing()
    {
        if (Focus.IsEditingText)
        {
            Focus.Clear();
        }
    }

    private void GoHome(Itinerary itinerary)
    {
        user.Note("go back to the first view, size and choices");
        itinerary.Uncover();
        CloseMenu();
        SystemsTray.instance.Close();
        Settings.SetInt(Joystick.SettingKey, 0);
        SyntheticInput.LeaveWindow();
        Screen.Resize(firstSize.Width + 1, firstSize.Height);
        Preferences.SetLanguage(Languages.English);
        Preferences.SetTheme(Theme.White);
        Preferences.SetGender(GenderController.Male);
        UniversalAppMaster.SetFontSize(Preferences.TextSizes[0]);
        ViewManager.instance.LaunchQuickview(ViewManager.instance.GetViewByID(SystemLoader.DefaultViewID));
        pace.Seconds(0.5);

        // Last, and never in vain: the driver gives up its old pictures best in a resize that has much to draw.
        Screen.Resize(firstSize.Width, firstSize.Height);
        Rest.Await(pace);
    }

    private void CheckThatTheBodyTurns()
    {
        user.Note("turn the body");
        float before = ObjectInspectionCamera.instance.X;
        Vector2 from = Screen.Size / 2;
        SyntheticInput.MoveTo(from);
        pace.Frames();
        SyntheticInput.Press();
        for (int step = 0; step < 4; step++)
        {
            pace.Frames();
            SyntheticInput.MoveTo(from + new Vector2(40 * step, 0));
        }

        pace.Frames();
        SyntheticInput.Release();
        pace.UntilTaken();
        if (ObjectInspectionCamera.instance.X == before)
        {
            throw new SoakFailure($"The body no longer turns under a drag from {Aim.Describe(from)}.");
        }
    }
}
