using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;

namespace Journeys.Tests.Session;

public class ResumeJourneys
{
    private const string RecordFile = "recorded.txt";

    private static string StoredView => Settings.GetText(SaveStateManager.VIEW_SAVED_STATE_KEY);

    private static string? ViewOnScreen => ViewManager.instance.GetCurrentRootView()!.GetViewID();

    private static string PlaceOfBody => Numbers.Format(new Vector3(Model.Orbit.mainCamera.LensShift, Model.Orbit.LensSpread));

    private static string Picture => $"{ViewOnScreen} {Model.Orbit.GetCameraString()} {Model.Drawn().Count} {string.Join(',', Model.SelectedIDs())}";

    [Fact]
    public void The_next_start_asks_and_loses_nothing_while_it_waits_and_a_remembered_answer_is_not_asked_for_again()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            Assert.False(OnboardingScreenController.instance!.IsOpen() || MainMenuScreen.instance.IsOpen());
            OnboardingManager.OnCloseStartupOnboarding();
            user.Drag(user.Middle, user.Middle + new Vector2(90, 20));
            user.Click(user.Middle);
            user.Press(Key.H);
            user.Click(user.Middle);
            File.WriteAllText(DataFolder.Resolve(RecordFile)!, Picture);
        }, options with { View = "heart" });

        // Left without an answer, and for longer than a start may stall.
        Journey.RunRealStart(user =>
        {
            string stored = StoredView;
            AwaitQuestion(user);
            user.Keep("question");
            SyntheticInput.MoveTo(user.Middle);
            SyntheticInput.Scroll(1);
            user.Seconds(SystemLoader.PatienceSeconds + 2);
            Assert.Equal(stored, StoredView);
        }, options);

        Journey.RunRealStart(user =>
        {
            AwaitQuestion(user);
            user.Press(Key.Return);
            user.Until(() => LoadingScreen.instance is null);
            Assert.Equal("heart", ViewOnScreen);
            user.Settle();
            Assert.Equal(File.ReadAllText(DataFolder.Resolve(RecordFile)!), Picture);
            Assert.Equal(("human_body [heart]", false), (SeriesUser.Trail(), MainMenuScreen.instance.IsOpen()));
        }, options);

        Journey.RunRealStart(user =>
        {
            AwaitQuestion(user);
            user.Press(Key.Escape);
            user.WaitForStart();
            user.Settle();
            Assert.Equal(("human_body", true), (ViewOnScreen, MainMenuScreen.instance.IsOpen()));
            Assert.Equal("human_body heart [human_body]", SeriesUser.Trail());
        }, options);

        // Sent straight to a view, it has that written down before the last session is back behind it, and may be killed in between.
        Journey.RunRealStart(user =>
        {
            user.Until(() => ViewNavigationController.instance?.m_currentViewSeries is not null);
            var written = new List<string>();
            SeriesUser.Navigation.ListenToViewSeries(_ => written.Add(StoredView + Settings.GetText(SaveStateManager.ViewsAroundKey)));
            user.WaitForStart();
            user.Settle();
            Assert.NotEmpty(written);
            Assert.All(written, session => Assert.Contains("heart", session));
        }, options with { View = "brain" });

        Journey.RunRealStart(user =>
        {
            AwaitQuestion(user);
            user.Click(OrvalisPopupManager.instance.Owner.GetInChildren<Toggle>()!.Owner);
            user.Press(Key.Escape);
            user.WaitForStart();
            Assert.Equal(("human_body", true), (ViewOnScreen, MainMenuScreen.instance.IsOpen()));
            user.Visit("brain");
        }, options);

        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            Assert.Equal(("human_body", true), (ViewOnScreen, MainMenuScreen.instance.IsOpen()));
            user.Press(Key.Escape);
            Assert.True(OrvalisPopupManager.instance.IsOpen(PopupID.QuitAppWarning));
            user.Press(Key.Escape);
            user.Frames();
            Assert.False(OrvalisPopupManager.instance.HasActivePopups());
        }, options);
    }

    [Fact]
    public void On_a_phone_the_body_stands_below_its_note_also_if_the_program_ended_while_its_user_drew()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path, Phone = true };
        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            OnboardingManager.OnCloseStartupOnboarding();
            NotepadManager.instance!.CreateNotepadBox("");
            user.Seconds(3);
            File.WriteAllText(DataFolder.Resolve(RecordFile)!, Numbers.Format(new Vector3(Model.Orbit.mainCamera.LensShift, 0)));
            user.PressOnBar("Tools", "Annotate", "Draw");
            user.Seconds(3);
            Assert.False(DrawManager.Instance.IsOff());
        }, options with { View = "head_and_neck" });

        Journey.RunRealStart(user =>
        {
            AwaitQuestion(user);
            user.Press(Key.Return);
            user.Until(() => LoadingScreen.instance is null);
            user.Seconds(3);
            Assert.Equal(File.ReadAllText(DataFolder.Resolve(RecordFile)!), Numbers.Format(new Vector3(Model.Orbit.mainCamera.LensShift, 0)));
        }, options);
    }

    [Fact]
    public void On_a_phone_on_its_side_a_slice_with_a_selected_piece_is_as_large_as_it_was()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path, Phone = true };
        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            OnboardingManager.OnCloseStartupOnboarding();
            user.Resize(480, 854);
            user.Seconds(2);
            SelectionFunctions.instance.SelectEvent(CrossSectionController.instance!.Slice!.GetAllInChildren<MeshRenderer>()
                .First(piece => piece.Owner.Name.StartsWith("Filler")).Owner);
            user.Seconds(2);
            user.Resize(854, 480);
            user.Seconds(3);
            File.WriteAllText(DataFolder.Resolve(RecordFile)!, PlaceOfBody);
        }, options with { View = "xs_knee" });

        Journey.RunRealStart(user =>
        {
            user.Resize(854, 480);
            AwaitQuestion(user);
            user.Press(Key.Return);
            user.Until(() => LoadingScreen.instance is null);
            user.Seconds(3);
            Assert.Equal(File.ReadAllText(DataFolder.Resolve(RecordFile)!), PlaceOfBody);
        }, options);
    }

    [Fact]
    public void On_an_upright_phone_a_reset_after_the_restart_shows_the_body_as_its_view_had_opened()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path, Phone = true };
        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            OnboardingManager.OnCloseStartupOnboarding();
            user.Seconds(2);
            File.WriteAllText(DataFolder.Resolve(RecordFile)!, PlaceOfBody);
            user.Tap(user.PointOn("400505"));
            user.Seconds(2);
        }, options with { View = "human_body" });

        Journey.RunRealStart(user =>
        {
            AwaitQuestion(user);
            user.Press(Key.Return);
            user.Until(() => LoadingScreen.instance is null);
            user.Seconds(3);
            string opened = File.ReadAllText(DataFolder.Resolve(RecordFile)!), left = PlaceOfBody;
            Assert.NotEqual(opened, left);
            user.Press(Key.R);
            user.Seconds(3);
            Assert.Equal(opened, PlaceOfBody);
            user.Press(Key.Z);
            user.Seconds(3);
            Assert.Equal(left, PlaceOfBody);
        }, options);
    }

    [Fact]
    public void After_the_introduction_the_question_shows_over_the_loading_screen()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunRealStart(user => user.WaitForStart(), options with { View = "heart" });
        Journey.RunRealStart(user =>
        {
            user.Until(() => OnboardingScreenController.instance is { } slides && slides.IsOpen());
            user.Settle();
            Array.ForEach([Key.Return, Key.Return, Key.Return], key => user.Press(key));
            AwaitQuestion(user);
            user.Keep("question after slides");
            Assert.InRange(LoadingScreen.instance!.Owner.SiblingIndex, 0, OrvalisPopupManager.instance.Owner.SiblingIndex - 1);
        }, options);
    }

    [Theory]
    [InlineData("""{"quickview":{"sys":{"id":"x"},"fields":{"timel""")]
    [InlineData("""{"quickview":{"fields":{"id":"of_another_program"}}}""")]
    [InlineData("""{"quickview":{"fields":{"id":"eye","scene":"../gone","timeline":"{0||select|~1}"}}}""")]
    public void A_damaged_or_foreign_state_starts_a_new_session(string stored) => Journey.RunRealStart(user =>
    {
        user.BeRegular();
        Settings.SetText(SaveStateManager.VIEW_SAVED_STATE_KEY, stored);
        Settings.SetText(SaveStateManager.MENU_SAVED_STATE_KEY, """{"menuOpen":false,"id":7}""");
        user.ExpectAnyComplaints();
        user.WaitForStart();
        Assert.Contains(user.Logged, line => line.EndsWith("A new session starts."));
        Assert.Equal(("human_body", true), (ViewOnScreen, MainMenuScreen.instance.IsOpen()));
    });

    /// <summary>ORVALIS_KILLS names another number of kills.</summary>
    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void Killed_at_random_moments_it_always_resumes_a_recorded_state_no_more_than_five_seconds_behind()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunUsualStart(user =>
        {
            RecordStates();
            user.Visit("heart");
        }, options);

        int kills = int.TryParse(Environment.GetEnvironmentVariable("ORVALIS_KILLS"), out int asked) ? asked : 3;
        for (int kill = 0; kill < kills; kill++)
        {
            Journey.RunUntilKilled(ResumeAndPlay, options, TimeSpan.FromSeconds(7 * Random.Shared.NextDouble()), atBody: false);
        }

        Journey.RunRealStart(ResumeAndCheck, options);
    }

    private static void AwaitQuestion(User user)
    {
        user.Until(() => SystemLoader.instance is { finishedLoading: true } && StartupScreen.instance.IsAsking);
        user.Settle();
    }

    private static string Digest(string state) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(state)));

    private static void Note(string digest) => File.AppendAllText(DataFolder.Resolve(RecordFile)!, $"{DateTime.UtcNow.Ticks} {digest}\n");

    private static void RecordStates() => SeriesUser.Navigation.ListenToViewSeries(state => Note(Digest(state)));

    /// <summary>The file's last line tells when the run before was last alive.</summary>
    private static void ResumeAndCheck(User user)
    {
        string stored = StoredView;
        List<(long Time, string Digest)> lines =
            [.. File.ReadLines(DataFolder.Resolve(RecordFile)!).Select(line => (long.Parse(line.Split(' ')[0]), line.Split(' ')[1]))];
        int kept = lines.FindLastIndex(line => line.Digest == Digest(stored));
        Assert.True(kept >= 0, "The stored state was never recorded.");
        Assert.All(lines.Skip(kept + 1).Where(line => line.Digest != ""),
            lost => Assert.InRange(TimeSpan.FromTicks(lines[^1].Time - lost.Time).TotalSeconds, 0, 5));
        File.Delete(DataFolder.Resolve(RecordFile)!);
        Note(Digest(stored));

        user.Until(() => SystemLoader.instance is { finishedLoading: true } && LoadingScreen.instance is null);
        RecordStates();
        Assert.Equal(new ViewSeriesData(stored).quickview.GetViewID(), ViewOnScreen);
        Note(Digest(StoredView));
    }

    private static void ResumeAndPlay(User user)
    {
        ResumeAndCheck(user);
        user.CloseEyes();
        Journey.InviteKill();
        Random random = Random.Shared;
        QuickviewJSON[] views = [.. ViewManager.instance.AllViews];
        Vector2 Somewhere() => user.Middle + new Vector2(random.Next(-150, 150), random.Next(-200, 200));
        Action[] habits =
        [
            () => ViewManager.instance.LaunchQuickview(views[random.Next(views.Length)]),
            () => SyntheticInput.Click(Somewhere()),
            () => SyntheticInput.Drag(Somewhere(), Somewhere()),
            () => SyntheticInput.Scroll(random.Next(-3, 4)),
            () => SyntheticInput.Strike(random.GetItems([Key.H, Key.V, Key.Z, Key.R], 1)),
        ];
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalMinutes < 1; Note(""))
        {
            habits[random.Next(habits.Length)]();
            user.Frames(random.Next(10, 60));
            Thread.Sleep(100);
        }
    }
}
