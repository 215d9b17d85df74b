using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Views;

/// <summary>
/// Makes model and camera look as a script says. Only the keyframe at time 0 is played. The visible work begins inside
/// the call; the set-up is announced as complete one frame later.
/// </summary>
public sealed partial class TimelineManagerFunctions : Manager<TimelineManagerFunctions>
{
    /// <summary>Put before every script, so that keyframe 0 exists and lies at time 0.</summary>
    private const string Opening = "{0.0||enableControls}";

    /// <summary>The set-ups since the start, or since the last empty script.</summary>
    private int setLayer;

    /// <summary>A set-up is complete. For listeners that wait for one and then remove themselves.</summary>
    public event Action? onInitTimeline;

    public event Action? onInitTimelinePermanent;

    /// <summary>The first animated camera move after a set-up has ended, whoever began it.</summary>
    public event Action? onTimelineFinished;

    /// <summary>A script has been set up at least once.</summary>
    public bool initialized { get; set; }

    public int lastExecutedFrame { get; private set; }

    /// <summary>By structure ID, what the bulk commands have set since the last set-up.</summary>
    public Dictionary<string, RecordedVisibility> visibilityHash { get; private set; } = [];

    /// <summary>By structure ID, 1 for what the user has selected since the last set-up and 0 for what was deselected.</summary>
    public Dictionary<string, int> selectionHash { get; } = [];

    /// <summary>What the current view has opened with, for either body. Its history begins with it.</summary>
    public string OpeningScript { get; private set; } = "";

    public void initTimeline(string? script, [Promised] bool skipGALLoad = false) =>
        initTimeline(script, new TimelineOptions { skipGALLoad = skipGALLoad });

    public void initTimeline(string? script, TimelineOptions options) => StartRoutine(SetUp(script ?? "", options));

    public IEnumerator OnLaunchQuickview(bool isSubview, bool isDefaultSubview)
    {
        if (!StateScript.OpensOnTable)
        {
            GrossAnatomyLabManager.instance?.ExitGrossAnatomyLabMode();
        }

        OpeningScript = StateScript.Opening(isSubview, isDefaultSubview);
        yield return SetUp(GenderController.instance.FitTimelineToModel(OpeningScript), default);

        // Who has stayed near one layer may have nothing of the next before him.
        string ownScript = ViewManager.instance.GetCurrentActiveView()?.GetTimeline() ?? "";
        if (isSubview && OpeningScript != ownScript && !StateScript.OpensOnTable && !Framing.IsModelInSight())
        {
            OpeningScript = ownScript;
            yield return SetUp(GenderController.instance.FitTimelineToModel(OpeningScript), default);
        }
    }

    public void TimelineFinished()
    {
        CameraFunctions.instance.onCameraAnimationEnded -= TimelineFinished;
        onTimelineFinished?.Invoke();
    }

    protected override void OnFirstFrame() => ViewManager.instance.onLaunchQuickview += OnLaunchQuickview;

    /// <summary>A script that only takes structures away starts from what is showing; any other starts from nothing.</summary>
    private static void ClearModelFor(string script)
    {
        SelectionFunctions.instance.deselectAll(ContentBoxMode.DoNotUpdate, force: true);
        if (script.Contains(TimelineScript.EnableRender))
        {
            VisibilityFunctions.instance.HideAllObjects("");
        }
        else if (!script.Contains(TimelineScript.DisableRender))
        {
            VisibilityFunctions.instance.HideAllObjects(VisibilityFunctions.HideExceptionMode);
        }
    }

    private static void ShowCurrentBody()
    {
        (int cameraMask, int lightMask) = GenderController.instance.Masks;
        ObjectInspectionCamera.instance.mainCamera.CullingMask = cameraMask;
        ObjectInspectionCamera.instance.mainLight.CullingMask = lightMask;
        ARModeController.instance?.SetARCullingMask(cameraMask);
        ARModeController.instance?.GetARLight()?.CullingMask = lightMask;
    }

    private IEnumerator SetUp(string script, TimelineOptions options)
    {
        try
        {
            using ViewNavigationController.Change change = ViewNavigationController.BeginChange();
            BuildAndPlay(TimelineScript.ExpandShortForms(script), options);
        }
        catch (Exception error)
        {
            // Others wait for the end of the set-up, so it has to come.
            Log.Error("A timeline could not be played", error);
        }

        yield return null;

        if (setLayer == 1)
        {
            ShowCurrentBody();
        }

        initialized = true;
        onInitTimeline?.Invoke();
        onInitTimelinePermanent?.Invoke();
        InfoBox.instance?.UpdateAfterSelectionChange();
    }

    private void BuildAndPlay(string script, TimelineOptions options)
    {
        if (options.returnFromGALView)
        {
            script = TimelineScript.WithLabSide(script, GrossAnatomyLabManager.instance is { isFlippedUp: true });
        }

        var placement = ScriptPlacement.Of(script, options);
        if (placement.EntersLab)
        {
            GrossAnatomyLabManager.instance?.EnterGrossAnatomyLabMode(script, resetFlip: true);
        }

        ClearModelFor(script);
        ForgetLastScript();
        setLayer = script == "" ? 0 : setLayer + 1;
        if (placement.ForgetsPlaceInRoom)
        {
            ARModeController.instance?.RestoreDefaultValues(shouldUpdate: false);
        }

        string shown = script.Replace(TimelineScript.EnableForShowAll, TimelineScript.EnableRender);
        prepTimeline(Opening + shown, placement, options.overrideARScale);
        CameraFunctions.instance.onCameraAnimationEnded -= TimelineFinished;
        CameraFunctions.instance.onCameraAnimationEnded += TimelineFinished;

        // Holding the camera costs a frame in which the model is hidden; a change of body must not blink.
        if (options.isGenderSwap && keyframes[0].cameraData?.fn == cameraAniObject.Orbit)
        {
            keyframes[0].cameraData = null;
        }

        executeKeyframe(0, options.isCustom);
    }

    private void ForgetLastScript()
    {
        keyframes.Clear();
        keyHash.Clear();
        disabledObjects.Clear();
        VisibilityFunctions.instance.addedObjects = [];
        lastExecutedFrame = 0;
        visibilityHash = [];
        selectionHash.Clear();
    }
}
