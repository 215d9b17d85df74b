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

    private static bool IsInAR => ARModeController.instance is { arModeOn: true };

    public void initTimeline(string? script, bool skipGALLoad = false) =>
        initTimeline(script, new TimelineOptions { skipGALLoad = skipGALLoad });

    public void initTimeline(string? script, TimelineOptions options) => StartRoutine(SetUp(script ?? "", options));

    public IEnumerator OnLaunchQuickview(bool isSubview, bool isDefaultSubview)
    {
        ViewManager views = ViewManager.instance;
        string script = GenderController.instance.FitTimelineToModel(views.GetCurrentActiveView()?.GetTimeline() ?? "");
        bool isInBody = KestruneSceneManager.instance.GetLatestScene() == AppDataRootManager.GetDefaultSceneName();
        if (views.IsExploreView() && isInBody && !ViewSettings.GetBoolValue(ViewSettings.IS_AS_IT_WAS_LEFT))
        {
            script = GrossAnatomyLabManager.instance?.TranslateExploreViewTimelineForGAL(views.GetTrackedObject(), script)
                ?? script;
        }
        else
        {
            GrossAnatomyLabManager.instance?.ExitGrossAnatomyLabMode();
        }

        if (isSubview && !isDefaultSubview && !IsTourStop(views) && TracksStructureWithLandmarks(views))
        {
            script = KeepingTheCamera(script);
        }

        yield return SetUp(script, default);
    }

    public void TimelineFinished()
    {
        CameraFunctions.instance.onCameraAnimationEnded -= TimelineFinished;
        onTimelineFinished?.Invoke();
    }

    protected override void OnFirstFrame() => ViewManager.instance.onLaunchQuickview += OnLaunchQuickview;

    private static bool IsTourStop(ViewManager views) =>
        views.GetCurrentRootView()?.GetSubviewSelectionInterface() == "tour"
        && views.GetActiveSubviewParent()?.GetSubviewSelectionInterface() == "tour";

    private static bool TracksStructureWithLandmarks(ViewManager views) =>
        views.IsExploreView()
        && StructureManager.GetStructureJSONByEntryID(views.GetTrackedStructureID())?.DoesExploreViewHaveLandmarks() == true;

    private static string KeepingTheCamera(string script)
    {
        int start = Math.Max(
            script.IndexOf("{0|1|c|", StringComparison.Ordinal),
            script.IndexOf("{0|1|cameraMove|", StringComparison.Ordinal));
        int end = start < 0 ? -1 : script.IndexOf('}', start);
        if (end < 0)
        {
            return script;
        }

        bool isInLab = GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true };
        return script.Replace(script[start..(end + 1)], ObjectInspectionCamera.instance.GetCameraString(isInLab));
    }

    private static string EnterLab(string script, TimelineOptions options)
    {
        GrossAnatomyLabManager? lab = GrossAnatomyLabManager.instance;
        if (options.returnFromGALView || options.multiPeerGAL)
        {
            script = TimelineScript.WithLabSide(script, faceUp: options.returnFromGALView && lab is { isFlippedUp: true });
        }

        if (!options.returnFromLandmarks && !options.returnFromMuscleDetails && !options.skipGALLoad)
        {
            lab?.EnterGrossAnatomyLabMode(script, resetFlip: true);
        }

        return script;
    }

    private static bool KeepsPlacementInRoom(TimelineOptions options) => IsInAR
        && (options.isGenderSwap
            || GenericLandmarkManager.instance.m_isActive
            || options.returnFromLandmarks
            || options.returnFromMuscleDetails);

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
        if (!options.skipUpdateSelectionChange)
        {
            InfoBox.instance?.UpdateAfterSelectionChange();
        }
    }

    private void BuildAndPlay(string script, TimelineOptions options)
    {
        bool turnsBody = script.Contains("|rotate|");
        bool turnsBodyInRoomAgain = turnsBody && IsInAR && ObjectInspectionCamera.instance.GetParentRotation() != Vector3.Zero;
        bool entersLab = turnsBody && !(options.isGenderSwap && IsInAR);
        bool keepsPlacement = !entersLab && KeepsPlacementInRoom(options);
        if (entersLab)
        {
            script = EnterLab(script, options);
        }

        ClearModelFor(script);
        ForgetLastScript();
        setLayer = script == "" ? 0 : setLayer + 1;

        if (!options.multiPeerFromHistory && !keepsPlacement && !options.multiPeerGAL
            && !(options.returnFromLandmarks && options.ignoreARRotationChange))
        {
            ARModeController.instance?.RestoreDefaultValues(shouldUpdate: false);
        }

        prepTimeline(
            Opening + script.Replace(TimelineScript.EnableForShowAll, TimelineScript.EnableRender),
            ignoreAR: turnsBodyInRoomAgain || (keepsPlacement && !options.multiPeerInit),
            options.multiPeerFromHistory,
            options.ignoreARRotationChange,
            options.multiPeerGAL,
            turnsBodyInRoomAgain ? ARModeController.instance!.totalManualScale : options.overrideARScale);

        // The lying body is not turned again, but it must get back the size that has just been taken from it.
        if (turnsBodyInRoomAgain && !keepsPlacement)
        {
            foreach (TimelineItem item in TimelineScript.Items(script).Where(item => item.Command == TimelineScript.ARConfig))
            {
                ActAtOnce(item, overrideARScale: 0);
            }
        }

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
