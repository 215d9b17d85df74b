using Orvalis.Anatomy;
using Orvalis.InfoPanel;
using Orvalis.Input;

namespace Orvalis.Views;

/// <summary>
/// The history of a view since it was opened or reset: its script and the user's steps. No step is ever played or reversed by
/// itself; a jump builds one complete script for the step that it goes to.
/// </summary>
public sealed class HistoryObject
{
    /// <summary>The answer to a jump that would lead to before this history began.</summary>
    public const string SceneChange = "sceneChange";

    private readonly HistoryBase start;
    private readonly List<OrderedDictionary<string, HistoryAction>> historyActionList = [];
    private readonly Dictionary<object, Flight> flights = [];

    /// <summary>What a step, or undoing it, has taken away with its muscles, as items of a script.</summary>
    private readonly Dictionary<object, string> lostPins = [], undonePins = [];

    private HistoryStructures onMaleBody = new();
    private HistoryStructures onFemaleBody = new();

    public HistoryObject(string timeline, bool fromGoTo = false)
        : this(timeline, new HistoryBase(timeline), GenderController.instance.getGender()) => this.fromGoTo = fromGoTo;

    private HistoryObject(string timeline, HistoryBase start, string baseGender) =>
        (originalTimeline, this.start, baseTimeline, this.baseGender) = (timeline, start, start.OtherItems, baseGender);

    public string originalTimeline { get; }

    /// <summary>Empty when the view's script leaves the camera alone.</summary>
    public string originalCameraAction => start.CameraItems;

    /// <summary>The view's script sends the camera to a structure, and only once it has been played.</summary>
    public bool BeginsWithFlight => start.OpeningItems != "";

    /// <summary>The items of the view's script that concern neither the camera's place nor the state of a structure.</summary>
    public string baseTimeline { get; private set; }

    public string baseGender { get; }

    public string baseScene { get; } = KestruneSceneManager.instance.GetLatestScene();

    /// <summary>-1 before the first step.</summary>
    public int currentAction { get; private set; } = -1;

    /// <summary>It shows one structure alone, and is nothing that a reset would return to.</summary>
    public bool fromGoTo { get; }

    /// <summary>Returned to in place of the current step's own script; none but while another history is the current one.</summary>
    public HistoryMoment? Left { get; set; }

    /// <summary>Tells this very step from any that takes its index later; none before the first.</summary>
    public object? CurrentStep => historyActionList.ElementAtOrDefault(currentAction);

    public int StepCount => historyActionList.Count;

    public bool HasLaterStep => currentAction < StepCount - 1;

    /// <summary>A step up to the current one has hidden, faded or shown something.</summary>
    public bool HasChangedModel =>
        historyActionList.Take(currentAction + 1).Any(step => step.Values.Any(action => action.Look is not null));

    /// <summary>The steps up to the current one have changed the body, and what they began from shows the other.</summary>
    public bool HasSwappedGender => GenderSwapsUpTo(currentAction) % 2 != 0;

    /// <summary>Adds a step after the current one and drops those that had been undone.</summary>
    /// <param name="joins">It becomes part of the current step instead.</param>
    /// <returns>False for a step that names nothing: it is ignored, so that redo is not lost.</returns>
    public bool RecordAction(string action, bool joins = false)
    {
        OrderedDictionary<string, HistoryAction> step = HistoryStep.Read(action);
        if (step.Count == 0)
        {
            return false;
        }

        Left = null;
        if (joins)
        {
            HistoryStep.Join(historyActionList[currentAction], step);
            return true;
        }

        ForgetLaterSteps();
        currentAction++;
        historyActionList.Add(step);
        return true;
    }

    /// <summary>The camera is about to fly to what the current step has shown: undoing that step flies back.</summary>
    public void NoteFlight()
    {
        if (CurrentStep is { } step)
        {
            flights[step] = new Flight(StateScript.CameraAtRest);
        }
    }

    /// <summary>The current step has hidden muscles whose pins are about to go with them: undoing it brings both back.</summary>
    public void NoteLostPins()
    {
        if (CurrentStep is { } step)
        {
            lostPins[step] = string.Concat(HistoryManager.PinItems());
        }
    }

    /// <summary>No jump but the return to the view as it was opened does again what its script does with these.</summary>
    public void StopRepeating(params string[] commands) => baseTimeline = Without(baseTimeline, commands);

    /// <summary>From the same beginning, without any step.</summary>
    public HistoryObject BeginAgain() => new(originalTimeline, start, baseGender);

    public void ForgetLaterSteps() => historyActionList.RemoveRange(currentAction + 1, StepCount - currentAction - 1);

    /// <summary>The scene may be unloaded before this history goes on.</summary>
    public void ForgetScene() => (onMaleBody, onFemaleBody) = (new(), new());

    /// <summary>The complete script of a step, for the body that is showing.</summary>
    /// <param name="index">-1 for the view as it was opened.</param>
    /// <param name="requireOriginalCameraAction">At -1, the view's own camera in place of the current one.</param>
    /// <param name="shouldIgnoreSelection">Leaves the selection out.</param>
    public string GenerateTimelineAtAction(
        int index, bool requireOriginalCameraAction = false, bool shouldIgnoreSelection = false)
    {
        var script = new HistoryScript(
            [.. start.Actions, .. historyActionList.Take(index + 1).SelectMany(step => step.Values)],
            GenderController.instance.IsGenderMale() ? onMaleBody : onFemaleBody);
        baseTimeline = StateScript.OnTable(baseTimeline);
        string camera = index == -1 && requireOriginalCameraAction
            ? StateScript.CameraOnTable(originalCameraAction, start.OtherItems) + start.OpeningItems
            : ObjectInspectionCamera.instance.GetCameraString();
        string visibility = script.VisibilityItems() is { Length: > 0 } items ? items : EmptyModel();
        return camera + baseTimeline + visibility + (shouldIgnoreSelection ? "" : script.SelectionItems());
    }

    /// <summary>Makes the model look as it did at that step, and returns the script by which.</summary>
    public string GoToAction(int index, HistoryJump jump = default)
    {
        if (index < -1)
        {
            return SceneChange;
        }

        index = Math.Min(index, StepCount - 1);
        GenderController gender = GenderController.instance;
        HistoryMoment? left = index == currentAction && !jump.requireOriginalCameraAction ? Left : null;
        bool isGenderSwap = left is not null
            ? left.Gender != gender.getGender()
            : GenderSwapsUpTo(index) % 2 != GenderSwapsUpTo(currentAction) % 2;
        if (isGenderSwap)
        {
            gender.setGender(gender.OtherGender, shouldSkipSwitch: true);
        }

        if (index == -1 && jump.requireOriginalCameraAction)
        {
            baseTimeline = start.OtherItems;
        }

        string timeline = left?.Script ?? GenerateTimelineAtAction(index, jump.requireOriginalCameraAction);
        timeline = jump.requireOriginalCameraAction ? timeline : WithFlightTo(index, timeline) + PinsWith(index);
        timeline = StateScript.ForBodyNow(timeline);
        timeline = jump.skipARConfig ? Without(timeline, TimelineScript.ARConfig, TimelineScript.Rotate) : timeline;
        currentAction = index;
        Left = null;

        TimelineManagerFunctions.instance.initTimeline(timeline, new TimelineOptions
        {
            isGenderSwap = isGenderSwap,
            overrideARScale = jump.overrideARScale,
            ignoreARRotationChange = jump.ignoreARRotation || jump.returnFromGALView,
            returnFromGALView = jump.returnFromGALView,
        });
        RoomForBody.ReturnTo(left?.PlaceOfBody);
        HistoryManager.instance.AnnounceJump();
        return timeline;
    }

    public string GoToPreviousAction() => GoToAction(currentAction - 1);

    public string GoToNextAction() => GoToAction(currentAction + 1);

    public string GoToOriginalAction() => GoToAction(-1, new HistoryJump { requireOriginalCameraAction = true });

    public string GoToCurrentAction(HistoryJump jump = default)
    {
        Log.Info($"GoToCurrentAction: {jump.requireOriginalCameraAction}");
        return GoToAction(currentAction, jump);
    }

    /// <summary>What was flown to goes with its step, and the camera would be left before an empty place.</summary>
    private string WithFlightTo(int index, string timeline)
    {
        if (index == currentAction - 1 && flights.TryGetValue(CurrentStep!, out Flight? undone))
        {
            undone.To = ObjectInspectionCamera.instance.GetCameraString();
            return TimelineScript.WithCamera(timeline, undone.From);
        }

        return index == currentAction + 1 && flights.GetValueOrDefault(historyActionList[index])?.To is { } goal
            ? TimelineScript.WithCamera(timeline, goal)
            : timeline;
    }

    private string PinsWith(int index)
    {
        string pins = "";
        if (index == currentAction - 1)
        {
            pins = lostPins.GetValueOrDefault(CurrentStep!, "");
            undonePins[CurrentStep!] = string.Concat(HistoryManager.PinItems());
        }
        else if (index == currentAction + 1)
        {
            pins = undonePins.GetValueOrDefault(historyActionList[index], "");
        }

        // Where the muscle has stayed, whoever has taken the pins away since has meant it.
        bool IsBack(TimelineItem item) => item.Command == TimelineScript.ShowPins
            && KestruneSceneManager.instance.GetStructureByID(item.Argument) is { } muscle
            && UtilityFunctions.findGroupVisibility(muscle) == UtilityFunctions.Hidden;
        return TimelineScript.Items(pins).Any(IsBack) ? pins : "";
    }

    private static string Without(string timeline, params string[] commands) =>
        string.Concat(TimelineScript.Items(timeline).Where(item => !commands.Contains(item.Command)));

    /// <summary>
    /// A script that shows nothing hides the body, but not every other scene, and nothing if it disables anything.
    /// </summary>
    private string EmptyModel()
    {
        KestruneSceneManager scenes = KestruneSceneManager.instance;
        if ((scenes.OnlyDefaultScenesLoaded() && !baseTimeline.Contains(TimelineScript.DisableRender))
            || scenes.GetLatestSceneParent() is not { Owner: var root })
        {
            return "";
        }

        string argument = TimelineScript.ArgumentFor(root);
        return TimelineScript.Item(TimelineScript.EnableRender, argument)
            + TimelineScript.Item(TimelineScript.DisableRender, argument);
    }

    private int GenderSwapsUpTo(int index) =>
        historyActionList.Take(index + 1).Count(step => step.ContainsKey(HistoryAction.GenderSwap));

    /// <summary>A camera move that came with a step, as items of a script. Its end is known once the step has been undone.</summary>
    private sealed class Flight(string from)
    {
        public string From { get; } = from;

        public string? To { get; set; }
    }
}
