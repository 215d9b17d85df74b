using Orvalis.Input;
using Selection = Orvalis.Views.actionObject.Selection;
using Visibility = Orvalis.Views.actionObject.Visibility;

namespace Orvalis.Views;

// Turns a script into keyframes. Scripts arrive in shared links too: an item that cannot be read is logged and skipped.
public sealed partial class TimelineManagerFunctions
{
    /// <summary>Input is held back while the camera moves, so a script must not make it move for ever.</summary>
    private const float LongestCameraMove = 60;

    /// <summary>Far beyond any place or angle in a scene, and far below where sums of such numbers become infinite.</summary>
    private const float LargestNumber = 1e6f;

    private static readonly Dictionary<string, (Visibility Visibility, Selection Selection)> StructureCommands = new()
    {
        [TimelineScript.DisableRender] = (Visibility.Disable, Selection.Deselect),
        [TimelineScript.EnableRender] = (Visibility.Enable, Selection.Unchanged),
        [TimelineScript.Transparent] = (Visibility.Fade, Selection.Unchanged),
        [TimelineScript.Select] = (Visibility.Unchanged, Selection.Select),
        [TimelineScript.Solid] = (Visibility.Show, Selection.Deselect),
        [TimelineScript.Deselect] = (Visibility.Show, Selection.Deselect),
    };

    private readonly Dictionary<float, int> keyHash = [];

    /// <summary>In the order of their first items.</summary>
    public List<keyframeObject> keyframes { get; } = [];

    /// <summary>For each keyframe, by ID, the structures that the script has taken out.</summary>
    public List<Dictionary<string, SceneObject>> disabledObjects { get; } = [];

    public static string getIdFromString(string argument) => TimelineScript.IDIn(argument);

    /// <summary>The text is looked for in each whole item, its closing brace included.</summary>
    public static string RemoveCommandsContaining(string script, string text) =>
        string.Join('}', script.Split('}').Where(piece => piece == "" || !(piece + "}").Contains(text)));

    private static cameraAniObject HoldCamera()
    {
        ObjectInspectionCamera camera = ObjectInspectionCamera.instance;
        Vector3 pivot = camera.PivotPosition - Main_ZQ.instance.FullBody.Position;
        return new cameraAniObject
        {
            fn = cameraAniObject.Orbit,
            fromX = camera.X,
            fromY = camera.Y,
            fromD = camera.DistanceFromPivot,
            fromPivot = pivot,
            toX = camera.X,
            toY = camera.Y,
            toD = camera.DistanceFromPivot,
            toPivot = pivot,
        };
    }

    /// <summary>The first so many texts as numbers; null when there are fewer, or one is no usable number.</summary>
    private static float[]? ReadNumbers(string[] texts, int count)
    {
        var numbers = new float[count];
        for (int i = 0; i < count; i++)
        {
            if (i >= texts.Length || !Numbers.TryParse(texts[i], out numbers[i]) || MathF.Abs(numbers[i]) > LargestNumber)
            {
                return null;
            }
        }

        return numbers;
    }

    private static bool AddCameraMove(keyframeObject keyframe, TimelineItem item)
    {
        string[] arguments = item.Arguments;
        if (arguments.Length >= 6)
        {
            arguments[5] = arguments[5].Replace(',', '.');
        }

        if (ReadNumbers(arguments, 6) is not [var x, var y, var z, var yaw, var pitch, var distance]
            || !Numbers.TryParse(item.Duration, out float seconds)
            || seconds is < 0 or > LongestCameraMove)
        {
            return false;
        }

        cameraAniObject before = keyframe.cameraData ?? keyframe.prevCameraData ?? HoldCamera();
        keyframe.cameraData = new cameraAniObject
        {
            fn = cameraAniObject.Move,
            startTime = keyframe.startTime,
            duration = seconds,
            fromX = before.toX,
            fromY = before.toY,
            fromD = before.fn == cameraAniObject.Move
                ? before.toD
                : ObjectInspectionCamera.instance.StoredDistance(before.toD),
            fromPivot = before.toPivot,
            toX = yaw,
            toY = pitch,
            toD = distance,
            toPivot = new Vector3(x, y, z),
        };
        return true;
    }

    /// <summary>Logs an ID that no loaded scene has.</summary>
    private static SceneObject? FindStructure(string argument)
    {
        SceneObject? structure = TimelineScript.Find(argument);
        if (structure is not null || getIdFromString(argument) is not { Length: > 0 } id)
        {
            return structure;
        }

        Log.Info($"Game Object {id} not found");
        id = guiMenu.RetrieveSpecialID(id);
        structure = KestruneSceneManager.instance.GetStructureByID(id);
        if (structure is null)
        {
            Log.Error("We are referencing an Object ID that no longer exists: " + id);
        }

        return structure;
    }

    private void prepTimeline(string script, ScriptPlacement placement, float overrideARScale)
    {
        if (placement.StandsUpFirst)
        {
            ObjectInspectionCamera.instance.ResetParentRotation();
        }

        foreach (TimelineItem item in TimelineScript.Items(script))
        {
            if (placement.LeavesOut(item))
            {
                continue;
            }

            try
            {
                if (!addTimelineAction(item, overrideARScale))
                {
                    Log.Warning($"The timeline item {item} cannot be read and is skipped.");
                }
            }
            catch (Exception error)
            {
                Log.Error($"The timeline item {item} failed and is skipped", error);
            }
        }
    }

    /// <returns>False for an item that cannot be read.</returns>
    private bool addTimelineAction(TimelineItem item, float overrideARScale)
    {
        if (item.StartTime is not { } startTime || item.Command == "")
        {
            return false;
        }

        int index = KeyframeAt(startTime);
        if (item.Command == TimelineScript.CameraMove)
        {
            return AddCameraMove(keyframes[index], item);
        }

        if (!StructureCommands.ContainsKey(item.Command))
        {
            return ActAtOnce(item, overrideARScale);
        }

        addActionToFrame(index, item.Argument, item.Command);
        return item.Argument != "";
    }

    private int KeyframeAt(float startTime)
    {
        if (keyHash.TryGetValue(startTime, out int index))
        {
            return index;
        }

        cameraAniObject? inForce = keyframes is [.., var last] ? last.cameraData ?? last.prevCameraData : null;
        addKeyframe(startTime, [], keyframes.Count == 0 ? HoldCamera() : inForce, inForce);
        return keyframes.Count - 1;
    }

    private void addKeyframe(
        float startTime, List<actionObject> actions, cameraAniObject? camera, cameraAniObject? previousCamera)
    {
        keyHash[startTime] = keyframes.Count;
        keyframes.Add(new keyframeObject
        {
            startTime = startTime,
            actions = actions,
            cameraData = camera,
            prevCameraData = previousCamera,
        });

        // Only the first keyframe is played. Copies for the others let a long script use up the memory.
        disabledObjects.Add([]);
    }

    private void addActionToFrame(int index, string argument, string command)
    {
        if (FindStructure(argument) is not { } structure)
        {
            return;
        }

        var action = new actionObject(structure, StructureCommands[command].Visibility, StructureCommands[command].Selection);
        keyframes[index].actions.Add(action);
        NoteDisabled(action, disabledObjects[index]);
    }
}
