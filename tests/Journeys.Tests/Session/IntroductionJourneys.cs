/*
 * Plays the introduction's slides at a first start, from the help, after a change of version,
 * without their content and in every language. Most tests use Journey.RunRealStart, where the
 * script may write settings before user.WaitForStart lets the start go on. Where a test starts the
 * program several times, the starts share one data folder, so the settings that one leaves behind
 * decide what the next one shows. The order of those starts therefore matters.
 */
using Orvalis.Bench.Soak;
using Stage.Tests.Web;

namespace Journeys.Tests.Session;

public class IntroductionJourneys
{
    /// <summary>
    /// Looked up at each use and not stored, so the same name serves every start within a test.
    /// </summary>
    private static OnboardingScreenController Slides => OnboardingScreenController.instance!;

    private static OrvalisPopupManager Popups => OrvalisPopupManager.instance;

    [Fact]
    public void The_first_start_is_paged_by_arrows_keys_drag_and_swipe_and_the_introduction_then_stays_in_the_help()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            // A culling mask of 0 lets the camera draw nothing while the slides cover the body.
            // The mask has to return when they close.
            Assert.Equal((true, false, 0), (Slides.IsOpen(), Slides.exitButton.Owner.IsActive, user.Camera.CullingMask));
            Assert.Equal(3, Slides.Owner.GetAllInChildren<Image>().Count(image => image.Sprite is { IsVector: false }));
            Assert.False(Slides.supportButton.Owner.IsActive);
            // None of these may skip the first introduction. Had the dot led to slide 2, Left
            // would have gone back to 1 and not 0.
            user.Press(Key.Escape);
            user.Click(Slides.dotSpace.Children[2]);
            user.Press(Key.Left);
            Assert.Equal((true, 0), (Slides.IsOpen(), Slides.currentSlide));

            // Each action stands beside the slide expected after it, and each goes on from where
            // the last one ended. A drag of 200 to the right turns back, one of 25 to the left is
            // too short to turn, and a new window size keeps the slide.
            Vector2 aside = new(200, 0);
            (Action Turn, int Slide)[] turns =
            [
                (() => user.Click(Slides.rightArrowButton.Owner), 1),
                (() => user.Drag(user.Middle, user.Middle + aside), 0),
                (() => user.Drag(user.Middle, user.Middle - aside / 8), 0),
                (() => user.Press(Key.Right), 1),
                (() => Swipe(user, -aside), 2),
                (() => user.Resize(900, 1000), 2),
            ];
            foreach ((Action turn, int slide) in turns)
            {
                turn();
                // The exit appears on the last slide only, which is number 2.
                Assert.Equal((slide, slide == 2), (Slides.currentSlide, Slides.exitButton.Owner.IsActive));
                // The current slide has to begin at the left edge of the window, also after the
                // resize.
                Assert.Equal(0, Slides.slidesArea.Owner.Children[slide].Rect.ScreenRect.X, 1);
            }

            // Reaching the last slide does not yet count as having seen the introduction. The
            // setting is written only when it is left.
            Assert.False(Popups.HasActivePopups() || Settings.Has("startup_onboarding"));
            user.Click(Slides.exitButton.Owner);
            user.Frames();
            Assert.Equal((false, 1, true), (Slides.IsOpen(), Settings.GetInt("startup_onboarding"), MainMenuScreen.instance.IsOpen()));
            Assert.Equal(Layers.MaleCameraMask, user.Camera.CullingMask);
            // Kept in the shared folder for the next start, which then begins anew.
            Settings.SetText(StartupScreen.ChoiceKey, StartupScreen.StartAnew);
        }, options);

        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            Assert.False(Slides.IsOpen());
            Settings.SetText(OrvalisContentDrivenListManager.HelpSiteKey, "https://help.example/");
            MainMenuScreen.instance.SetToOutState();
            user.Click(MainMenuScreen.instance.bottomBar.helpToggle.Owner);
            user.Click(World.FindAll<Text>().Single(text => text.IsRunning && text.Value == "First steps").Owner);
            user.Click(Slides.supportButton.Owner);
            Assert.Equal("https://help.example/hc/en-us/requests/new", Browser.LastOpened);
            string camera = Model.Orbit.GetCameraString();
            // The key is held for 0.3 seconds while the slides are open. The camera's description
            // must not change, or the key would have reached the body behind them.
            SyntheticInput.Press(Key.Right);
            user.Seconds(0.3f);
            SyntheticInput.Release(Key.Right);
            // Opened from the help, the slides let a dot jump ahead and Escape close them, which
            // they refused at the first start.
            user.Click(Slides.dotSpace.Children[2]);
            Assert.Equal((2, camera), (Slides.currentSlide, Model.Orbit.GetCameraString()));
            user.Press(Key.Escape);
            user.Frames();
            Assert.Equal((false, Layers.MaleCameraMask), (Slides.IsOpen(), user.Camera.CullingMask));
            // An older version number makes the third start open with the topic "whats_new", whose
            // exit is there at once.
            Settings.SetText("last_onboarding_version", "0.0.1");
        }, options);

        Journey.RunRealStart(user =>
        {
            user.WaitForStart();
            Assert.Equal(("whats_new", true), (Slides.topicName, Slides.exitButton.Owner.IsActive));
            user.Press(Key.Return);
            Assert.False(OnboardingManager.IsOnboardingRequiredAtStartup());
        }, options);
    }

    [Fact]
    public void A_missing_introduction_is_passed_over()
    {
        using var pack = new ScratchFolder();
        PackCopy.To(pack.Path);
        // Only the copy loses its slides, so other tests still find them in the pack.
        Array.ForEach(Directory.GetFiles(Path.Combine(pack.Path, "Contentful/onboarding")), File.Delete);
        Journey.RunRealStart(user =>
        {
            user.Expect("the start goes on without it");
            user.WaitForStart();
            Assert.Equal((false, Layers.MaleCameraMask), (Slides.IsOpen(), user.Camera.CullingMask));
        }, new StartOptions { ContentFolder = pack.Path });
    }

    [Fact]
    public void With_their_addresses_set_a_slide_offers_the_mailing_list_once_and_use_leads_to_the_request_for_a_rating() =>
        Journey.RunRealStart(user =>
        {
            // Answers each request with an empty reply and keeps the requests for the checks
            // below. It lives until the script ends.
            using var server = new ScriptedServer(_ => ScriptedServer.Reply(""));
            Settings.SetText(MailingList.HostKey, server.Root);
            Settings.SetText(MailingList.PortalKey, "12");
            Settings.SetText(MailingList.FormKey, "news");
            user.WaitForStart();
            user.Press(Key.Right);
            // The second Right does not get past the slide with the form, which is number 1.
            user.Press(Key.Right);
            user.Frames(2);
            // Without a dot after the @ the address is refused. Adding ".org" at the end completes
            // it.
            SyntheticInput.Type("ada.l@example");
            user.Press(Key.Return);
            Assert.Contains(LocalizationManager.Text("enter_valid_email"), user.Read());
            Assert.Equal(1, Slides.currentSlide);
            user.Keep("sign-up");
            user.Press(Key.End);
            SyntheticInput.Type(".org");
            user.Press(Key.Return);
            user.Until(() => !WebTransfer.AnyUnderWay);
            // Exactly one request proves that the refused address was not sent. The "12" and
            // "news" in its path come from the settings above.
            string request = Assert.Single(server.Requests);
            Assert.StartsWith("POST /uploads/form/v2/12/news ", request);
            Assert.EndsWith(
                "email=ada.l%40example.org&serial_number=0&opt_in=Yes&orvalis_2017_android=True&languagepreference=English", request);

            user.Frames(2);
            Assert.Equal(2, Slides.currentSlide);
            // Left goes back to slide 1, the first Right passes it without being held there again,
            // and the second closes the slides.
            Array.ForEach([Key.Left, Key.Right, Key.Right], key => user.Press(key));
            Assert.False(Popups.HasActivePopups() || Slides.IsCovering);

            int now = AssetStoreAnalytics.getPOSIXTime();
            // A reminder set to the present moment is due. Closing it with Escape has to put the
            // next one between 15 and 16 days ahead, counted in seconds.
            Settings.SetInt(OnboardingManager.ReminderKey, now);
            OnboardingManager.instance.CheckRegisterReminder();
            user.Settle();
            user.Press(Key.Escape);
            Assert.InRange(Settings.GetInt(OnboardingManager.ReminderKey) - now, 15 * 86400, 16 * 86400);

            // The timer lies three days back and the counter stands at 24. Even so the visit to
            // the heart asks nothing, because no review page is set yet; the next visit does ask.
            Settings.SetInt(RateRegisterDialogBox.rateTimerKey, now - (3 * 86400));
            Settings.SetInt(RateRegisterDialogBox.rateCounterKey, 24);
            user.Visit("heart");
            Assert.False(Popups.HasActivePopups());
            Settings.SetText(DialogManager.ReviewPageKey, "https://example.org/review");
            user.Visit("brain");
            user.Keep("rate");
            user.Press(Key.Return);
            Assert.Equal(("https://example.org/review", false), (Browser.LastOpened, RateRegisterDialogBox.IsRateActive()));
        });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_slide_is_whole_in_every_language_theme_and_window(bool phone) => Journey.Run(user =>
    {
        (int, int)[] windows = phone ? [(480, 854), (854, 480)] : [(1280, 800), (768, 1024), (1920, 1080)];
        // The index spreads themes and font sizes over the languages without trying every
        // combination: language 4 gets theme 1 and small type, language 5 theme 2 and large.
        foreach ((int index, string language) in Languages.All.Index())
        {
            Preferences.SetLanguage(language);
            Preferences.SetTheme(Theme.All[index % 3]);
            UniversalAppMaster.SetFontSize(index % 2 == 0 ? "small" : "large");
            OnboardingManager.instance.activateOnboardingForTopic("first_steps", skippable: true);
            user.Settle();
            foreach ((int width, int height) in windows)
            {
                for (int slide = 0; slide < 3; slide++)
                {
                    Slides.GoToSlide(slide);
                    // Adding the slide's number gives each slide a window of a new size, such as
                    // 1280, 1281 and 1282.
                    Screen.Resize(width + slide, height);
                    user.Frames(3);
                    Legibility.AssertWhole(Slides.slidesArea.Owner.Children[slide], $"{width} wide");
                    Vector2 picture = Slides.slidesArea.Owner.Children[slide].GetAllInChildren<Image>()
                        .Single(image => image.Sprite is { IsVector: false }).Sprite!.Size;
                    // The phone has to get upright pictures, other windows pictures that are no
                    // taller than wide.
                    Assert.Equal(phone, picture.Y > picture.X);
                    // Keeps one picture for each window in the first three languages only: slide 0
                    // for language 0, 1 for 1 and 2 for 2.
                    if (slide == index % 3 && index < 3)
                    {
                        user.Seconds(0.3f);
                        user.Keep($"introduction-{width}-{language}");
                    }
                }
            }
        }
    }, new StartOptions { Phone = phone });

    /// <summary>
    /// Moves the finger in four equal steps with a frame before each, so that the program sees a
    /// movement and not a jump. A way of -200 is passed at -50, -100, -150 and -200.
    /// </summary>
    private static void Swipe(User user, Vector2 way)
    {
        SyntheticInput.TouchDown(0, user.Middle);
        for (int step = 1; step <= 4; step++)
        {
            user.Frames();
            SyntheticInput.TouchMove(0, user.Middle + way * step / 4);
        }

        SyntheticInput.TouchUp(0, user.Middle + way);
        user.Settle();
    }
}
