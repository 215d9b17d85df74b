namespace Orvalis.Authoring.DevTools;

/// <summary>Drives a camera through a frustum whose four bounds, at the near plane, can be set one by one.</summary>
public sealed class ProjectionExperiment : Component
{
    /// <summary>Without one it does nothing.</summary>
    public Camera? thisCam;

    public float multiplierFactor = 1;
    public float left = -0.2f, right = 0.2f, top = 0.2f, bottom = -0.2f;

    /// <summary>For column vectors and OpenGL's clip space.</summary>
    public static Matrix4x4 PerspectiveOffCenter(float left, float right, float bottom, float top, float near, float far) => new(
        2 * near / (right - left), 0, (right + left) / (right - left), 0,
        0, 2 * near / (top - bottom), (top + bottom) / (top - bottom), 0,
        0, 0, -(far + near) / (far - near), -(2 * far * near) / (far - near),
        0, 0, -1, 0);

    protected override void OnAfterUpdate() => thisCam?.OwnProjection = PerspectiveOffCenter(multiplierFactor * left,
        multiplierFactor * right, multiplierFactor * bottom, multiplierFactor * top, thisCam.Near, thisCam.Far);
}
