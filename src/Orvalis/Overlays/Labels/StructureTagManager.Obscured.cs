using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Input;

namespace Orvalis.Overlays;

// Who changes what shows, or ends a gesture, asks for another look at what is covered.
public sealed partial class StructureTagManager
{
    private const float ButtonDelay = 0.2f;

    private bool needsObscuredTest;

    public static Camera BodyCamera => ARModeController.instance is { arModeOn: true } ar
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
    [Promised]
    public static Dictionary<Vector2, SceneObject?> GetStructuresAtScreenPoints(IReadOnlyDictionary<string, Vector2> points) =>
        SecretColorManager.instance.GetStructuresAtScreenPoints(points, BodyCamera,
            ignoreFadedObjects: true, checkSurroundingPoints: true);

    private IEnumerator TestAfter(Wait wait)
    {
        yield return wait;
        DetermineObscuredStructuresWithTags();
    }
}
