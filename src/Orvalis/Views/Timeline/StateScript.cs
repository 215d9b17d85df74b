using Orvalis.Anatomy;
using Orvalis.InfoPanel;
using Orvalis.Input;
using Orvalis.Overlays;

namespace Orvalis.Views;

/// <summary>
/// The one place that makes the script of a state: of a view that opens, and of what is on the screen, which is what back
/// and forward, resuming, saving and sharing keep. The steps in between are the history's, which begins with the first.
/// </summary>
public static class StateScript
{
    /// <summary>As an item: where the camera is or, while it flies, where it will come to rest.</summary>
    public static string CameraAtRest => CameraFunctions.instance.Destination is var (pivot, yaw, pitch, distance)
        ? ObjectInspectionCamera.instance.CameraItem(pivot, yaw, pitch, distance)
        : ObjectInspectionCamera.instance.GetCameraString();

    /// <summary>Of the distance from which something is shown.</summary>
    private const float ShareThatIsNearer = 0.9f;

    /// <summary>A hand's breadth: so far apart are at most the targets of layers that show the same place.</summary>
    private const float SamePlace = 0.5f;

    private static GrossAnatomyLabManager? Lab => GrossAnatomyLabManager.instance;

    /// <summary>An explored structure of a lying body lies too. A state that was kept says itself how the body lies.</summary>
    public static bool OpensOnTable => ViewManager.instance.IsExploreView()
        && KestruneSceneManager.instance.GetLatestScene() == AppDataRootManager.GetDefaultSceneName()
        && !ViewSettings.GetBoolValue(ViewSettings.IS_AS_IT_WAS_LEFT);

    /// <summary>
    /// The active view's own script, with what its opening depends on: whether the body lies, and that a bone whose landmarks are
    /// being studied does not turn away.
    /// </summary>
    public static string Opening(bool isSubview, bool isDefaultSubview)
    {
        ViewManager views = ViewManager.instance;
        string script = views.GetCurrentActiveView()?.GetTimeline() ?? "";
        if (OpensOnTable && Lab is { inGrossAnatomyLabMode: true } lab)
        {
            script = lab.LandmarkIn(script) is var (camera, isFaceUp)
                ? TimelineScript.LabRotation(isFaceUp) + TimelineScript.WithCamera(script, camera)
                : OnTable(script, views.GetTrackedObject(), lab);
        }

        bool isOther = isSubview && !isDefaultSubview && !IsTourStop(views);
        return isOther && TracksStructureWithLandmarks(views)
            ? TimelineScript.WithCamera(script, ObjectInspectionCamera.instance.GetCameraString())
            : isOther && ShowsSamePlace(views) ? FromNearBy(script) : script;
    }

    /// <summary>Whoever has come nearer than the script's own camera stays there.</summary>
    public static string FromNearBy(string script)
    {
        ObjectInspectionCamera eye = ObjectInspectionCamera.instance;
        bool isNearer = CameraIn(script) is [.., var distance] && eye.StoredDistance(eye.DistanceFromPivot) < ShareThatIsNearer * distance;
        return isNearer ? TimelineScript.WithCamera(script, CameraAtRest) : script;
    }

    /// <summary>
    /// Everything that a script can hold of what is showing now. A view that is left while the camera still flies into it must
    /// not keep a place from along the way.
    /// </summary>
    public static string OnScreen() => HistoryManager.FormatTimelineWithUntrackedActions(
        TimelineScript.WithCamera(HistoryManager.instance.GetCurrentTimeline(), CameraAtRest));

    /// <summary>As the body that is showing plays it: for its sex and, on the table of the lab, on the side on which it lies.</summary>
    public static string ForBodyNow(string script) => GenderController.instance.FitTimelineToModel(OnTable(script));

    /// <summary>On the table of the lab the body lies, whatever else a script says or leaves out.</summary>
    public static string OnTable(string script)
    {
        if (Lab is not { inGrossAnatomyLabMode: true } lab)
        {
            return script;
        }

        return TimelineScript.Items(script).Any(item => item.Command == TimelineScript.Rotate)
            ? TimelineScript.WithLabSide(script, lab.isFlippedUp)
            : TimelineScript.LabRotation(lab.isFlippedUp) + script;
    }

    /// <summary>The camera items of a view whose other items may have laid the body on its other side.</summary>
    public static string CameraOnTable(string camera, string others) =>
        string.Concat(TimelineScript.Items(OnTable(camera + others)).Where(item => item.Command == TimelineScript.CameraMove));

    private static string OnTable(string script, SceneObject? structure, GrossAnatomyLabManager lab)
    {
        string lying = lab.TranslateExploreViewTimelineForGAL(structure, script);

        // From where somebody looks at a whole body, a tooth alone would be a speck on the table; from close by, a thigh bone a wall.
        return structure is not null && Framing.CameraToSee(structure) is { } camera
            ? TimelineScript.WithCamera(lying, camera)
            : lying;
    }

    /// <summary>Pivot, yaw, pitch and distance; none in a script that leaves the camera alone.</summary>
    private static float[]? CameraIn(string? script) =>
        TimelineScript.Items(script).FirstOrDefault(item => item.Command == TimelineScript.CameraMove) is { Arguments: { Length: >= 6 } texts }
            ? [.. texts.Take(6).Select(text => Numbers.ParseOr(text, float.NaN))]
            : null;

    /// <summary>All subviews beside the active one are layers of what that shows.</summary>
    private static bool ShowsSamePlace(ViewManager views)
    {
        Vector3? Target(QuickviewJSON view) => CameraIn(view.GetTimeline()) is [var x, var y, var z, ..] ? new Vector3(x, y, z) : null;
        return Lab is not { inGrossAnatomyLabMode: true } && views.GetCurrentActiveView() is { } active && Target(active) is { } target
            && views.GetActiveSubviewParent()?.GetSubviews()?.All(view =>
                Target(view) is { } other && Vector3.Distance(target, other) < SamePlace) == true;
    }

    private static bool IsTourStop(ViewManager views) =>
        views.GetCurrentRootView()?.GetSubviewSelectionInterface() == "tour"
        && views.GetActiveSubviewParent()?.GetSubviewSelectionInterface() == "tour";

    // Who has looked for something else meanwhile would not see it from there.
    private static bool TracksStructureWithLandmarks(ViewManager views) =>
        views.IsExploreView() && (views.GetTrackedObject() is not { } structure || Framing.IsInSight(structure))
        && StructureManager.GetStructureJSONByEntryID(views.GetTrackedStructureID())?.DoesExploreViewHaveLandmarks() == true;
}
