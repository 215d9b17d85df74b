/*
 * Tests three small rules of a session: when the user is asked for a rating, how the table of web
 * addresses is read, and when the light button switches. The rating rule is given its time as a
 * number and takes the rest from the settings, so the test needs no clock.
 */
using System.Xml;

namespace Orvalis.Tests.Session;

public sealed class PromptTests : LogicTest
{
    /// <summary>
    /// Three days are 3 * 86400 = 259200 seconds, and both limits are inclusive: one second or one
    /// view less is too early. Without a review page there is nothing to ask for.
    /// </summary>
    [Theory]
    [InlineData(25, 259200, "https://example.org", "", true)]
    [InlineData(25, 259199, "https://example.org", "", false)]
    [InlineData(24, 259200, "https://example.org", "", false)]
    [InlineData(25, 259200, "", "", false)]
    [InlineData(25, 259200, "https://example.org", "0.0.1", true)]
    [InlineData(25, 259200, "https://example.org", null, false)]
    public void A_rating_is_asked_for_after_three_days_and_25_views_unless_declined_for_this_version(
        int views, int seconds, string page, string? declinedFor, bool isDue)
    {
        Settings.SetInt(RateRegisterDialogBox.rateTimerKey, 1000);
        Settings.SetInt(RateRegisterDialogBox.rateCounterKey, views);
        Settings.SetText(DialogManager.ReviewPageKey, page);
        // Null in a row stands for the running version, which an attribute cannot name because it
        // must be a constant. Having declined for another version does not count.
        Settings.SetText(RateRegisterDialogBox.rateCounterVersionKey, declinedFor ?? AssetStoreAnalytics.appVersion);
        Assert.Equal(isDue, RateRegisterDialogBox.IsDue(1000 + seconds));
    }

    [Fact]
    public void The_table_of_addresses_is_read_at_any_depth_and_reaches_for_no_other_file()
    {
        // The second "help" is empty and must not replace the first.
        Assert.Equal(
            new Dictionary<string, string> { ["help"] = "https://a.example/?x&y", ["store"] = "https://b.example" },
            UrlManager.ReadUrls("""<urls><a id="help">https://a.example/?x&amp;y</a><g><b id="store">https://b.example</b></g><a id="help"/></urls>"""));
        // A document type is refused with an exception before its entity could make the reader
        // open a file.
        Assert.Throws<XmlException>(() => UrlManager.ReadUrls("""<!DOCTYPE a [<!ENTITY e SYSTEM "file:///x">]><a id="k">&e;</a>"""));
    }

    /// <summary>
    /// A press that leaves the button and is released outside changes nothing, whether the light
    /// was off or on; coming back before the release makes it count. With onceOnStaysOn a second
    /// click does not switch it off.
    /// </summary>
    [Theory]
    [InlineData("click", true, false, true)]
    [InlineData("click click", true, false, false)]
    [InlineData("click click", true, true, true)]
    [InlineData("down exit up", true, false, false)]
    [InlineData("click down exit up", true, false, true)]
    [InlineData("down exit enter up", true, false, true)]
    [InlineData("click click click", false, false, true)]
    public void The_light_button_switches_only_on_a_release_inside(string gestures, bool isSwitch, bool staysOn, bool endsOn)
    {
        var button = new SceneObject("Button").Add(new BottomBarButton { usesDownState = isSwitch, onceOnStaysOn = staysOn });
        Dictionary<string, Action<PointerEvent>> steps = new()
        {
            ["enter"] = button.OnPointerEnter,
            ["down"] = button.OnPointerDown,
            ["up"] = button.OnPointerUp,
            ["exit"] = button.OnPointerExit,
        };
        // The pointer enters once at the start, and "click" is short for "down up".
        foreach (string step in ("enter " + gestures.Replace("click", "down up")).Split(' '))
        {
            steps[step](new PointerEvent());
            // Each step gets a frame of its own, so the button sees them one after another, as in
            // use.
            RunFrames();
        }

        Assert.Equal(endsOn, button.IsOn());
    }
}
