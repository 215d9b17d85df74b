using System.Text;
using Orvalis.Anatomy;

namespace Orvalis.Views;

/// <summary>The script of a view, taken apart into what a history treats differently.</summary>
public sealed class HistoryBase
{
    private readonly StringBuilder camera = new();
    private readonly StringBuilder opening = new();
    private readonly StringBuilder rest = new();

    /// <summary>To be made when the script has been played: what it does not spell out is read from the model.</summary>
    public HistoryBase(string timeline)
    {
        List<TimelineItem> items = [.. TimelineScript.Items(timeline).Where(item => item.StartTime is not null)];
        if (!items.Exists(item => item.Command == TimelineScript.EnableRender)
            || items.Exists(item => item.Command == TimelineScript.RadiusBlast))
        {
            TakeWhatIsShowing();
        }

        // The player knows all that a script disables before it plays the first item.
        HashSet<string> disabled = [];
        items.FindAll(item => item.StartTime == 0).ForEach(item => NoteDisabled(item, disabled));
        List<HistoryAction> afterwards = [];
        foreach (TimelineItem item in items)
        {
            if (item.Command is TimelineScript.Zoom or TimelineScript.RadiusBlast)
            {
                TakeOpeningItem(item, afterwards);
            }
            else if (item.StartTime == 0 && item.Command == TimelineScript.CameraMove)
            {
                camera.Append(item);
            }
            else if (item.StartTime == 0 && ActionOf(item, disabled) is { } action)
            {
                Actions.Add(action);
                NoteDisabled(item, disabled);
            }
            else
            {
                rest.Append(item);
            }
        }

        Actions.AddRange(afterwards);
    }

    /// <summary>What the script does to structures, in the order in which it happens.</summary>
    public List<HistoryAction> Actions { get; } = [];

    /// <summary>Empty when the script leaves the camera alone.</summary>
    public string CameraItems => camera.ToString();

    /// <summary>The zoom and the reveal of neighbours. They belong to opening the view: an undo must not repeat them.</summary>
    public string OpeningItems => opening.ToString();

    /// <summary>Everything else, word for word.</summary>
    public string OtherItems => rest.ToString();

    private static HistoryAction? ActionOf(TimelineItem item, HashSet<string> disabled)
    {
        var action = HistoryAction.For(item.Argument);
        return item.Command switch
        {
            TimelineScript.EnableRender or TimelineScript.EnableForShowAll => action with { visible = true },
            TimelineScript.DisableRender => action with { visible = false, selected = false },
            TimelineScript.Transparent => disabled.Contains(action.actionID) ? action : action with { faded = true },
            TimelineScript.Solid or TimelineScript.Deselect => action with { faded = false, selected = false },
            TimelineScript.Select => action with { selected = true },
            _ => null,
        };
    }

    private static void NoteDisabled(TimelineItem item, HashSet<string> disabled)
    {
        if (item.Command == TimelineScript.DisableRender)
        {
            disabled.Add(HistoryAction.For(item.Argument).actionID);
        }
        else if (item.Command is TimelineScript.EnableRender or TimelineScript.EnableForShowAll)
        {
            disabled.Remove(HistoryAction.For(item.Argument).actionID);
        }
    }

    // Both act before the keyframe is played, except that the zoom selects only after it.
    private void TakeOpeningItem(TimelineItem item, List<HistoryAction> afterwards)
    {
        opening.Append(item);
        var action = new HistoryAction(item.StructureID);
        if (item.Command == TimelineScript.Zoom)
        {
            Actions.Insert(0, action with { visible = true });
            afterwards.Add(action with { selected = true });
        }
        else
        {
            Actions.Insert(0, action with { selected = true });
        }
    }

    private void TakeWhatIsShowing()
    {
        BodyHighlightManager looks = BodyHighlightManager.instance;
        GenderController gender = GenderController.instance;
        foreach (SceneObject mesh in KestruneSceneManager.instance.GetAllRenderers().Select(renderer => renderer.Owner))
        {
            string id = UtilityFunctions.getID(mesh);
            bool followsItsTwin = gender.IsObjectsGenderMismatchedWithCurrentGender(id) && gender.CounterpartsOf(id).Count > 0;
            if (looks.IsVisible(mesh) && !followsItsTwin)
            {
                var action = HistoryAction.For(TimelineScript.ArgumentFor(mesh));
                Actions.Add(action with { visible = true, faded = looks.IsFaded(mesh) });
            }
        }
    }
}
