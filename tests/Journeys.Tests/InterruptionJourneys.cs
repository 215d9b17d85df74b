using Orvalis.Server;
using static Journeys.Tests.Accounts.Member;

namespace Journeys.Tests;

/// <summary>A student is in the middle of one thing when another arrives.</summary>
public sealed class InterruptionJourneys
{
    private const string Humerus = "000796", Biceps = "400631";

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_link_from_a_second_start_ends_whatever_was_going_on_and_shows_its_view_ready_for_use(bool phone)
    {
        using var data = new ScratchFolder();
        using AccountServer server = ServerIn(data.Path);
        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            user.Visit("skeleton");
            Student.Labels.CreateTag(Humerus);
            user.Settle();
            string link = "";
            SharePopups.CreateLink(() => link = Settings.GetText(guiMenu.EmailLinkKey));
            user.Until(() => link != "", atMostSeconds: 120);
            user.WaitForServer();
            Sheets.CloseAll();
            user.Settle();
            List<SceneObject> shared = Model.Drawn();

            List<string> faults = [];
            foreach ((string doing, Action begin) in Occupations(user, phone))
            {
                begin();
                user.Settle();
                SecondStart.Take(new StartOptions { Link = link });
                user.Seconds(0.2f);
                user.WaitForServer();
                user.Until(() => !ViewManager.instance.IsLaunching);
                user.Seconds(3);
                user.Keep($"link-during-{doing}{(phone ? "-phone" : "")}");
                faults.AddRange(LeftOver(shared, Humerus).Select(what => $"{doing}: {what}"));
            }

            Assert.True(faults.Count == 0, string.Join('\n', faults));
        }, Device(server.Root) with { Phone = phone });
    }

    [Fact]
    public void An_older_link_does_so_too_and_the_way_back_finds_everything_as_it_was() => Journey.Run(user =>
    {
        foreach ((string doing, Action begin) in Occupations(user, phone: false)
            .Where(each => each.Doing is "quiz" or "lab" or "definition"))
        {
            begin();
            user.Settle();
            Action assertIsBack = SeriesUser.Remember();
            AndroidShareLinkHandler.instance.handleSharedLinkReceived(
                $"orvalis://3GX_0%7C6%7C0%7C0%7C0%7C9,${Humerus},___{Humerus}");
            user.Until(() => Model.Drawn() is [_] && !ViewManager.instance.IsLaunching);
            user.Settle();
            Sheets.CloseAll();
            user.Settle();
            Assert.Equal((doing, ""), (doing, string.Join(", ", LeftOver([user.Structure(Humerus)]))));

            user.Click(SeriesUser.BackButton);
            user.Until(() => !ViewManager.instance.IsLaunching);
            user.Settle();
            assertIsBack();
        }
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_movie_plays_on_while_a_sync_fills_the_library_behind_it(bool phone)
    {
        using var data = new ScratchFolder();
        using AccountServer server = ServerIn(data.Path);
        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            ShareableContent[] items = [.. Enumerable.Range(1, 20).Select(number => NewView($"View {number}"))];
            Array.ForEach(items, item =>
                Shelf.Items.AddContentFromUserInputOrConversion(item, shouldSort: true, triggerEvent: true));
            user.WaitForServer();
            int count = Shelf.Items.NumContent();
            Array.ForEach(items, item => Shelf.Items.DeleteContentFromSyncDownload(item));

            user.OpenShelf("orvalis_movies");
            user.Watch("heartbeat");
            user.SyncNow();
            user.Seconds(0.5f);
            user.Keep(phone ? "sync-during-movie-phone" : "sync-during-movie");
            Assert.Equal((count, true, null), (Shelf.Items.NumContent(), Viewer.Player.IsActive, FrontPopup));

            user.Press(Key.Escape);
            Assert.False(Viewer.Player.IsActive);
            user.Watch("heartbeat");
        }, Device(server.Root) with { Phone = phone });
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_hidden_menus_the_info_box_is_back_whatever_has_ended_that(bool phone) => Journey.Run(user =>
    {
        void HideMenus()
        {
            if (phone)
            {
                BottomBarIPhone.instance!.FullScreenButton();
            }
            else
            {
                MainMenuScreen.instance.HideMenusButton();
            }

            user.Settle();
        }

        bool IsBoxIn() => InfoBoxPositioner.instance!.IsOnScreen;
        user.Visit("qv_action_shoulder_medial_rotation", "skeleton");
        HideMenus();
        SecondStart.Take(new StartOptions { View = "skull" });
        user.Until(() => ViewManager.instance.GetCurrentRootView()!.GetViewID() == "skull" && !ViewManager.instance.IsLaunching);
        user.Settle();
        user.Choose(UtilityFunctions.getID(Model.Drawn()[0]));
        user.Seconds(1);
        Assert.True(IsBoxIn());

        // The time bar of a movement opens the box, but not over a picture that is to be clear of it.
        HideMenus();
        SeriesUser.Series.LaunchViewSeriesDataAtIndex(1, launchInBackground: false);
        user.Until(() => !ViewManager.instance.IsLaunching);
        user.Seconds(1);
        Assert.False(IsBoxIn());
        HideMenus();
        user.Seconds(1);
        Assert.True(IsBoxIn());
    }, new StartOptions { Phone = phone });

    [Fact]
    public void A_notice_that_comes_after_a_view_was_saved_can_be_answered() => Journey.Run(user =>
    {
        user.PressSave();
        user.NameAndSave("Mine");
        DialogManager.showAlertWithTitleMessageAndButtons("", "The film is gone.", []);
        user.Settle();
        Assert.Contains("The film is gone.", user.Read());
        user.Answer("ok");
        Assert.True(Main_ZQ.instance.SafeToHandleInput());
    });

    private static IEnumerable<string> LeftOver(List<SceneObject> shared, params string[] labels) => new (string What, bool IsSo)[]
    {
        ("other structures", !shared.SequenceEqual(Model.Drawn())),
        ("other labels", !Student.Labels.Tags.Select(label => label.GetStructureID()).SequenceEqual(labels)),
        ("the quiz", Student.Quiz.IsQuizActive()),
        ("the movie", Viewer.Player.IsActive),
        ("the definition", MainButtonsControl.instance!.definitionsButton.IsOn()),
        ("the pen", !Pen.Drawings.IsOff()),
        ("the note", NotepadManager.instance!.HasOpenNotepads()),
        ("the pins", MusclePinsControl.instance.ArePinsOn()),
        ("the landmarks", GenericLandmarkManager.instance.m_isActive),
        ("the lying body", Model.Orbit.GetParentRotation() != Vector3.Zero),
        ("the index", AnatomySearchScreen.instance!.IsOpen()),
        ("a popup", FrontPopup is not null),
        ("input held back", !Main_ZQ.instance.SafeToHandleInput()),
    }.Where(each => each.IsSo).Select(each => each.What);

    private static (string Doing, Action Begin)[] Occupations(User user, bool phone) =>
    [
        ("quiz", () =>
        {
            user.Visit("quiz_skeleton");
            user.Choose("000797");
            Student.Quiz.SubmitAnswer();
        }),
        ("tour", () => user.Visit("blood_tour")),
        ("lab", () => user.Visit("lab_thigh")),
        ("definition", () =>
        {
            user.Visit("skeleton");
            user.Click(user.PointOn(Humerus));
            user.Click(MainButtonsControl.instance!.definitionsButton.Owner);
        }),
        ("section", () => user.Launch(ViewManager.instance.AllViews.First(view => view.fields.id!.StartsWith("xs_")))),
        ("action", () => user.Visit("qv_action_shoulder_medial_rotation")),
        ("landmarks", () => user.Explore(Model.MaleFemur)),
        ("pins", () => user.Explore(Biceps)),
        ("movie", () =>
        {
            user.OpenShelf("orvalis_movies");
            user.Watch("heartbeat");
        }),
        ("index", () => AnatomySearchScreen.instance!.Open()),
        ("saving", () => BeginSaving(user, phone)),
        ("leaving", () => OrvalisPopupManager.instance.OpenQuitAppWarningPopupWindow()),
        ("drawing", () =>
        {
            if (phone)
            {
                user.PressOnBar("Tools", "Annotate");
            }

            user.BeginDrawing();
            user.Drag(user.Middle, user.Middle + new Vector2(-60, 40));
            user.Press("Add Note");
            user.Type("Half a thought");
        }),
    ];

    private static void BeginSaving(User user, bool phone)
    {
        if (phone)
        {
            user.PressOnBar("Tools");
        }

        user.PressSave();
    }
}
