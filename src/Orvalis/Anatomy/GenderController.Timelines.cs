using System.Text;
using Orvalis.Views;

namespace Orvalis.Anatomy;

// Rewrites scripts so that they address the structures of the wanted body.
public sealed partial class GenderController
{
    private static readonly HashSet<string> CommandsWithoutStructure =
    [
        TimelineScript.CameraMove, TimelineScript.Rotate, TimelineScript.ARConfig, TimelineScript.LimitCamera,
        TimelineScript.ShowPaintForAllPins, TimelineScript.ShowAllPaint, TimelineScript.PaintOn,
    ];

    /// <summary>
    /// An item for a structure of the other body becomes one for each of its counterparts, or goes if there are none.
    /// The result ends with one closing brace too many, which every reader passes over.
    /// </summary>
    public string ConvertTimelineToGender(string timeline, string targetGender)
    {
        var converted = new StringBuilder(timeline.Length + 1);
        foreach (string piece in timeline.Split('}'))
        {
            var item = new TimelineItem(piece == "" ? "" : piece[1..]);
            if (!AddressesOtherBody(item, targetGender))
            {
                converted.Append(piece).Append('}');
                continue;
            }

            CounterpartsOf(item.StructureID).ForEach(id => converted.Append(TimelineScript.Item(item.Command, "~" + id)));
        }

        return converted.ToString();
    }

    /// <summary>The script for the body that is showing; unchanged in a view that ignores gender.</summary>
    public string FitTimelineToModel(string timeline) =>
        timeline == "" || IgnoresGender ? timeline : ConvertTimelineToGender(timeline, m_gender);

    /// <summary>Rebuilds the current state on the current body. The camera stays where it is.</summary>
    public void switchTimeline()
    {
        if (ViewManager.instance is { m_currentlyLoading: true })
        {
            StartRoutine(SwitchTimelineAfterLaunch());
            return;
        }

        if (HistoryManager.instance?.currentHistory is null)
        {
            return;
        }

        List<TimelineItem> items = [.. TimelineScript.Items(HistoryManager.instance.GetCurrentTimeline())];
        items.RemoveAll(item => item.Command is TimelineScript.CameraMove or TimelineScript.Zoom or "z");
        string timeline = StateScript.ForBodyNow(string.Concat(items));
        TimelineManagerFunctions.instance.initTimeline(timeline, new TimelineOptions { isCustom = true, isGenderSwap = true });
        RecordLostSelection(items);
        ViewNavigationController.UpdateViewNavigatorData();
    }

    // Until a launch has ended, the history is the last view's or there is none.
    private IEnumerator SwitchTimelineAfterLaunch()
    {
        yield return Wait.While(ViewManager.instance.CurrentlyLoadingView);
        switchTimeline();
    }

    private bool AddressesOtherBody(TimelineItem item, string gender) =>
        !CommandsWithoutStructure.Contains(item.Command)
        && GetGenderOfObject(item.StructureID) is { Length: > 0 } own
        && own != gender;

    /// <summary>What this body does not have is no longer selected, and does not become so again by switching back.</summary>
    private void RecordLostSelection(List<TimelineItem> items)
    {
        string lost = string.Join('|', items
            .Where(item => item.Command == TimelineScript.Select && AddressesOtherBody(item, m_gender))
            .Select(item => item.StructureID)
            .Where(id => CounterpartsOf(id).Count == 0));
        if (lost != "")
        {
            HistoryManager.instance.RecordEvent(toDeselect: lost);
        }
    }
}
