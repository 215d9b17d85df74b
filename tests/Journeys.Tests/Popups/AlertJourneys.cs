/*
 * Follows the sliding banners of SlidingAlertManager from their entry to their removal, and checks
 * the busy sign. An alert method only yields a routine; StartRoutine runs it, and the manager
 * keeps the banner in currentAlert until it is gone. The journeys then move time on in measured
 * steps, so most checks depend on the seconds that have passed since the start. Input sent through
 * SyntheticInput without a frame in between arrives as one burst, which tests repeated clicks.
 */
namespace Journeys.Tests.Popups;

/// <summary>The banners that report what has happened.</summary>
public sealed class AlertJourneys
{
    private static SlidingAlertManager Alerts => SlidingAlertManager.instance;

    /// <summary>
    /// Looks the current banner up anew at each use, so it follows a replacement, and fails when no
    /// banner is left.
    /// </summary>
    private static CanvasRect Banner => Alerts.currentAlert!.Owner.Rect;

    [Fact]
    public void A_green_banner_stands_above_the_tool_bar_for_four_seconds_and_the_next_replaces_it() => Journey.Run(user =>
    {
        Alerts.StartRoutine(LinkCopied());
        user.Seconds(0.2f);
        // Half way in: the left edge is already on the screen, the right edge still more than 10
        // beyond it.
        Assert.True(Banner.ScreenRect.X < Screen.Width && Banner.ScreenRect.Max.X > Screen.Width + 10);
        user.Seconds(0.2f);
        Assert.Equal(new Vector2(ScalingManager.ScaledScreenWidth, 140), Banner.AnchoredPosition);
        Color shown = user.Look()[Screen.Width - 3, (int)Banner.ScreenRect.Center.Y];
        Assert.True(shown.G > 2 * shown.R && shown.G > shown.B);
        Assert.Contains("Link copied to the clipboard", user.Read());
        user.Seconds(3.9f);
        // 0.2 + 0.2 + 3.9 = 4.3 seconds after the start it is not yet leaving; at 4.85 it is gone.
        // The four seconds of rest lie between the two slides.
        Assert.False(Alerts.currentAlert!.animatingOut);
        user.Seconds(0.55f);
        Assert.Null(Alerts.currentAlert);

        Alerts.StartRoutine(LinkCopied());
        user.Seconds(3);
        Alerts.StartRoutine(Alerts.ScreenshotSavedAlert());
        // Started in the same frame as the one before, so only this banner may remain. Three
        // seconds later the first banner's four seconds are over, and its end must not make this
        // one slide out.
        Alerts.StartRoutine(Alerts.FavoriteSavedAlert("<b>Knee", null));
        user.Seconds(3);
        SlidingAlert last = Assert.Single(World.FindAll<SlidingAlert>());
        Assert.Equal(("<b>Knee has been saved", false), (last.text.Value, last.animatingOut));

        LocalizationManager.instance.ChangeLanguage("fr");
        user.Frames(3);
        Assert.Null(Alerts.currentAlert);

        user.Expect("no_such_key");
        Alerts.StartRoutine(LinkCopied());
        // A banner without a text must not appear, and the one started just before it must not
        // stay behind.
        Alerts.StartRoutine(Alerts.GenericAlertFromBottomRight("no_such_key", "alert_red"));
        user.Settle();
        Assert.Empty(World.FindAll<SlidingAlert>());
    });

    [Fact]
    public void A_banner_that_stays_does_not_keep_the_buttons_of_a_popup_covered() => Journey.Run(user =>
    {
        user.Resize(860, 430);
        Alerts.StartRoutine(Alerts.AutoAccountSignOutPromptAlert());
        var popups = new SamplePopups();
        PopupWindow form = popups.Form(withTerms: true);
        user.Seconds(1);
        SceneObject cancel = form.bottomBarButtons[0].Owner;
        // Makes sure that at 860 by 430 the banner really lies over the Cancel button; otherwise
        // the click below would prove nothing.
        Assert.True(Banner.ScreenRect.Contains(cancel.Rect.ScreenRect.Center));
        user.Click(cancel);
        user.Seconds(1);
        Assert.Equal(["cancel"], popups.Answers);
        Assert.Equal(1, Banner.Owner.Require<CanvasGroup>().Alpha);
    }, new StartOptions { Phone = true });

    [Fact]
    public void Taps_menus_and_resizes_close_or_move_a_banner_as_they_should() => Journey.Run(user =>
    {
        int taps = 0;
        Alerts.StartRoutine(Alerts.FavoriteSavedAlert("Knee", () => taps++));
        user.Seconds(0.25f);
        user.Tap(Banner.ScreenRect.Center);
        // At 0.25 seconds the banner is still sliding in, and a tap on it does not count yet.
        Assert.Equal(0, taps);
        SyntheticInput.Click(Banner.ScreenRect.Center);
        // Two clicks with no frame between them must run the action once.
        SyntheticInput.Click(Banner.ScreenRect.Center);
        user.Settle();
        Assert.Equal((1, null), (taps, Alerts.currentAlert));

        // A caller that goes away in the same frame still gets its banner.
        var caller = new SceneObject("Caller").Add<HoverTrigger>();
        caller.StartRoutine(Alerts.GenericAlertFromBottomRight("scanning_for_planes", "alert_green", "alert_AR", 0, true, true));
        caller.Owner.Destroy();
        user.Seconds(0.1f);
        Screen.Resize(700, 1000);
        Screen.SafeArea = new Insets { Bottom = 30 };
        user.Seconds(5);
        user.Tap(Banner.ScreenRect.Center);
        Alerts.CloseAlertsFromMenuIfNeeded();
        user.Settle();
        // The banner has outlasted five seconds, a tap and the call from the menu, and has moved
        // with the resize. Its lower edge stands at the scaled 140 plus the 30 of the safe area.
        Assert.Equal(700, Banner.ScreenRect.Max.X, 1.0);
        Assert.Equal(140 * ScalingManager.ScaleFactor + 30, Banner.ScreenRect.Y, 1.0);

        // The prompt is started only from the action, after the current banner has closed. Six
        // seconds later it still stands, as it waits for its close button.
        Alerts.StartRoutine(
            Alerts.CloseCurrentAlertAndPerformAction(() => Alerts.StartRoutine(Alerts.AutoAccountSignOutPromptAlert())));
        user.Seconds(6);
        Assert.Contains("You were signed out. Please sign in again here.", user.Read());
        user.Tap(Alerts.currentAlert!.closeButtonHolder.Rect.ScreenRect.Center);
        Assert.Null(Alerts.currentAlert);

        Alerts.StartRoutine(LinkCopied());
        user.Settle();
        Alerts.CloseAlertsFromMenuIfNeeded();
        user.Frames(3);
        // The banner is already sliding out when the screen changes; this must remove it within
        // three frames, not bring it back.
        Screen.Resize(1280, 800);
        user.Frames(3);
        Assert.Null(Alerts.currentAlert);
    });

    [Theory]
    [InlineData(1280, 800)]
    [InlineData(700, 1000)]
    public void A_banner_can_also_come_to_rest_at_the_left_or_in_the_middle(int width, int height) => Journey.Run(user =>
    {
        user.Resize(width, height);
        float above = 200 * ScalingManager.ScaleFactor;
        // Both the upright and the wide placing are called whatever the size is, and the lower
        // left corner must still come to (0, 200 * ScaleFactor).
        Rect left = Show(alert =>
        {
            alert.InFromLeftPort(200);
            alert.InFromLeftLand(200);
        });
        Assert.True(Vector2.Distance(new Vector2(0, above), left.Min) < 1);
        Assert.True(Vector2.Distance(user.Middle, Show(alert => alert.InFromRightCentered()).Center) < 1);
        Rect low = Show(alert => alert.InFromRightBottomCentered(200, 200));
        // Replacing Y of the centre by the lower edge gives the middle of the banner's bottom
        // side, the point to compare.
        Assert.True(Vector2.Distance(new Vector2(width / 2f, above), low.Center with { Y = low.Y }) < 1);

        // Places the banner between making and finalizing it, and reads the rectangle only once it
        // has come to rest.
        Rect Show(Action<SlidingAlert> place)
        {
            SlidingAlert alert =
                Alerts.MakeNewAlert("Saved", "alert_green", null, null, null, false, null, 0.35f, 0, false, 0, "", false);
            user.Frames(2);
            place(alert);
            Alerts.Finalize(alert);
            user.Settle();
            return alert.Owner.Rect.ScreenRect;
        }
    });

    [Fact]
    public void The_busy_sign_shows_only_when_asked_and_lets_clicks_through() => Journey.Run(user =>
    {
        Spinner spinner = Spinner.instance!;
        Assert.False(spinner.IsRunning);
        spinner.SpinnerOn(true);
        user.Click(user.Middle);
        user.Keep("spinner");
        Assert.True(spinner.IsRunning);
        // The click in the middle selected something on the body, so the sign did not catch it.
        Assert.NotNull(SelectionFunctions.instance.LastSelectedObject);
    });

    private static System.Collections.IEnumerator LinkCopied() =>
        Alerts.GenericAlertFromBottomRight("link_copied_to_clipboard", "alert_green", "alert_link");
}
