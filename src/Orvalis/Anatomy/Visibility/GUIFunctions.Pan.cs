using Orvalis.Input;

namespace Orvalis.Anatomy;

public sealed partial class GUIFunctions
{
    /// <summary>What a pan takes as the depth of the thing in view once the camera is at the pivot or past it.</summary>
    private const float NearestPanDepth = 0.3f;

    /// <summary>Slides the body by so many pixels and stops a camera move.</summary>
    public void dragBody(float xChange, float yChange)
    {
        ObjectInspectionCamera orbit = ObjectInspectionCamera.instance;
        Camera camera = orbit.mainCamera;

        // Measured at depth 1 and scaled down: on a near plane of 0.01 a pixel is lost in the rounding of world positions.
        Vector3 way = camera.ScreenToWorldPoint(new Vector3(-xChange, -yChange, 1)) - camera.ScreenToWorldPoint(Vector3.UnitZ);
        Vector3 wayOnNearPlane = way * camera.Near;
        Vector3 corner = camera.ScreenToWorldPoint(new Vector3(0, 0, camera.Near));

        // Close to the head or the feet the body's centre is far away, and at its depth the body would outrun the pointer.
        float depthOfCentre = Vector3.Distance(wayOnNearPlane, corner);
        float reach = MathF.Min(depthOfCentre, MathF.Max(orbit.DistanceFromPivot, NearestPanDepth)) / camera.Near;

        orbit.UpdateCamera(orbit.PivotPosition + orbit.Owner.Parent!.PointToLocal(wayOnNearPlane) * reach);
        CameraFunctions.instance.animating = false;
    }
}
