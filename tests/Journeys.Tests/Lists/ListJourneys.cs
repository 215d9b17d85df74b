using static Journeys.Tests.Lists.ListUser;

namespace Journeys.Tests.Lists;

public sealed class ListJourneys
{
    [Fact]
    public void Every_switch_of_the_settings_has_its_effect_and_a_change_of_body_is_one_step() => Journey.Run(user =>
    {
        user.CloseEyes();
        Manager.OpenSettingsWindow();
        user.Settle();
        (string Row, Func<bool> IsOn)[] switches =
        [
            ("settings_blank_labels", () => Settings.GetInt("structure_tags_blank") == 1),
            ("settings_closed_captions", () => MoviePlayer.closedCaptionsOn),
            ("settings_invert_rotation", () => Controls.GetRotateSpeed() < 0 != ControlValues.RotateSpeed < 0),
            ("settings_invert_pan", () => Controls.GetPanSpeed() < 0 != ControlValues.PanSpeed < 0),
            ("settings_joystick", () => Joystick.instance!.Owner.GetAllInChildren<Image>().Count > 0),
            ("settings_show_taps", () => ShowTaps.instance!.shouldShowDots),
            ("settings_smooth_motion", () => Host.FrameRate == 60),
        ];
        foreach ((string row, Func<bool> isOn) in switches.Concat(switches))
        {
            bool before = isOn();
            user.PressRow(row);
            bool shown = ((OrvalisContentDrivenListElementWithToggle)Row(row)).imageToggle.getState();
            Assert.Equal((row, !before, !before), (row, isOn(), shown));
        }

        string pose = Model.Orbit.GetCameraString(false);
        user.Press(Key.Digit2);
        Assert.Equal(pose, Model.Orbit.GetCameraString(false));

        user.Choose("settings_gender", "male");
        Assert.False(HistoryManager.instance.ShouldUndoBeAvailable());
        user.Choose("settings_gender", "female");
        Assert.Contains("Female", user.Read());
        user.Click(Front.closeButton.Owner);
        user.Press(Key.Z);
        Assert.Equal((true, false), (GenderController.instance.IsGenderMale(), HistoryManager.instance.ShouldUndoBeAvailable()));
    });

    [Fact]
    public void The_help_offers_only_pages_that_have_an_address_and_gives_credit() => Journey.Run(user =>
    {
        user.CloseEyes();
        Manager.OpenHelpWindow();
        Assert.Empty(Titles.Intersect(["help_online", "help_contact_us", "help_user_agreement"]));
        Manager.CloseScreen("help_menu");

        Settings.SetText(OrvalisContentDrivenListManager.HelpSiteKey, "https://help.example/");
        Settings.SetText(OrvalisContentDrivenListManager.HelpPageKey, "atlas");
        LocalizationManager.instance.ChangeLanguage(Languages.Chinese);
        Manager.OpenHelpWindow();
        user.Settle();
        user.PressRow("help_online");
        Assert.Equal("https://help.example/zh-cn/atlas", Browser.LastOpened);
        Assert.DoesNotContain("help_contact_us", Titles);

        user.PressRow("help_credits");
        Assert.Contains(user.Read(), text => text.Contains("BodyParts3D"));
        user.PressRow("credits_libraries");
        user.Keep("list-libraries");
        Assert.Contains("zlib · © Sam Lantinga", user.Read());
    });

    [Fact]
    public void Broken_records_and_hasty_presses_leave_nothing_stuck() => Journey.Run(user =>
    {
        user.CloseEyes();
        user.Expect("Invalid JSON file");
        Manager.OpenListScreenWithJSON(null);
        Assert.Empty(Open);

        List<string> sent = [];
        ListCallbacks.Register("Note", sent.Add);
        user.Expect("broken condition");
        user.Expect("names the icon");
        user.Expect("names the operation");
        Manager.OpenListScreenWithJSON(ContentDrivenListScreenJSON.CreateFromJSON("""
            {"fields": {"id": "odd", "title": "options", "closeCallback": "Note|closed", "maximumElements": 6,
              "bottomButtons": [{"fields": {"title": "ok", "buttonCallback": "Note|button"}}],
              "listElements": [
                {"fields": {"title": "yes", "icon": "x", "relatedViewSetting": "genderToggle", "buttonCallback": "Note|a|b"}},
                {"fields": {"title": "no", "enabledPlayerPref": "absent"}},
                {"fields": {"title": "next", "buttonCallback": "Exit"}},
                {"fields": {"title": "play", "relatedViewSetting": "genderToggle(FALSE)", "buttonCallback": "Note|disabled"}},
                {"fields": {"title": "save", "childListScreen": {"fields": {"id": "inner", "closeCallback": "Note|inner"}}}}]}}
            """));
        user.Settle();
        Assert.Equal(["yes", "play", "save"], Titles);
        Assert.Equal(
            [0, 1, 0, 1, 0, 1],
            Front.elements.Concat(Front.blankElements).Where(row => row.Owner.IsActive)
                .Select(row => row.GetBackgroundColorState()));
        user.PressRow("yes");
        user.PressRow("play");
        user.Click(Front.buttons[0].Owner);

        SyntheticInput.Click(Row("save").Owner.Rect.ScreenRect.Center);
        user.Click(Row("save").Owner);
        Assert.Equal(["odd", "inner"], Open.Select(screen => screen.listScreenID));
        Assert.Equal(Open[0].windowObj.Rect.ScreenRect, Front.windowObj.Rect.ScreenRect);
        for (int i = 0; i < 4; i++)
        {
            SyntheticInput.Strike(Key.Escape);
            user.Frames(3);
        }

        user.Settle();
        Assert.Equal(["a", "button", "inner", "closed"], sent);
        Assert.Equal((0, 0), (Open.Count, Manager.Owner.Children.Count));
    });

    [Theory]
    [InlineData(1280, 800, false)]
    [InlineData(480, 854, true)]
    public void No_list_cuts_off_a_text_in_any_language_or_size(int width, int height, bool isPhone) => Journey.Run(
        user =>
        {
            user.Resize(width, height);
            user.CloseEyes();
            Action[] openers = [Manager.OpenSettingsWindow, Manager.OpenHelpWindow, Manager.OpenSystemsTrayRegionPickerScreen];
            string[] sizes = ["small", "large"];
            foreach ((string size, string language) in sizes.SelectMany(_ => Languages.All, ValueTuple.Create))
            {
                Manager.SettingsChangeFontSize(size);
                Manager.SettingsChangeLanguage(language);
                Manager.SettingsChangeBackground(language == "de" ? Theme.Black : Theme.White);
                Array.ForEach(openers, open => Inspect(user, open, $"{width}-{language}-{size}"));
            }
        },
        new StartOptions { Phone = isPhone });

    private static void Inspect(User user, Action open, string situation)
    {
        ContentDrivenListScreen? before = Manager.FrontScreen;
        open();
        ContentDrivenListScreen screen = Front;
        screen.Owner.Require<ClipPlayer>().Finish();
        user.Frames(2);
        Legibility.AssertWhole(screen.windowObj, $"{screen.listScreenID} {situation}");
        if (situation.EndsWith("en-small") || situation.EndsWith("de-large"))
        {
            user.Keep($"list-{screen.listScreenID}-{situation}");
        }

        foreach (ContentDrivenListElement row in screen.elements.Where(row => row.OpensChild))
        {
            Inspect(user, row.OpenListScreen, situation);
        }

        screen.CloseButton();
        screen.Owner.Require<ClipPlayer>().Finish();
        user.Frames(2);
        Assert.Equal(before, Manager.FrontScreen);
    }
}
