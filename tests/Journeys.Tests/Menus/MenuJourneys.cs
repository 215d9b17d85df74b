/*
 * Tests of the main menu, which drive a started app through simulated wheel, mouse, touch and keys
 * and then read the menu's state. The body of a test is a callback that Journey runs with a user.
 * The helpers of MenuUser supply the current page, its cells and the open levels and look them up
 * anew at each use, so they follow a change of tab. Input sent straight through SyntheticInput
 * needs its own wait afterwards, which lets a test time a slide.
 */
using System.Text.Json.Nodes;
using static Journeys.Tests.Menus.MenuUser;

namespace Journeys.Tests.Menus;

public sealed class MenuJourneys
{
    private static SingleRowAssetContainerElement Row => Page.Owner.GetInChildren<SingleRowAssetContainerElement>()!;

    private static string ViewName => Menu.bottomBar.ViewName!.Value;

    /// <summary>
    /// Three starts share one data folder: the first leaves the page scrolled, the second finds it
    /// so and leaves another tab and a closed menu, the third finds those. The order of the starts
    /// is therefore part of the test.
    /// </summary>
    [Fact]
    public void The_menu_covers_a_first_start_and_the_next_start_finds_it_as_it_was_left()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunUsualStart(user =>
        {
            Assert.Equal((true, false), (Menu.IsOpen(), user.Camera.Enabled));
            Assert.Equal(["orvalis_regions", "orvalis_regions_body"], Levels);
            Assert.Equal("1. The human body", Cells[0].title.Value);
            Assert.All(Cells.Where(cell => cell.withinBounds), cell => Assert.NotNull(cell.image.Sprite));
            Assert.Equal(-115, Menu.bottomBar.settingsButton.Rect.AnchoredPosition.X);
            user.Keep("menu");

            user.TurnWheel(user.Middle, -30);
            // The row's place is read only after the page has been scrolled, since that moves the
            // row on the screen. The page ends at position 0, its bottom, and the row at 1.
            user.TurnWheel(Row.Rect.ScreenRect.Center, 0, notchesRight: 30);
            Assert.Equal(1, Row.m_scrollRect.HorizontalNormalizedPosition, 2);
        }, options);

        Journey.RunUsualStart(user =>
        {
            Assert.Equal(0, Page.scrollRect.VerticalNormalizedPosition, 2);
            Assert.Equal(1, Row.m_scrollRect.HorizontalNormalizedPosition, 2);

            user.GoTo("orvalis_systems");
            Assert.Equal(["orvalis_systems", "orvalis_systems_all"], Levels);
            Assert.Contains("\"currentChild\":\"orvalis_systems\"", Settings.GetText(SaveStateManager.MENU_SAVED_STATE_KEY));

            SyntheticInput.Click(user.Find("Close Menu").Rect.ScreenRect.Center);
            // First the beginning of the slide is awaited and then its end, so the clock measures
            // the slide alone: half a second, give or take 0.05.
            user.Until(Menu.IsAnimating);
            float start = Clock.Time;
            user.Until(() => !Menu.IsAnimating());
            Assert.Equal(0.5f, Clock.Time - start, 0.05f);
            user.Settle();
            // The closed menu is pushed up by the window's height less the bar's, which leaves the
            // bar in sight along the top edge. With a height of 800 and a bar of 60 that is 740.
            Assert.Equal(ScalingManager.ScaledScreenHeight - Menu.GetBottomBarHeight(), Menu.Rect.AnchoredPosition.Y);
            Assert.Equal((-215, true), (Menu.bottomBar.settingsButton.Rect.AnchoredPosition.X, user.Camera.Enabled));
        }, options);

        Journey.RunUsualStart(user =>
        {
            Assert.False(Menu.IsOpen());
            user.Click(user.Find("Menu"));
            Assert.Equal(["orvalis_systems", "orvalis_systems_all"], Levels);
            Assert.True(user.Find("orvalis_systems_all").Require<AnimatedButton>().IsOn());
        }, options);
    }

    [Fact]
    public void Thumbnails_scrolled_far_away_are_let_go_and_are_back_before_they_show() => Journey.RunUsualStart(user =>
    {
        user.Resize(768, 640);
        user.GoTo("orvalis_sections");
        AssetContainerContentElement first = Cells[0];
        user.TurnWheel(user.Middle, -100);
        user.Until(() => first.image.Sprite is null);

        while (!Page.Rect.ContainsScreenPoint(first.Rect.ScreenRect.Center))
        {
            // Three notches at a time bring cells into sight step by step. After each step a cell
            // whose centre is on the page must already have its picture, without a further wait.
            user.TurnWheel(user.Middle, 3);
            Assert.All(Cells.Where(cell => Page.Rect.ContainsScreenPoint(cell.Rect.ScreenRect.Center)),
                cell => Assert.NotNull(cell.image.Sprite));
        }
    });

    [Fact]
    public void By_mouse_alone_three_views_are_opened_from_three_tabs_and_left_again() => Journey.RunUsualStart(user =>
    {
        user.GoTo("orvalis_systems");
        user.Pick("skeleton");
        Assert.Equal((false, "Skeleton", "Skeleton – Orvalis"), (Menu.IsOpen(), ViewName, Window.Title));

        AnimatedButton undo = Menu.bottomBar.undoButton!, redo = Menu.bottomBar.redoButton!;
        SceneObject femur = user.Structure("000854");
        (bool, bool, bool) State() => (Model.Drawn().Contains(femur), undo.IsActive(), redo.IsActive());
        // The triple reads: femur drawn, undo offered, redo offered. Dissecting gives (false,
        // true, false), undo draws the femur and offers redo, and redo gives (false, true, false)
        // again. Refresh draws the femur but can itself be undone, hence (true, true, false).
        Assert.Equal((true, false, false), State());
        user.Click(user.Find("Dissect"));
        user.Click(user.PointOn("000854"));
        Assert.Equal((false, true, false), State());
        user.Click(undo.Owner);
        Assert.Equal((true, true), (Model.Drawn().Contains(femur), redo.IsActive()));
        user.Click(redo.Owner);
        Assert.Equal((false, true, false), State());
        user.Click(user.Find("Refresh"));
        Assert.Equal((true, true, false), State());

        user.Click(user.Find("Menu"));
        Assert.False(undo.IsActive() || Menu.bottomBar.refreshButton!.IsActive());
        user.GoTo("orvalis_regions", "orvalis_regions_arm");
        user.Pick("arm_layers");
        Assert.Equal("Arm, layer by layer · Superficial", ViewName);
        user.Click(user.Find("Menu"));
        user.GoTo("orvalis_learn", "orvalis_learn_tours");
        user.Pick("blood_tour");
        user.Click(SeriesUser.BackButton);
        user.Click(SeriesUser.BackButton);
        // Four views have been open, human_body first, and two steps back from blood_tour pass
        // arm_layers and end at skeleton. The brackets mark the current view; the later ones stay
        // in the trail.
        Assert.Equal("human_body [skeleton] arm_layers blood_tour", SeriesUser.Trail());

        LocalizationManager.instance.ChangeLanguage("de");
        user.Settle();
        Assert.Equal("Skelett – Orvalis", Window.Title);
    });

    [Fact]
    public void A_finger_that_slides_off_a_tab_leaves_no_page_marked_as_chosen_that_is_not_open() => Journey.RunUsualStart(user =>
    {
        Vector2 finger = user.Find("orvalis_systems").Rect.ScreenRect.Center;
        SyntheticInput.TouchDown(0, finger);
        // Ten moves of 18 pixels carry the finger 180 pixels to the right, with frames between
        // them so that they arrive as a slide and not as one jump.
        for (int step = 0; step < 10; step++)
        {
            user.Frames();
            SyntheticInput.TouchMove(0, finger += new Vector2(18, 0));
        }

        SyntheticInput.TouchUp(0, finger);
        user.Settle();
        Assert.Equal(["orvalis_regions", "orvalis_regions_body"], Levels);
        // The buttons that are switched on must be exactly the open levels, in the same order. A
        // tab that lit up under the finger and stayed lit would be one too many.
        Assert.Equal(Levels, Menu.Owner.GetAllInChildren<ButtonSelectorElement>()
            .Where(choice => choice.m_animatedButton.IsOn()).Select(choice => choice.m_mNode.Name));
    }, PhoneUser.OnPhone);

    [Fact]
    public void The_library_explains_its_filter_and_the_lab_offers_a_manual_that_has_an_address() => Journey.RunUsualStart(user =>
    {
        user.GoTo("orvalis_my_content", "Filter Instructions");
        Assert.Contains(LocalizationManager.Text("library_filter_instructions"), user.Read());
        user.Keep("menu-filter-instructions");
        user.Press(Key.Return);

        user.GoTo("orvalis_learn", "orvalis_learn_lab");
        Assert.DoesNotContain("Open the lab manual", user.Read());
        // The link depends on this setting. It is written after the page was read without the
        // link, and going through another tab opens the lab anew before it is read again.
        Settings.SetText(OrvalisInstructionsArea.LabManualKey, "https://manual.example/lab");
        user.GoTo("orvalis_quizzes", "orvalis_learn_lab");
        Assert.Contains("Open the lab manual", user.Read());
    });

    [Fact]
    public void With_only_the_samples_in_the_library_no_tour_is_begun() => Journey.RunUsualStart(user =>
    {
        Assert.True(ShareableContentManager.instance.NumContent() >= 2);
        user.GoTo("orvalis_my_content", "orvalis_tab_tours", "SwitchToTourCreator");
        Assert.False(Menu.IsMakingTour);
        Assert.Contains(LocalizationManager.Text("create_tour_error"), user.Read());
    });

    /// <summary>
    /// Escape takes one step at a time: it ends the full screen, goes back from arm_deep to the
    /// first view, opens the menu, then asks about quitting. The next Escape only dismisses the
    /// question, so it takes one more and then Return to quit.
    /// </summary>
    [Fact]
    public void The_back_key_opens_the_menu_and_then_asks_whether_to_quit_also_from_hidden_menus() => Journey.Run(user =>
    {
        Assert.EndsWith(" · Deep", ViewName);
        user.CloseEyes();
        user.Click(user.Find("Hide Menus"));
        Assert.Equal(ScalingManager.ScaledScreenHeight, Menu.Rect.AnchoredPosition.Y);
        user.Click(user.Find("Hide Menus"));
        Assert.Equal(Screen.Height, Menu.bottomBar.Rect.ScreenRect.Max.Y, 0.1f);

        user.Click(user.Find("Hide Menus"));
        user.Press(Key.Escape);
        Assert.False(UIBarManager.instance!.fullScreenMode);
        Assert.EndsWith(" · Deep", ViewName);
        user.Press(Key.Escape);
        Assert.Equal(("The human body", false), (ViewName, Menu.IsOpen()));
        user.Press(Key.Escape);
        Assert.Equal((true, false), (Menu.IsOpen(), UIBarManager.instance!.fullScreenMode));
        user.Press(Key.Escape);
        Assert.Contains("Do you want to quit Orvalis?", user.Read());
        user.Press(Key.Escape);
        Assert.False(Host.IsQuitting);
        user.Press(Key.Escape);
        user.Press(Key.Return);
        Assert.True(Host.IsQuitting);
    }, new StartOptions { View = "arm_deep" });

    /// <summary>
    /// A bone is hidden and the search opened, then the menu covers both. Escape must act on the
    /// menu alone, so the bone stays hidden and the search open instead of either being taken back.
    /// </summary>
    [Fact]
    public void The_back_key_leaves_alone_what_the_open_menu_covers() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Choose(Model.MaleFemur);
        user.Press(Key.H);
        user.Click(UIBarManager.instance!.searchToggle.Owner);
        user.Click(user.Find("Menu"));
        user.Press(Key.Escape);
        Assert.Contains("Do you want to quit Orvalis?", user.Read());
        Assert.DoesNotContain(user.Structure(Model.MaleFemur), Model.Drawn());
        Assert.True(AnatomySearchScreen.instance!.IsOpen());
    });

    [Fact]
    public void On_a_phone_it_leaves_a_drawing_behind_the_menu_alone_too() => Journey.Run(user =>
    {
        BarActions.ToggleDrawing();
        BottomBarIPhone.instance.MenuButton();
        user.Settle();
        user.Press(Key.Escape);
        Assert.Contains("Do you want to quit Orvalis?", user.Read());
        Assert.False(DrawManager.Instance.IsOff());
    }, new StartOptions { Phone = true });

    [Fact]
    public void A_list_of_a_thousand_makes_its_cells_as_they_come_and_has_a_way_back_to_its_top() => Journey.RunUsualStart(user =>
    {
        JsonArray links = Page.m_mNode.childNodes[0].Fields!["content"]!.AsArray();
        while (links.Count < 1000)
        {
            // A JSON node can have only one parent, so the same link cannot be added twice and has
            // to be cloned.
            links.Add(links[0]!.DeepClone());
        }

        Menu.MenuSelectionFromNodeName(Page.m_mNode.Name!);
        user.Settle();
        Assert.InRange(Cells.Count, 16, 100);

        user.TurnWheel(user.Middle, -1000);
        // Going down does not offer the way back. One notch up does, and only then is its button
        // clicked.
        Assert.False(Page.BackToTopManager.IsShown);
        Assert.InRange(Cells.Count(cell => cell.withinBounds), 16, 120);
        Assert.Contains(Cells, cell => cell.title.Value == "1000. The human body");
        user.TurnWheel(user.Middle, 1);
        user.Keep("menu-back-to-top");

        SyntheticInput.Click(Page.BackToTopManager.Button.Rect.ScreenRect.Center);
        // Scrolling is locked for the length of the ride to the top, so the lock marks its start
        // and its end, 1.25 seconds apart.
        user.Until(() => !Page.scrollRect.Vertical);
        float start = Clock.Time;
        user.Until(() => Page.scrollRect.Vertical);
        Assert.Equal(1.25f, Clock.Time - start, 0.05f);
        user.Settle();
        Assert.Equal((0, false), (Page.scrollRect.Offset.Y, Page.BackToTopManager.IsShown));
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Pressing_faster_than_the_slides_leaves_nothing_stuck(bool phone) => Journey.RunUsualStart(user =>
    {
        user.CloseEyes();
        var dice = new Random(3);
        for (int round = 0; round < 25; round++)
        {
            // Two to eight presses, as the upper bound is exclusive, with 0 to 19 frames after
            // each, so that presses can fall into slides still under way.
            for (int step = dice.Next(2, 9); step > 0; step--)
            {
                List<ButtonSelectorElement> choices = Menu.Owner.GetAllInChildren<ButtonSelectorElement>();
                if (dice.Next(3) == 0 || choices.Count == 0)
                {
                    (Menu.IsOpen() ? (Action)Menu.AnimateOut : Menu.AnimateIn)();
                }
                else
                {
                    choices[dice.Next(choices.Count)].m_animatedButton.button.Click();
                }

                user.Frames(dice.Next(20));
            }

            user.Settle();
            bool isOpen = Menu.IsOpen();
            // Sheet shown, camera working, menu active. Open gives (true, false, true); closed
            // gives (false, true, true) on a desktop and (false, true, false) on a phone, where
            // the whole menu is switched off.
            Assert.Equal((isOpen, !isOpen, isOpen || !phone), (Menu.sheet.IsActive, user.Camera.Enabled, Menu.Owner.IsActive));
            Assert.Equal(isOpen ? 0 : phone ? -ScalingManager.ScaledScreenWidth : 0, Menu.Rect.AnchoredPosition.X);
            Assert.Equal(isOpen || phone, Menu.Rect.AnchoredPosition.Y == 0);
            // Neighbouring levels are paired up: each must show the node that the level above it
            // holds as its current child.
            Assert.All(Menu.levels.Shown.Zip(Menu.levels.Shown.Skip(1)),
                pair => Assert.Same(pair.First.m_mNode.CurrentChild, pair.Second.m_mNode));
            Assert.All(Menu.Owner.GetAllInChildren<CanvasGroup>(), group => Assert.Equal(1, group.Alpha));
            Assert.All(Menu.Owner.GetAllInChildren<ButtonSelectorElement>(),
                choice => Assert.True(!isOpen || choice.m_animatedButton.button.IsUsable));
            Assert.True(Menu.levels.Owner.Children.Count(child => child.IsActive && child.Get<DividerWidget>() is not null) <= 1);
        }
    }, new StartOptions { Phone = phone });

    [Fact]
    public void A_broken_record_or_state_and_missing_thumbnails_leave_the_rest_of_the_menu_standing()
    {
        using var pack = new ScratchFolder();
        PackCopy.To(pack.Path);
        Directory.Delete(Path.Combine(pack.Path, "Contentful/views/thumbs"), recursive: true);
        PackCopy.CutShort(pack.Path, "Contentful/contentBuckets/orvalis_systems.json");
        string learn = Path.Combine(pack.Path, "Contentful/contentBuckets/orvalis_learn.json");
        // Unlike the record cut short above, this one stays readable JSON, but the prefix turns
        // its container types into unknown ones.
        File.WriteAllText(learn, File.ReadAllText(learn).Replace("\"containerType\":\"", "\"containerType\":\"odd_"));
        Journey.RunUsualStart(user =>
        {
            user.ExpectAnyComplaints();
            Assert.Null(World.Find("orvalis_systems"));
            Assert.True(Cells[0].neutralPicture!.IsActiveInHierarchy);
            user.Keep("menu-without-thumbnails");

            user.GoTo("orvalis_learn");
            // The tab is there and can be clicked but opens no level, whereas the record cut short
            // has no tab at all.
            Assert.Empty(Levels);
            user.GoTo("orvalis_regions");
            user.Pick("thorax");
            Assert.Equal("thorax", ViewManager.instance.GetCurrentRootView()!.GetViewID());
        }, new StartOptions { ContentFolder = pack.Path });
    }

    [Theory]
    [Trait(Slow.Name, Slow.Value)]
    [InlineData(1280, 800, false)]
    [InlineData(480, 854, true)]
    public void Nothing_is_cut_off_on_any_page_in_any_language_and_the_open_menu_stays_light(int width, int height, bool phone) =>
        Journey.RunUsualStart(user =>
        {
            user.Resize(width, height);
            user.CloseEyes();
            List<string> faults = [];
            // Each language is looked at in large type and English again in small, so a page is
            // checked once more than there are languages.
            var looks = Languages.All.Select(language => (language, "large")).Append(("en", "small"));
            // Faults are gathered with their language instead of failing at once, so one run
            // reports them all.
            void Check(SceneObject part) => faults.AddRange(Legibility.FaultsOf(part)
                .Select(fault => $"{LocalizationManager.Language}: {fault}"));
            foreach (MenuNode page in Pages)
            {
                Menu.MenuSelectionFromNodeName(page.Name!);
                user.Settle();
                Assert.All(Cells.Where(cell => cell.withinBounds),
                    cell => Assert.Equal(Tone.Text.ColorFor(Theme.White), cell.title.Color));
                foreach ((string language, string size) in looks)
                {
                    LocalizationManager.instance.ChangeLanguage(language);
                    UniversalAppMaster.SetFontSize(size);
                    user.Until(() => StructureManager.doneLoading);
                    Page.scrollRect.VerticalNormalizedPosition = 0.5f;
                    user.Frames(3);
                    Menu.levels.Owner.Children.Where(level => level.IsActive).ToList().ForEach(Check);
                    Check(Menu.bottomBar.Owner);
                }
            }

            Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct()));
        }, new StartOptions { Phone = phone, Theme = Theme.Black });
}
