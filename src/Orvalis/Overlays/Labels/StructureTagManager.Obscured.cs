using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;

namespace Orvalis.Overlays;

// A label is dimmed while its structure cannot be seen where it points. That costs a pick, so it is never asked during a gesture.
public sealed partial class StructureTagManager
{
    private const float ButtonDelay = 0.2f;

    private bool needsObscuredTest;

    internal static Camera BodyCamera => ARModeController.instance is { arModeOn: true } ar
        ? ar.GetARBodyCamera()
        : ObjectInspectionCamera.instance.mainCamera;

    /// <summary>Behind the introduction the camera draws nothing, and a pick would find no structure at all.</summary>
    private static bool IsBodyCovered => BodyCamera.CullingMask == 0;

    /// <summary>The test runs before this frame is drawn, when all who hear the same key or gesture have acted.</summary>
    public void DetermineObscuredStructuresWithTags() => needsRefresh = needsObscuredTest = true;

    public void DetermineObscuredStructuresWithTagsDelayed(float seconds) => StartRoutine(TestAfter(Wait.Seconds(seconds)));

    [Promised]
    public void DetermineObscuredStructuresWithTagsDelayedForButton() => DetermineObscuredStructuresWithTagsDelayed(ButtonDelay);

    public IEnumerator WaitForCameraToUpdateObscured()
    {
        yield return null;
        yield return TestAfter(Wait.While(() => CameraFunctions.instance.animating));
    }

    /// <param name="points">In pixels, by the ID of the structure that is expected there.</param>
    public static Dictionary<Vector2, SceneObject?> GetStructuresAtScreenPoints(IReadOnlyDictionary<string, Vector2> points) =>
        SecretColorManager.instance.GetStructuresAtScreenPoints(points, BodyCamera,
            ignoreFadedObjects: ViewSettings.GetBoolValue(ViewSettings.LABELS_SEE_THROUGH_FADED), checkSurroundingPoints: true);

    private IEnumerator TestAfter(Wait wait)
    {
        yield return wait;
        DetermineObscuredStructuresWithTags();
    }

    private void DimObscuredTags()
    {
        Dictionary<string, Vector2> points = [];
        Rect free = TagArea.Current.Free;
        foreach ((string id, StructureTag tag) in tags)
        {
            bool isHidden = KestruneSceneManager.instance.GetStructureByID(id) is { } structure
                && UtilityFunctions.findSystemVisibility(structure) == UtilityFunctions.Hidden;
            if (isHidden || !free.Contains(tag.leaderLine.Target))
            {
                tag.MarkAsObscured();
            }
            else
            {
                points[id] = tag.leaderLine.Target * ScalingManager.ScaleFactor;
            }
        }

        Dictionary<Vector2, SceneObject?> picked = points.Count > 0 ? GetStructuresAtScreenPoints(points) : [];
        foreach ((string id, Vector2 point) in points.Where(entry => picked[entry.Value] is not null))
        {
            if (KestruneSceneManager.instance.GetStructureByID(id) is { } own
                && picked[point]!.IsWithin(VisibilityFunctions.CopyInUse(own)))
            {
                tags[id].MarkAsUnobscured();
            }
            else
            {
                tags[id].MarkAsObscured();
            }
        }
    }
}
