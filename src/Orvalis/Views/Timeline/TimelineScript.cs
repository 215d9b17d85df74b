using System.Text.RegularExpressions;
using Orvalis.Overlays;

namespace Orvalis.Views;

/// <summary>Reads and writes the text that says how model and camera are to look: items in braces, one after another.</summary>
public static partial class TimelineScript
{
    public const string EnableRender = "enableRender";
    public const string DisableRender = "disableRender";
    public const string Transparent = "transparent";
    public const string Solid = "solid";
    public const string Select = "select";
    public const string Deselect = "deselect";
    public const string CameraMove = "cameraMove";
    public const string Zoom = "zoom";
    public const string RadiusBlast = "radiusBlast";
    public const string Rotate = "rotate";
    public const string ARConfig = "arconfig";
    public const string LimitCamera = "limitcamera";
    public const string ShowPins = "showPins";
    public const string SelectPin = "selectPin";
    public const string ShowPaint = "showPaint";
    public const string ShowPaintForAllPins = "showPaintForAllPins";
    public const string ShowAllPaint = "showAllPaint";
    public const string SelectLandmark = "selectLandmark";

    /// <summary>Shows the pins and the paint of a structure.</summary>
    public const string PinsOn = "pinsOn";

    /// <summary>The same as <see cref="ShowAllPaint"/>.</summary>
    public const string PaintOn = "paintOn";

    /// <summary>Shows a structure without making the script start from a model that is all hidden.</summary>
    public const string EnableForShowAll = "enableForShowAll";

    /// <summary>More than it takes to show, fade and select every structure of both bodies by itself.</summary>
    private const int MostItems = 20_000;

    /// <summary>Each of these concerns the whole view, or takes the place of what the one before it has done.</summary>
    private static readonly HashSet<string> CommandsThatCountOnce =
    [
        Zoom, RadiusBlast, Rotate, ARConfig, LimitCamera, SelectPin, SelectLandmark, ShowPaintForAllPins, ShowAllPaint, PaintOn,
    ];

    /// <summary>These act at their time. All others do so while the script is being read.</summary>
    private static readonly HashSet<string> CommandsThatWait =
        [EnableRender, DisableRender, Transparent, Solid, Select, Deselect, EnableForShowAll, CameraMove];

    private const string FaceUp = "|0|90|268";
    private const string FaceDown = "|0|270|272";

    private static readonly OrderedDictionary<string, string> ShortForms = new()
    {
        ["e"] = EnableRender,
        ["s"] = Select,
        ["c"] = CameraMove,
        ["t"] = Transparent,
        ["r"] = Rotate,
        ["a"] = ARConfig,
        ["l"] = LimitCamera,
    };

    /// <summary>Those about pins, paint and landmarks, which no step of the history tracks.</summary>
    public static IReadOnlyList<string> UntrackedCommands { get; } =
        [ShowPins, PinsOn, SelectPin, ShowPaint, ShowPaintForAllPins, ShowAllPaint, PaintOn, SelectLandmark];

    /// <summary>All that a script can say.</summary>
    public static IEnumerable<string> Commands =>
        [.. CommandsThatWait, Zoom, RadiusBlast, Rotate, ARConfig, LimitCamera, .. UntrackedCommands];

    /// <summary>
    /// The first character of each is taken for its opening brace, unseen. A script without end is read only so far. What is said
    /// again counts only where it is said last, so that the work which a script can cause has a bound: the model's size.
    /// </summary>
    public static IEnumerable<TimelineItem> Items(string? script)
    {
        string[] pieces = (script ?? "").Split('}', StringSplitOptions.RemoveEmptyEntries);
        if (pieces.Length > MostItems)
        {
            Log.Once(LogLevel.Warning, $"A timeline has more than {MostItems} items. The rest is left out.");
        }

        HashSet<(string, string)> later = [];
        List<TimelineItem> items = [.. pieces.Take(MostItems).Select(piece => new TimelineItem(piece[1..]))];
        return items.AsEnumerable().Reverse().Where(item => later.Add(MeaningOf(item))).Reverse();
    }

    /// <summary>An item at time 0.</summary>
    public static string Item(string command, string argument) => $"{{0||{command}|{argument}}}";

    public static string LongForm(string command) => ShortForms.GetValueOrDefault(command, command);

    public static string ExpandShortForms(string script) =>
        ShortForms.Aggregate(script, (text, form) => text.Replace($"|{form.Key}|", $"|{form.Value}|"));

    /// <summary>What follows the first "~"; empty when there is none.</summary>
    public static string IDIn(string argument) => argument.IndexOf('~') is >= 0 and var mark ? argument[(mark + 1)..] : "";

    /// <summary>"~" and the ID; for an object without one, such as the root of a scene, its name.</summary>
    public static string ArgumentFor(SceneObject structure) =>
        UtilityFunctions.getID(structure) is { Length: > 0 } id ? "~" + id : structure.Name;

    /// <summary>
    /// The object that an argument names, in the newest scene that has it. Nothing outside the anatomy is found.
    /// </summary>
    public static SceneObject? Find(string argument)
    {
        KestruneSceneManager scenes = KestruneSceneManager.instance;
        return IDIn(argument) is { Length: > 0 } id ? scenes.GetStructureByID(id) : scenes.GetMemberWithoutID(argument);
    }

    /// <param name="camera">An item, which takes the place of the first that sets the camera.</param>
    public static string WithCamera(string script, string camera) => CameraItem().Replace(script, _ => camera, count: 1);

    /// <summary>The item that lays the body on the lab table.</summary>
    public static string LabRotation(bool faceUp) => "{0||" + Rotate + (faceUp ? FaceUp : FaceDown) + "}";

    // A scene's root has a name only, and the pins take an ID from behind any number of marks.
    private static (string Command, string Target) MeaningOf(TimelineItem item) =>
        CommandsThatCountOnce.Contains(item.Command) ? (item.Command, "")
        : item is { Argument: not "", Command: not CameraMove }
            && (item.StartTime == 0 || !CommandsThatWait.Contains(item.Command))
            ? (item.Command, UtilityFunctions.getID(item.Argument))
        : ("", item.Body);

    /// <summary>
    /// Wherever the script lays the body on the lab table, makes it lie on the given side, with the camera on the same part of it.
    /// </summary>
    public static string WithLabSide(string script, bool faceUp)
    {
        (string from, string to) = faceUp ? (FaceDown, FaceUp) : (FaceUp, FaceDown);
        string turned = script.Replace($"|{Rotate}{from}", $"|{Rotate}{to}").Replace("|r" + from, "|r" + to);
        return turned == script ? script : CameraTarget().Replace(turned, item => item.Groups["command"].Value
            + (Numbers.TryParse(item.Groups["target"].Value.Split('|'), out Vector3 target)
                ? Numbers.Format(GrossAnatomyLabManager.FromOtherSide(target, faceUp))
                : item.Groups["target"].Value));
    }

    [GeneratedRegex(@"(?<command>\|(?:cameraMove|c)\|)(?<target>[^|}]*\|[^|}]*\|[^|}]*)")]
    private static partial Regex CameraTarget();

    [GeneratedRegex(@"\{0\|1\|(?:cameraMove|c)\|[^}]*\}")]
    private static partial Regex CameraItem();
}
