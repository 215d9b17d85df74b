/*
 * Follows links from the place where they are made to the view that they open: links in emails,
 * copied share links, links at the start and deep links. Apart from the journey about the very
 * first start, each one runs the program against a server in a scratch folder. Arrive waits until
 * a link has been dealt with, so it comes before the assertions about what is shown. What one run
 * leaves for the next goes through the device's data folder.
 */
using System.Text.Json.Nodes;
using MimeKit;
using Orvalis.Bench;
using Orvalis.Server;
using static Journeys.Tests.Accounts.Member;

namespace Journeys.Tests.Accounts;

public sealed class SharingJourneys
{
    private const string Humerus = "000796";

    [Fact]
    public void An_email_shows_the_view_that_its_link_opens_also_if_the_user_has_gone_on_meanwhile()
    {
        using ScratchFolder data = new();
        using AccountServer server = ServerIn(data.Path);
        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            user.Visit("skeleton");
            // The width is taken before the email is asked for. The window becomes 200 narrower
            // three frames later, so only a picture of the view as it was at the press of the
            // button has this width.
            int width = Screen.Width;
            guiMenu.instance.EmailButton();
            user.Frames(3);
            user.Resize(width - 200, 600);
            user.Until(() => Browser.LastOpened is not null);
            using var draft = MimeMessage.Load(new Uri(Browser.LastOpened!).LocalPath);
            using var picture = new MemoryStream();
            ((MimePart)draft.Attachments.Single()).Content!.DecodeTo(picture);
            Assert.Equal(width, Texture.TryDecode(picture.ToArray())!.Width);
        }, Device(server.Root));
    }

    [Fact]
    public void A_lecturer_sends_a_link_and_a_student_without_an_account_sees_her_labels_drawing_and_note()
    {
        using ScratchFolder data = new(), lecturer = new();
        using AccountServer server = ServerIn(data.Path);
        Journey.RunFromLaunch(user =>
        {
            user.StartSignedIn();
            user.Launch(ViewManager.instance.GetViewByID("skeleton"));
            user.Label(Humerus);
            user.BeginDrawing();
            user.Drag(new(150, 300), new(300, 400));
            user.Press("Draw", "Add Note");
            user.Type("User NOT found in Database");
            user.Press("Share");
            user.Keep("share-choice");
            user.Click(Sheets.FrontWindow!.Owner.GetAllInChildren<PopupDisplayButton>()[1].Owner);
            user.WaitForServer();
            user.Settle();
            // Without texts Fill leaves the fields alone, as Zip stops at the shorter list, and
            // only presses the button and waits.
            user.Fill("copy_link");
            user.Keep("share-copy");
            // The link has to outlive this run, so it goes through a file in the lecturer's data
            // folder, as the link to the tour does further down.
            File.WriteAllText(DataFolder.Resolve("link")!, Clipboard.Text);
            user.Fill("done");

            user.Press("Email");
            user.Until(() => Browser.LastOpened is not null);
            using var draft = MimeMessage.Load(new Uri(Browser.LastOpened!).LocalPath);
            Assert.Equal(("Orvalis", "1", "image/jpeg"),
                (draft.Subject, draft.Headers["X-Unsent"], draft.Attachments.Single().ContentType.MimeType));
            Assert.Contains($"<a href='{ServerAddress.Root}share/?p=orvalis&amp;t=4_", draft.HtmlBody);
            Assert.False(guiMenu.instance.tookScreenshot);
            user.Settle();
            user.Sees("email_link_copied");

            ShareableContent tour = Shelf.Items.GetAllContent()[0];
            tour.Open();
            user.Until(() => !ViewManager.instance.IsLaunching);
            SharePopups.CreateLink(() => File.WriteAllText(DataFolder.Resolve("tour")!, Settings.GetText(guiMenu.EmailLinkKey)));
            user.WaitForServer();
            // Searches the log for the ID within the link, since a line could give that away
            // without the rest. PiecesOf must be able to read the link, or Value throws.
            AssertSecret(user, Settings.GetText(guiMenu.EmailLinkKey));

            // Opened over a quiz, her tour goes by its own name.
            user.Launch(QuickviewJSON.CreateForShareableContentTour(
                "Chest", [ViewManager.instance.GetViewByID("heart")!, ViewManager.instance.GetViewByID("thorax")!]));
            Assert.Equal("Chest", TopHeaderControl.instance!.textObject.Value);
            SharePopups.CreateLink(() => { });
            user.WaitForServer();
            // The quiz takes the title away first. Otherwise "Chest" would still stand there from
            // the launch above, and the last assertion would hold even if the link opened nothing.
            user.Launch(ViewManager.instance.GetViewByID("quiz_heart"));
            AndroidShareLinkHandler.instance.handleSharedLinkReceived(Settings.GetText(guiMenu.EmailLinkKey));
            Arrive(user);
            Assert.Equal("Chest", TopHeaderControl.instance.textObject.Value);
        }, Device(server.Root, lecturer.Path));

        // The student starts without the lecturer's folder and does not sign in. The tour is the
        // link that the program is started with, and the link to the view is pasted later.
        Receive(File.ReadAllText(Path.Combine(lecturer.Path, "link")),
            Device(server.Root) with { Theme = Theme.Black, Link = File.ReadAllText(Path.Combine(lecturer.Path, "tour")) });

        static void Receive(string link, StartOptions options) => Journey.RunUsualStart(user =>
        {
            Arrive(user);
            Assert.Equal(6, ViewManager.instance.GetCurrentRootView()!.GetSubviews()!.Count);
            Assert.Equal("Pelvis: male and female", TopHeaderControl.instance!.textObject.Value);
            user.PressSave();
            Assert.Equal(PopupID.CheckSaveFromShareLinkTour, FrontPopup);
            user.Answer("cancel");

            user.OpenShelf("orvalis_tab_tours");
            user.Click(MainMenuScreen.instance.bottomBar.sharelinkButton.Owner);
            user.Fill("launch", link);
            Arrive(user);
            user.Keep("share-received");
            Assert.False(MainMenuScreen.instance.IsOpen() && Shelf.Cells.Count > 0);
            Assert.Equal("[#FFFFFFFF]User NOT found in Database", Pen.StyledNote);

            // Further right than it was drawn: here the body makes no room for the info box. And black, with a rim that shows on black.
            Screenshot seen = user.Look();
            Assert.Contains("\"000000FF\"", ViewManager.instance.GetCurrentRootView()!.fields.drawingData);
            // The line was drawn from (150, 300) to (300, 400) and so crossed the height 350 at x
            // = 225. Here it may lie further right, so each x from 200 to 459 is tried at that
            // height, and one point in the colour of the rim is enough.
            Assert.Contains(Enumerable.Range(200, 260), x => seen.IsInk(new(x, 350), StrokeLine.RimColor));
            Assert.Contains(Humerus, StructureTagManager.instance!.GetConvertedStructureTagDataListJSON());
            user.PressSave();
            user.NameAndSave("From the lecture");
            Assert.NotNull(Shelf.Items.GetElementNamed("From the lecture"));

            AndroidShareLinkHandler.instance.handleSharedLinkReceived(link);
            Arrive(user);
            AssertSecret(user, link);
            AndroidShareLinkHandler.instance.handleSharedLinkReceived("orvalis://4_ab_1_1_v1");
            Arrive(user);
            user.Sees("share_link_unknown");
            user.Answer("ok");
            // %7C is an escaped bar, so the numbers read 0|6|0|0|0|9. The old link brings a
            // warning but must be opened all the same: the structure that it names has to be the
            // only one selected.
            AndroidShareLinkHandler.instance.handleSharedLinkReceived(
                $"orvalis://3GX_0%7C6%7C0%7C0%7C0%7C9,${Humerus},___{Humerus}");
            Arrive(user);
            user.Sees("incorrect_share_link_version_old");
            Assert.False(GenderController.instance.IsGenderMale());
            Assert.Equal(user.Structure(Humerus), Assert.Single(SelectionFunctions.instance.SelectedObjects));
        }, options);

        // Users send their log to others.
        static void AssertSecret(User user, string link) => Assert.DoesNotContain(
            user.Logged, line => line.Contains(TimelineLinkFunctions.PiecesOf(link)!.Value.ShareLinkID));
    }

    [Fact]
    public void A_link_at_the_very_first_start_waits_behind_the_introduction_and_one_that_cannot_open_says_why() =>
        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            // The link is dealt with while the introduction is still in front. It must neither
            // close the introduction nor get lost: once that and the popups are gone, the view has
            // to open.
            Arrive(user);
            Assert.True(OnboardingScreenController.instance!.IsOpen());
            OnboardingScreenController.instance.Close(animate: true);
            Sheets.CloseAll();
            Arrive(user);
            Assert.False(MainMenuScreen.instance.IsOpen());
            Assert.Equal(user.Structure(Humerus), Assert.Single(Model.Drawn()));

            foreach ((string link, string textID) in new[]
                { ("hello", "share_link_broken"), ("orvalis://4_ab_1_1_v1", "share_link_needs_server") })
            {
                SecondStart.Take(new StartOptions { Link = link });
                Arrive(user);
                user.Sees(textID);
                user.Answer("ok");
            }

            Sheets.OpenLaunchShareLinkPopup();
            user.Settle();
            SyntheticInput.Type("hello");
            user.Press(Key.Return);
            user.Sees("share_link_broken");
            user.Keep("pasted-nonsense");
            // The rejected text is still in the field, so it is selected for the new link to
            // replace it.
            user.Press(Key.LeftControl, Key.A);
            SyntheticInput.Type($"orvalis://3GX_0%7C6%7C0%7C0%7C0%7C9,${Humerus}");
            user.Press(Key.Return);
            Arrive(user);
            Assert.False(GenderController.instance.IsGenderMale());
        }, new StartOptions { Link = $"orvalis://3GY_0%7C6%7C0%7C0%7C0%7C9,${Humerus}" });

    [Fact]
    public void A_deep_link_opens_each_kind_of_content_and_an_item_only_for_the_course_platform()
    {
        using var data = new ScratchFolder();
        using AccountServer server = ServerIn(data.Path);
        Journey.RunFromLaunch(user =>
        {
            // Returns the view that is current once everything has come to rest. If the link
            // opened nothing, that is the earlier view, which the refusals below rely on.
            QuickviewJSON Follow(string id)
            {
                QueryParameters.instance.Read("https://example.org/?i=" + id);
                QueryParameters.instance.LoadDeepLink();
                user.Frames(2);
                user.WaitForServer();
                user.Until(() => !ViewManager.instance.IsLaunching, atMostSeconds: 60);
                return ViewManager.instance.GetCurrentRootView()!;
            }

            user.StartSignedIn();
            user.CloseEyes();
            foreach (string kind in new[] { "xs_", "quiz_", "qv_" })
            {
                // The prefix may be found in the EntryID or in the id among the fields.
                // GetViewByID takes either, so the comparison goes through fields.id on both
                // sides.
                string id = ViewManager.instance.AllViews.SelectMany(view => new[] { view.EntryID, view.fields.id })
                    .First(one => one?.StartsWith(kind) == true)!;
                Assert.Equal(ViewManager.instance.GetViewByID(id)!.fields.id, Follow(id).fields.id);
            }

            string? before = ViewManager.instance.GetCurrentRootView()!.fields.id;
            string item = "sc_" + Shelf.Items.GetAllContent()[0].GetId();
            user.Expect("Key is invalid");
            user.Expect("param other is not recognized");
            // Each of these must leave the view as it was. The item is on the shelf, but it is
            // refused as long as the setting below is not made; after that the same ID opens the
            // tour.
            Assert.All(["animation_elbow", "qv_none", "other_1", item], id => Assert.Equal(before, Follow(id).fields.id));

            Settings.SetInt("user_accounts_with_trivorn", 1);
            QuickviewJSON tour = Follow(item);
            Assert.Equal((6, true), (tour.GetSubviews()!.Count, tour.m_launchedFromDeepLink));
            Follow("sc_" + Shelf.Items.GetAllContent()[2].GetId());
            Assert.True(NotecardDisplayUIScreen.instance!.IsOpen());
        }, Device(server.Root));
    }

    /// <summary>ORVALIS_DAMAGED=1000 gives the full count.</summary>
    [Fact]
    [Trait(Slow.Name, Slow.Value)]
    public void Damaged_links_and_payloads_leave_the_program_usable_and_the_user_signed_in()
    {
        using ScratchFolder data = new(), home = new();
        using AccountServer server = ServerIn(data.Path);
        Journey.RunFromLaunch(user =>
        {
            user.ExpectAnyComplaints();
            user.StartSignedIn();
            user.Launch(ViewManager.instance.GetViewByID("arm_layers"));
            user.Label(Humerus);
            user.BeginDrawing();
            user.Drag(new(350, 300), new(400, 350));
            user.Press("Draw", "Add Note");
            user.Type("Note");
            user.CloseEyes();
            ViewNavigationController.UpdateViewNavigatorData();
            // A real record with a label, a drawing and a note is the starting point, so that
            // damage done to it can reach the code that reads each of these.
            string record = (string)JsonNode.Parse(new ShareableContent(
                ViewNavigationController.instance!.GetCurrentViewSeriesQuickview()!, "view", "")
                    .PreparePayload(false)()!)!["contentData"]!;
            using var stranger = new FormClient(ServerAddress.Root, Email);
            stranger.LogIn().Wait();

            // The drawing gets 60 pieces of 2000 points, 120,000 in all, and has to bring up the
            // error popup.
            string piece = $$"""{"mousePoints":[{{string.Join(',', Enumerable.Repeat("{}", 2000))}}]}""";
            JsonNode scribble = JsonNode.Parse(record)!;
            scribble["fields"]!["drawingData"] =
                $$"""{"viewDrawingSeriesList":[{"drawingDataList":[{"pieces":[{{string.Join(',', Enumerable.Repeat(piece, 60))}}]}]}]}""";
            Settings.SetText(guiMenu.LinkKey, "orvalis://4_" + stranger
                .Store("8_8", new JsonObject { ["contentData"] = scribble.ToJsonString() }.ToJsonString(), "sharedView").Result.Message);
            user.WaitForServer();
            Assert.Equal(PopupID.UserAccountsShareLinkError, FrontPopup);

            // The fixed seed gives the same sequence of random numbers in each run, so a round
            // that fails can be repeated.
            var random = new Random(1);
            int count = Numbers.ParseIntOr(Environment.GetEnvironmentVariable("ORVALIS_DAMAGED"), 40);
            for (int round = 0; round < count; round++)
            {
                string payload = new JsonObject
                {
                    ["contentData"] = Damage.Inside(JsonNode.Parse(record), random)?.ToJsonString(),
                    ["thumbnailData"] = Damage.Any(random),
                    ["notecardData"] = Damage.Any(random),
                }.ToJsonString();
                // Of 40 rounds, 10 damage the text of a link: the older form in rounds 0, 8, 16
                // and so on, the newer one in 4, 12, 20. Rounds 1 and 21 store a damaged item in
                // the user's account, and the server's whole answer takes the place of the link.
                // The other 28 open a damaged shared view.
                string link = (round % 4) switch
                {
                    0 => Damage.Text(round % 8 == 0 ? "orvalis://2si005skullY_0|6|0|0|0|9,$000796"
                        : "orvalis://4_ab_1_1_v1", random),
                    1 when round % 20 == 1 =>
                        $"{stranger.Store($"9_{round}", payload, random.GetItems(["view", "tour", "notecard"], 1)[0], name: "user not found").Result}",
                    _ => "orvalis://4_" + stranger.Store($"9_{round}", payload, "sharedView").Result.Message,
                };
                Settings.SetText(guiMenu.LinkKey, link);
                user.WaitForServer();
                user.Until(() => !ViewManager.instance.IsLaunching, atMostSeconds: 120);
                Sheets.activePopupWindows.ToList().ForEach(window => window.Close(force: true));
            }

            // The sync meets the damaged items that rounds such as 1 and 21 stored in the account,
            // so they too are put to the test before the checks.
            user.SyncNow();
            Assert.True(Account.IsUserLoggedIn());
            Assert.All(Shelf.Files, name => Assert.Matches(@"^\d+_\d+(_\w+\.png)?$", name));
        }, Device(server.Root, home.Path));

        Journey.RunUsualStart(user =>
        {
            user.ExpectAnyComplaints();
            user.Launch(ViewManager.instance.GetViewByID("skeleton"));
            Assert.Contains(user.Structure(Humerus), Model.Drawn());
        }, Resuming(Device(server.Root, home.Path)));

        // Arguments are evaluated before the call, so this whole run is over before the usual
        // start begins. It leaves behind the choice to resume and a user who is signed out, and
        // hands the options back unchanged.
        static StartOptions Resuming(StartOptions options)
        {
            Journey.RunFromLaunch(_ =>
            {
                Settings.SetText(StartupScreen.ChoiceKey, StartupScreen.Resume);
                Settings.SetInt(UserAccountManager.LoggedInKey, 0);
            }, options);
            return options;
        }
    }

    /// <summary>
    /// The order matters: a link may first need an answer from the server, while IsLaunching can
    /// still be false, and only then is a view launched. The three seconds let what follows the
    /// launch come up before the screen is expected to settle.
    /// </summary>
    private static void Arrive(User user)
    {
        user.WaitForServer();
        user.Until(() => !ViewManager.instance.IsLaunching);
        user.Seconds(3);
        user.Settle();
    }
}
