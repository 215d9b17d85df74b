/*
 * Checks how the tool bar, the settings and their neighbours look in the themes, languages, text
 * sizes and screen sizes. Colours are compared both in the controls and in pixels of the rendered
 * picture, through AssertPictureIs and AssertColour. The journey through the settings runs the
 * program twice on one data folder, so that the second start has to find what the first one
 * stored. The others set the state directly and measure where things lie on the screen.
 */
namespace Journeys.Tests.ToolBar;

public sealed class AppearanceJourneys
{
    [Fact]
    public void Background_text_size_and_language_are_chosen_in_the_settings_and_come_back_at_the_next_start()
    {
        // Both runs share this folder through the options, and it has to last until the second one
        // has ended.
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.Run(
            user =>
            {
                user.Click(user.Middle + new Vector2(40, 130));
                user.Click(Bar.Manager.multiSelectToggle.Owner);
                user.Keep("bar-white");
                user.Click(user.Find("Settings"));
                user.Keep("settings-white");
                // Black comes twice, as choosing the theme that is already set must change
                // nothing.
                foreach (string theme in new[] { Theme.Grey, Theme.White, Theme.Black, Theme.Black })
                {
                    user.Choose("settings_background", theme);
                    AssertColour(ListTones.Row.ColorFor(theme), ListUser.Front.elements[0].stripe.Color);
                    // A click near the left edge puts the settings away, so that the picture can
                    // be read there; they are opened again at the end of the round.
                    user.Click(user.Middle with { X = 50 });
                    AssertPictureIs(user, theme);
                    Rect box = InfoBoxPositioner.instance!.tab.ScreenRect;
                    // Reads a pixel just inside the box, 3 from its right edge and 50 below its
                    // top.
                    AssertColour(Tone.Panel.ColorFor(theme), user.Look()[(int)box.Max.X - 3, (int)box.Max.Y - 50]);
                    user.Click(user.Find("Settings"));
                }

                user.Choose("settings_text_size", "large");
                user.Choose("settings_language", "de");
                Assert.Equal(42, ListUser.Row("settings_language").leftTextTitle.GetTextComponent().FontSize);
                // Except leaves the words that are missing from the screen; other words there do
                // no harm.
                Assert.Empty(new[] { "Einstellungen", "Schwarz", "Groß", "Deutsch", "Fertig", "Präparieren" }.Except(user.Read()));
                user.Keep("settings-black-de-large");

                // From here the keyboard does the work: three tabs and a space in the list of
                // backgrounds change black to grey.
                user.Click(ListUser.Row("settings_background").Owner);
                Array.ForEach([Key.Tab, Key.Tab, Key.Tab, Key.Space], key => user.Press(key));
                Assert.Equal(Theme.Grey, Theme.Current);
                // The first Escape leaves the list of backgrounds and the second closes the
                // settings.
                user.Press(Key.Escape);
                Assert.Equal("orvalis_screen_settings", Assert.Single(ListUser.Open).listScreenID);
                user.Press(Key.Escape);
                Assert.Empty(ListUser.Open);
                Bar.AssertModes(dissects: false, selectsSeveral: true);
                user.Keep("bar-grey-de");
            },
            options);

        Journey.RunFromLaunch(
            user =>
            {
                // The colour is checked as soon as the bar exists, before the start is complete,
                // so the stored theme must be in place from the beginning.
                user.Until(() => UIBarManager.instance is not null);
                AssertColour(Tone.Bar.ColorFor(Theme.Grey), Bar.Manager.Owner.Require<Image>().Color);
                user.WaitForStart();
                AssertPictureIs(user, Theme.Grey);
                user.Click(user.Find("Settings"));
                Assert.Empty(new[] { "Grau", "Groß", "Deutsch" }.Except(user.Read()));
            },
            options);
    }

    [Theory]
    [InlineData(1280, 800)]
    [InlineData(1920, 1080)]
    [InlineData(480, 854)]
    public void Nothing_is_cut_off_or_overlaps_in_any_language_or_text_size(int width, int height) => Journey.Run(
        user =>
        {
            user.Resize(width, height);
            user.Seconds(3);
            // Takes the bottom centre of each drawn mesh's bounds to the screen; the lowest of
            // these points must lie above the bar.
            float feet = Model.Drawn().Select(mesh => mesh.Require<MeshRenderer>().Bounds).Min(
                box => user.Camera.WorldToScreenPoint(box.Center with { Y = box.Min.Y }).Y);
            Assert.True(feet > Bar.OnScreen.Max.Y, $"The feet are at {feet}.");
            // Allows 10 pixels either way: at a width of 1280 the centre may lie from 630 to 650.
            Assert.Equal(width / 2f, user.Find("Tools").Rect.ScreenRect.Center.X, 10f);
            user.Keep($"fit-{width}");
            user.CloseEyes();

            foreach (string size in new[] { "small", "medium", "large" })
            {
                UniversalAppMaster.SetFontSize(size);
                foreach (string language in Languages.All)
                {
                    LocalizationManager.instance.ChangeLanguage(language);
                    // Gives the layout a few frames to follow the new texts before they are
                    // measured.
                    user.Frames(3);
                    Legibility.AssertWhole(Bar.Manager.Owner, size);
                    // The pattern covers both languages before the size is looked at, so French
                    // and Japanese are each kept in small and large, four pictures for a screen
                    // size.
                    if (language is "fr" or "ja" && size != "medium")
                    {
                        user.Keep($"fit-{width}-{language}-{size}");
                    }
                }
            }
        },
        new StartOptions { View = "skeleton" });

    [Fact]
    public void The_joystick_and_alerts_keep_above_the_bar_and_its_buttons_above_an_unsafe_strip() => Journey.Run(user =>
    {
        Settings.SetInt(Joystick.SettingKey, 1);
        SlidingAlertManager alerts = SlidingAlertManager.instance;
        alerts.StartRoutine(alerts.GenericAlertFromBottomRight("done", "alert_green"));
        Bar.Manager.SwitchBackground(Theme.Black);
        user.Settle();
        user.Keep("neighbours");
        Assert.True(alerts.currentAlert!.Owner.Rect.ScreenRect.Y >= Bar.OnScreen.Max.Y);
        Assert.True(Joystick.instance!.Owner.Rect.ScreenRect.Y >= Bar.OnScreen.Max.Y);
        // The joystick was there before the switch to black, so finding the black theme's ink in
        // it shows that it follows the bar.
        Assert.Contains(Joystick.instance.Owner.GetAllInChildren<Image>(), part => part.Color == Tone.Ink.ColorFor(Theme.Black));

        float height = Bar.OnScreen.Height;
        // The strip of 30 adds to the bar's height, and the buttons move up by it instead of
        // shrinking into the rest.
        Screen.SafeArea = Screen.SafeArea with { Bottom = 30 };
        user.Settle();
        Assert.Equal(height + 30, Bar.OnScreen.Height, 1f);
        Assert.All(Bar.Buttons, button => Assert.True(button.Owner.Rect.ScreenRect.Y >= 30));
    });

    /// <summary>
    /// Needs the left edge of the screen free of lists: it reads the bar at (20, 20) and the
    /// background at half the height. The ink is taken from the label of the dissect switch, not
    /// from the picture.
    /// </summary>
    private static void AssertPictureIs(User user, string theme)
    {
        Screenshot picture = user.Look();
        AssertColour(Tone.Bar.ColorFor(theme), picture[20, 20]);
        AssertColour(Theme.Background(theme)!.Value, picture[20, Screen.Height / 2]);
        AssertColour(Tone.Ink.ColorFor(theme), Bar.Manager.dissectToggle.text!.Color);
    }

    /// <summary>
    /// Adds up the differences of red, green and blue and ignores alpha. One step of an 8-bit
    /// channel is about 0.004, so two steps in all still pass and three do not.
    /// </summary>
    private static void AssertColour(Color expected, Color seen) => Assert.True(
        Math.Abs(expected.R - seen.R) + Math.Abs(expected.G - seen.G) + Math.Abs(expected.B - seen.B) < 0.01f,
        $"{seen} in place of {expected}");
}
