/*
 * Brings a saved quickview up to date in place. ConvertQuickview first swaps a scene that cannot
 * be loaded, then rewrites the timeline text step by step and stores it at the end. The timeline
 * is a row of items that end in '}' and hold fields parted by '|'; the helpers cut out whole
 * items, rewrite them and put them back by text replacement. A muscle action view keeps just its
 * first camera item.
 */
using System.Diagnostics.CodeAnalysis;

namespace Orvalis.Views;

/// <summary>
/// Rewrites a view that an earlier version saved, so that its scene, structures and camera suit today's content.
/// </summary>
public static partial class LegacyQuickviewConverter
{
    private const float PivotCorrection = 1.5f;
    private const float TabletDistanceFactor = 1.5f;
    /// <summary>
    /// Counted from zero after splitting at '|', so the text before the first bar is field 0.
    /// </summary>
    private const int PivotHeightField = 4;

    private static readonly string[] CameraCommands = ["|c|", "|cameraMove|"];
    private static readonly string[] StructureCommands = ["|e|", "|enableRender|", "|t|", "|transparent|", "|s|", "|select|"];

    /// <summary>In place. A camera item whose numbers cannot be read stays as it is.</summary>
    public static void ConvertQuickview(QuickviewJSON quickview, bool updateZoomFactor)
    {
        (string? original, string? scene) = (quickview.GetTimeline(), quickview.GetScene());
        // A scene that can be loaded keeps its name even if the tables hold a successor for it.
        if (!string.IsNullOrEmpty(scene) && !SceneLoader.CanLoad(scene) && MapLegacyScene(scene) is var mapped && mapped != scene)
        {
            Log.Info($"Legacy scene {scene} detected. Using {mapped} instead");
            quickview.fields.scene = mapped;
        }

        if (original is null)
        {
            return;
        }

        string timeline = original;
        // The old name decides here, as the variable still holds it after the field was
        // overwritten.
        bool isMuscleAction = scene is not null && MusclesLegacyMuscleActionSceneMapping.ContainsKey(scene);
        if (isMuscleAction && FirstCameraItem(timeline) is { } only)
        {
            // The camera item becomes the whole timeline, so the other commands are dropped.
            timeline = FormatCameraCommandFromLegacyMuscleAction(only);
        }

        // Searched afresh, because the step above may have rewritten the camera item.
        if (updateZoomFactor && FirstCameraItem(timeline) is { } camera)
        {
            timeline = timeline.Replace(camera, AdjustCameraCommandZoomFactorForLegacyView(camera));
        }

        foreach (string item in GetCommandsContainedInTimeline(original, "|pinsOn|"))
        {
            // An item that already holds the new ID is passed over, so a second conversion does
            // not apply the same pair again.
            timeline = MusclesPinsPrefabStructureIDMap
                .Where(pin => item.Contains(pin.Key) && !item.Contains(pin.Value))
                .Aggregate(timeline, (text, pin) => text.Replace(item, item.Replace(pin.Key, pin.Value)));
        }

        quickview.SetTimeline(MapUpdatedStructureIDsInTimeline(timeline));
    }

    public static string MapLegacyScene(string scene) => MusclesLegacyMuscleActionSceneMapping.GetValueOrDefault(scene)
        ?? MusclesLegacyPathologySceneMapping.GetValueOrDefault(scene, scene);

    /// <summary>
    /// Asks the tables alone, so it can be true for a scene that ConvertQuickview leaves in place
    /// because it loads.
    /// </summary>
    [Promised]
    public static bool ContainsOldScene(string? scene) => scene is not null && MapLegacyScene(scene) != scene;

    /// <summary>Each item exactly as it stands in the timeline, so that it can be replaced there.</summary>
    public static List<string> GetCommandsContainedInTimeline(string? timeline, params string[] containStrings) =>
        timeline?.Contains('}') == true
            ? [.. timeline.Split('}').Where(piece => containStrings.Any(piece.Contains)).Select(piece => piece + "}")]
            : [];

    public static string FormatCameraCommandFromLegacyMuscleAction(string oldCommand)
    {
        string[] fields = oldCommand.Split('|');
        if (Numbers.TryParse(fields.ElementAtOrDefault(PivotHeightField), out float height))
        {
            // A height of 2.5 becomes 1.
            fields[PivotHeightField] = Numbers.Format(height - PivotCorrection);
        }

        return string.Join('|', fields);
    }

    public static string AdjustCameraCommandZoomFactorForLegacyView(string cameraCommand)
    {
        int last = cameraCommand.LastIndexOf('|') + 1;
        if (!Numbers.TryParse(cameraCommand[last..].Replace("}", ""), out float distance))
        {
            return cameraCommand;
        }

        // On an iPad a distance of 10 becomes 15; elsewhere it is merely rounded to three
        // decimals.
        distance *= UniversalAppMaster.IsIPad() ? TabletDistanceFactor : 1;
        string adjusted = cameraCommand[..last] + distance.ToString("N3", Numbers.Culture) + "}";
        Log.Info($"adjusting camera command from {cameraCommand} to {adjusted}");
        return adjusted;
    }

    /// <summary>An item of a structure that was split becomes several items; that of a removed one goes.</summary>
    [return: NotNullIfNotNull(nameof(oldTimeline))]
    public static string? MapUpdatedStructureIDsInTimeline(string? oldTimeline)
    {
        string? timeline = oldTimeline;
        // Replace changes equal items all at once, so each distinct one needs a single pass.
        foreach (string item in GetCommandsContainedInTimeline(oldTimeline, StructureCommands).Distinct())
        {
            string oldID = TimelineScript.IDIn(item).Replace("}", "");
            if (!LegacyStructureIDsMapping.TryGetValue(oldID, out string? newIDs))
            {
                continue;
            }

            // With "a|b" as the new IDs the item is written twice, first with a, then with b. A
            // mapping without IDs yields empty text, which deletes the item.
            string replacement = string.Concat(
                newIDs.Split('|', StringSplitOptions.RemoveEmptyEntries).Select(id => item.Replace(oldID, id)));
            Log.Info(replacement == ""
                ? $"deleting this command: {item}" : $"replacing this command: {item} with: {replacement}");
            timeline = timeline?.Replace(item, replacement);
        }

        return timeline;
    }

    private static string? FirstCameraItem(string timeline) =>
        GetCommandsContainedInTimeline(timeline, CameraCommands).FirstOrDefault();
}
