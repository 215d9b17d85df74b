/*
 * Times single frames while synthetic input works the menu. Measure clicks the menu button and
 * then the elements of the first level; TimeClick appends the frame times to the list it is given,
 * and the longest of each list is reported. MeasureLongList then lengthens the page that the last
 * click left open, so it has to follow the clicks.
 */
using System.Text.Json.Nodes;
using static Orvalis.Bench.ApplicationBench;

namespace Orvalis.Bench;

/// <summary>Opens the main menu, goes through its tabs and scrolls a long list. It leaves the menu closed.</summary>
internal static class MenuBench
{
    private const double LongestFrame = 70;
    private const int LongList = 1000;

    private static MainMenuScreen Menu => MainMenuScreen.instance;

    private static bool IsMoving => ClipPlayer.AnyMoving || Menu.levels.IsRebuilding || Background.IsBusy;

    public static IEnumerator Measure(Report report)
    {
        List<double> opening = [], changing = [];
        yield return TimeClick(Menu.bottomBar.menuButton!.Owner, opening);
        foreach (SelectorElement tab in Menu.levels.Shown[0].ElementsInUse.Reverse().ToList())
        {
            yield return TimeClick(tab.Owner, changing);
        }

        report.AddTime("menu opens", opening.Max(), $"longest frame {opening.Max():F0} ms", LongestFrame);
        report.AddTime("change of tab", changing.Max(), $"longest frame {changing.Max():F0} ms", LongestFrame);
        yield return MeasureLongList(report);
        Menu.SetToOutState();
    }

    private static IEnumerator TimeClick(SceneObject button, List<double> frames)
    {
        yield return Pause(0.5f);
        // The list may already hold the frames of earlier clicks, so the least is counted from its
        // present length: with 20 in it, timing goes on to 26. Otherwise a click whose motion has
        // not begun yet could end the timing at once.
        int least = frames.Count + 6;
        SyntheticInput.Click(button.Rect.ScreenRect.Center);
        yield return TimeFrames(frames, () => frames.Count < least || IsMoving);
    }

    private static IEnumerator MeasureLongList(Report report)
    {
        MenuNode page = Menu.levels.Shown[^1].m_mNode;
        JsonArray links = page.childNodes[0].Fields!["content"]!.AsArray();
        // The number to take is worked out once, before the first link is added: a page with 40
        // links gets 960 more.
        foreach (QuickviewJSON view in Enumerable.Repeat(ViewManager.instance.AllViews, LongList).SelectMany(all => all)
            .Take(LongList - links.Count))
        {
            links.Add(new JsonObject { ["sys"] = new JsonObject { ["id"] = view.EntryID, ["contentType"] = "quickview" } });
        }

        Menu.MenuSelectionFromNodeName(page.Name!);
        yield return Pause(1);
        ScrollView list = ((ResultsContentSelector)Menu.levels.Shown[^1]).scrollRect;
        List<double> frames = [];
        SyntheticInput.MoveTo(Screen.Size / 2);
        yield return TimeFrames(frames, () =>
        {
            SyntheticInput.Scroll(-1);
            return list.VerticalNormalizedPosition > 0.001f && frames.Sum() < 60_000;
        });

        double rate = 1000 * frames.Count / frames.Sum();
        report.AddRate("1,000 items", rate, frames.Max());
    }
}
