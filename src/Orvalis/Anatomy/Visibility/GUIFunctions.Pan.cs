namespace Orvalis.Anatomy;

public sealed partial class GUIFunctions
{
    /// <summary>Slides the body by so many pixels, as seen at the depth of its centre, and stops a camera move.</summary>
    public void dragBody(float xChange, float yChange)
    {
        ObjectInspectionCamera orbit = ObjectInspectionCamera.instance;
        Camera camera = orbit.mainCamera;

        // Measured at depth 1 and scaled down: on a near plane of 0.01 a pixel is lost in the rounding of world positions.
        Vector3 way = camera.ScreenToWorldPoint(new Vector3(-xChange, -yChange, 1)) - camera.ScreenToWorldPoint(Vector3.UnitZ);
        Vector3 wayOnNearPlane = way * camera.Near;
        Vector3 corner = camera.ScreenToWorldPoint(new Vector3(0, 0, camera.Near));
        float reach = Vector3.Distance(wayOnNearPlane, corner) / camera.Near;

        orbit.UpdateCamera(orbit.PivotPosition + orbit.Owner.Parent!.PointToLocal(wayOnNearPlane) * reach);
        CameraFunctions.instance.animating = false;
    }
}
