using System.Runtime.CompilerServices;
using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Drawing;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Menus;
using Orvalis.Overlays;

namespace Orvalis.Views;

/// <summary>
/// Undo, redo and refresh inside one view. Whoever changes what the user sees records a step after acting. While a view
/// is being launched there may be no history; recording and jumping then do nothing. Each refresh begins another history,
/// from which undo leads back into the last.
/// </summary>
public sealed partial class HistoryManager : Manager<HistoryManager>
{
    /// <summary>The histories of the views that can be gone back to, each with its place in them and the script of what it led to.</summary>
    private readonly ConditionalWeakTable<QuickviewJSON, Kept> kept = [];

    private List<HistoryObject> histories = [];
    private int _currentHistory;

    /// <summary>While steps are being joined: the one that the next becomes part of, and none for the first.</summary>
    private object? joint;

    private bool isJoining;

    /// <summary>A step was recorded or jumped to.</summary>
    public event Action? onHistoryChanged;

    public event Action? onHistoryRefreshed;

    /// <summary>Until the next launch nothing is recorded, undone or refreshed.</summary>
    public bool shouldHaltHistory { get; set; }

    public HistoryObject? currentHistory => histories.ElementAtOrDefault(_currentHistory);

    /// <summary>-1 before the first step.</summary>
    public int CurrentHistoryIndex => currentHistory?.currentAction ?? -1;

    /// <summary>What the view has opened with, a structure that is looked at alone left aside.</summary>
    public string OpeningScript => histories.FirstOrDefault()?.originalTimeline ?? "";

    /// <summary>Something has been hidden, faded or brought back by hand since the view was opened or reset.</summary>
    public bool HasChangedModel => currentHistory is { HasChangedModel: true };

    private static bool HasArrows => ViewSettings.IsFeatureOn(ViewSettings.HISTORY_ARROWS);

    private HistoryObject? OpenHistory => shouldHaltHistory ? null : currentHistory;

    // During a launch the history is still that of the view being left, whose scene may be gone.
    private HistoryObject? HistoryToJumpIn => ViewManager.instance.CurrentlyLoadingView() ? null : OpenHistory;

    /// <summary>The items of a script that bring the pins and paint that are showing.</summary>
    public static IEnumerable<string> PinItems() =>
    [
        .. MusclePinsControl.instance.GetObjectIDsForCurrentPins().Select(id => TimelineScript.Item(TimelineScript.ShowPins, id)),
        .. MusclePinsControl.instance.GetObjectIdsForCurrentPaint().Select(id => TimelineScript.Item(TimelineScript.ShowPaint, id)),
    ];

    /// <summary>Brings a script up to date with the pins, paint and landmark that are showing, which no step tracks.</summary>
    public static string FormatTimelineWithUntrackedActions(string timeline)
    {
        List<string> items =
            [TimelineScript.UntrackedCommands.Aggregate(timeline, TimelineManagerFunctions.RemoveCommandsContaining)];
        MusclePinsControl pins = MusclePinsControl.instance;
        if (pins.ArePinsOn())
        {
            items.AddRange(PinItems());
            if (pins.HasSelectedPin() && pins.GetSelectedPinName() is var name)
            {
                items.Add(TimelineScript.Item(TimelineScript.SelectPin, PinNames.KeyIn(name)));
            }
        }

        if (GenericLandmarkManager.instance is { m_isActive: true } landmarks
            && landmarks.IDOnceSelected is { Length: > 0 } landmark)
        {
            items.Add(TimelineScript.Item(TimelineScript.SelectLandmark, landmark));
        }

        return string.Concat(items) + (pins.m_showingAllPaint ? $"{{0||{TimelineScript.ShowAllPaint}}}" : "");
    }

    /// <summary>Each list holds structure IDs joined by "|". A step that names nothing is not recorded.</summary>
    public void RecordEvent(
        string toSelect = "",
        string toDeselect = "",
        string toFade = "",
        string toSolid = "",
        string toShow = "",
        string toHide = "",
        bool isDeselectAll = false) =>
        Record(HistoryStep.Write(toSelect, toDeselect, toFade, toSolid, toShow, toHide, isDeselectAll));

    /// <summary>Makes the switch of body that has just happened a step that undo reverses.</summary>
    public void RecordGenderSwap() => Record(HistoryAction.GenderSwap);

    public void RecordShowAll() => Record(HistoryAction.ShowAll);

    /// <inheritdoc cref="HistoryObject.NoteFlight"/>
    public void NoteFlight() => OpenHistory?.NoteFlight();

    /// <summary>The camera is about to fly somewhere, and that alone is a step: undoing it flies back.</summary>
    public void RecordFlight()
    {
        Record(HistoryAction.Flight);
        NoteFlight();
    }

    /// <inheritdoc cref="HistoryObject.NoteLostPins"/>
    public void NoteLostPins() => OpenHistory?.NoteLostPins();

    /// <summary>Whatever is recorded meanwhile becomes one step.</summary>
    public void RecordTogether(Action change)
    {
        (isJoining, joint) = (true, null);
        try
        {
            change();
        }
        finally
        {
            isJoining = false;
        }
    }

    /// <summary>
    /// No step tracks pins, paint and landmarks: undo and a change of body do again what the view's script does with them.
    /// Once the user has changed them by hand, that would take the change back.
    /// </summary>
    public void StopRepeating(params string[] commands) => currentHistory?.StopRepeating(commands);

    /// <summary>Begins anew from a script that has just been played, or goes on where the view was left with it.</summary>
    public void TrackHistoryFromView(string? timeline)
    {
        Clear(false);

        // In the room Escape leads from card to card, and an old step would put the body where it stood then.
        bool isInRoom = ARModeController.instance is { arModeOn: true };
        if (!isInRoom && ViewManager.instance.GetCurrentActiveView() is { } view && kept.TryGetValue(view, out Kept? left)
            && left.Script == timeline && histories.Count == 0)
        {
            (histories, _currentHistory) = (left.Histories, left.Current);
        }
        else
        {
            histories.Add(new HistoryObject(timeline ?? ""));
            _currentHistory = 0;
        }

        UpdateHistoryButtons();
    }

    /// <summary>Begins anew from a script, whatever was done before: what has led to it belongs to the opening of the view.</summary>
    public void BeginWith(QuickviewJSON view, string script)
    {
        kept.Remove(view);
        TrackHistoryFromView(script);
    }

    /// <summary>Lets undo go on when the view is opened again with this script, which shows what it shows now.</summary>
    public void KeepFor(QuickviewJSON view, string script) => kept.AddOrUpdate(view, new Kept(histories, _currentHistory, script));

    /// <summary>Begins a history of one structure alone, from which undo leads back into the current one.</summary>
    public void TrackHistoryFromGoTo(string objectID)
    {
        if (OpenHistory is null)
        {
            return;
        }

        SaveCurrentActionTimelineForEasyLoad();
        string timeline = ObjectInspectionCamera.instance.GetCameraString()
            + TimelineScript.Item(TimelineScript.EnableRender, "~" + objectID)
            + TimelineScript.Item(TimelineScript.Select, "~" + objectID);
        currentHistory!.ForgetLaterSteps();
        ForgetLaterHistories();
        histories.Add(new HistoryObject(timeline, fromGoTo: true));
        _currentHistory++;
        UpdateHistoryButtons();
    }

    public void Clear(bool force = false)
    {
        if (force || !shouldHaltHistory)
        {
            histories.ForEach(history => history.ForgetScene());
            histories = [];
        }
    }

    public void HaltHistory(bool shouldHalt) => shouldHaltHistory = shouldHalt;

    [Promised]
    public bool IsHistoryHalted() => shouldHaltHistory;

    public bool ShouldUndoBeAvailable() =>
        OpenHistory is { } history && HasArrows && (history != histories[0] || history.currentAction >= 0);

    public bool ShouldRedoBeAvailable() =>
        OpenHistory is { } history && HasArrows && (history != histories[^1] || history.HasLaterStep);

    public void Undo()
    {
        if (HistoryToJumpIn?.GoToPreviousAction() == HistoryObject.SceneChange)
        {
            ChangeHistory(_currentHistory - 1);
        }
    }

    public void Redo()
    {
        if (HistoryToJumpIn is not { } history)
        {
            return;
        }

        if (history.HasLaterStep)
        {
            history.GoToNextAction();
        }
        else
        {
            ChangeHistory(_currentHistory + 1);
        }
    }

    /// <summary>Returns to the view as it was opened, its camera included. Undo brings back what there was.</summary>
    public void Refresh()
    {
        if (HistoryToJumpIn is not { } left)
        {
            ClearOverlays();
            return;
        }

        using ViewNavigationController.Change change = ViewNavigationController.BeginChange();
        var before = HistoryMoment.Now();
        ClearOverlays();
        DrawManager.Instance.ShowPrepared(isWanted: true);
        if (left.HasSwappedGender)
        {
            GenderController gender = GenderController.instance;
            gender.setGender(gender.OtherGender, shouldSkipSwitch: true);
        }

        ReturnToOpening(++_currentHistory);
        if (HistoryMoment.Now() == before && !currentHistory!.BeginsWithFlight)
        {
            histories.RemoveAt(_currentHistory--);
        }
        else
        {
            left.Left = before;
            left.ForgetLaterSteps();
            ForgetLaterHistories();
        }

        UpdateHistoryButtons();
        onHistoryRefreshed?.Invoke();
        InfoBox.instance?.DetermineActiveState(false);
    }

    public void UpdateHistoryButtons()
    {
        if (UniversalAppMaster.IsIPad())
        {
            MainMenuScreen.instance?.UpdateHistoryButtons();
        }
        else
        {
            BottomBarIPhone.instance?.UpdateHistoryButtons();
        }
    }

    /// <summary>The complete script of what is showing; empty while there is no history.</summary>
    public string GetCurrentTimeline(bool shouldIgnoreSelection = false, bool useOriginalCameraAngle = false) =>
        currentHistory?.GenerateTimelineAtAction(CurrentHistoryIndex, useOriginalCameraAngle, shouldIgnoreSelection) ?? "";

    [Promised]
    public string GetOriginalTimeline() => currentHistory?.GenerateTimelineAtAction(-1, requireOriginalCameraAction: true) ?? "";

    public string SaveCurrentActionTimelineForEasyLoad() =>
        currentHistory is { } history ? (history.Left = HistoryMoment.Now()).Script : "";

    /// <summary>Plays the current step again.</summary>
    public void GoToCurrentAction(HistoryJump jump = default) => currentHistory?.GoToCurrentAction(jump);

    public string? GetCurrentScene() => currentHistory?.baseScene;

    [Promised]
    public string? GetCurrentGender() => currentHistory?.baseGender;

    internal void AnnounceJump()
    {
        onHistoryChanged?.Invoke();
        if (StructureTagManager.instance is { } labels)
        {
            StartRoutine(labels.WaitForCameraToUpdateObscured());
        }

        StartRoutine(ViewNavigationController.WaitToUpdateViewNavigatorData());
        guiMenu.instance?.UpdateButtonAvailability();
        UpdateHistoryButtons();
    }

    protected override void OnCreate() => ListenToKeys();

    protected override void OnFirstFrame()
    {
        ViewManager.instance.onPrepareForNewView += () => shouldHaltHistory = false;
        ViewManager.instance.onInitializeQuickview += OnInitializeQuickview;
        ViewManager.instance.onFinishLaunchQuickview += OnFinishLaunchQuickview;
    }

    private void OnInitializeQuickview(int subviewLayer, bool hasRootChanged, Action<QuickviewJSON>? viewModifyAction)
    {
        if (subviewLayer == 0)
        {
            Clear(false);
        }
    }

    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        string replacement = ViewSettings.GetStringValue(ViewSettings.INITIAL_OVERRIDE_TIMELINE);
        TrackHistoryFromView(replacement == "" ? TimelineManagerFunctions.instance.OpeningScript : replacement);
        yield break;
    }

    private void Record(string step)
    {
        if (OpenHistory is { } history
            && history.RecordAction(step, joins: isJoining && joint is not null && joint == history.CurrentStep))
        {
            joint = history.CurrentStep;
            ForgetLaterHistories();
            UpdateHistoryButtons();
            onHistoryChanged?.Invoke();
        }
    }

    private static void ClearOverlays()
    {
        MusclePinsControl.instance.HidePinsAndPaint(true);
        if (GenericLandmarkManager.instance.m_isActive)
        {
            GenericLandmarkManager.instance.ClearCurrentSelection();
        }
    }

    private void ChangeHistory(int index)
    {
        if (index >= 0 && index < histories.Count)
        {
            SaveCurrentActionTimelineForEasyLoad();
            ClearOverlays();
            _currentHistory = index;
            DrawManager.Instance.ShowPrepared(currentHistory!.Left!.HasDrawings);
            GoToCurrentAction();
        }
    }

    /// <summary>Begins a history there, after the one that is being left.</summary>
    private void ReturnToOpening(int index)
    {
        HistoryObject opened = histories.Take(index).Last(history => !history.fromGoTo);
        string prepared = ViewSettings.GetStringValue(ViewSettings.PREPARED_TIMELINE) is { Length: > 0 } script
            ? script
            : CrossSectionController.instance?.FaceTimeline ?? "";
        if (prepared != "" && prepared != opened.originalTimeline)
        {
            // The view has been opened since as it was left, and its history began with that.
            TimelineManagerFunctions.instance.initTimeline(StateScript.ForBodyNow(prepared));
            histories.Insert(index, new HistoryObject(prepared));
            AnnounceJump();
            return;
        }

        histories.Insert(index, opened.BeginAgain());
        histories[index].GoToOriginalAction();
        if (opened.baseGender != GenderController.instance.getGender())
        {
            // In the other body a search finds other neighbours.
            histories[index] = new HistoryObject(opened.originalTimeline);
        }
    }

    private void ForgetLaterHistories() => histories.RemoveRange(_currentHistory + 1, histories.Count - _currentHistory - 1);

    private sealed record Kept(List<HistoryObject> Histories, int Current, string Script);
}
