using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Input;

// Writes the pose as timeline items. Their distances are in command units: 1 is the least and 58 about the greatest.
public sealed partial class ObjectInspectionCamera
{
    private const float CommandDistanceRange = 57;

    /// <summary>The pose as a "cameraMove" item; for the lab, the body's turn on the table follows.</summary>
    public string GetCameraString(bool fromGAL = false)
    {
        string move = CameraItem(PivotPosition, X, Y, DistanceFromPivot);
        if (!fromGAL)
        {
            return move;
        }

        bool isFlippedUp = GrossAnatomyLabManager.instance is { isFlippedUp: true };
        return move + TimelineScript.LabRotation(isFlippedUp);
    }

    /// <summary>Any pose as a "cameraMove" item; the distance is given in world units.</summary>
    public string CameraItem(Vector3 pivot, float yaw, float pitch, float distance) =>
        $"{{0|1|cameraMove|{StoredPose(pivot, yaw, pitch, distance)}}}";

    /// <summary>The fields of such an item. A flight that ends there comes back to the very same picture.</summary>
    public string StoredPose(Vector3 pivot, float yaw, float pitch, float distance)
    {
        float[] pose = [pivot.X, pivot.Y, pivot.Z, yaw, pitch, StoredDistance(distance)];
        return Fields(pose.Select(value => MathF.Round(value * 1000) / 1000));
    }

    /// <summary>Empty while the angles are free.</summary>
    public string GetLimitRotationString() => m_shouldLimitRotation
        ? $"{{0||limitcamera|{Fields([m_limitRotationMinX, m_limitRotationMaxX, m_limitRotationMinY, m_limitRotationMaxY])}}}"
        : "";

    /// <summary>From command units to world units; without <paramref name="isFullDistance"/>, for a difference of two.</summary>
    public float ModifyDistanceForNewFieldOfView(float val, bool isFullDistance = true) =>
        isFullDistance ? DistanceMin + (val - 1) * DistanceMax / CommandDistanceRange : DistanceMax * val / CommandDistanceRange;

    /// <summary>The inverse of <see cref="ModifyDistanceForNewFieldOfView"/>.</summary>
    public float ModifyDistanceForOldFieldOfView(float val, bool isFullDistance = true) =>
        isFullDistance ? (val - DistanceMin) * CommandDistanceRange / DistanceMax + 1 : val * CommandDistanceRange / DistanceMax;

    /// <summary>
    /// From world units in this window to command units, which suit a window of any shape. Who looks from as far as one can sees the
    /// whole body, and would see only its middle from a share of that.
    /// </summary>
    public float StoredDistance(float distance) =>
        ModifyDistanceForOldFieldOfView(distance == MaxDistanceFromPivot ? distance : distance / FactorInUse);

    private static string Fields(IEnumerable<float> values) => string.Join('|', values.Select(value => Numbers.Format(value)));
}
