using Stage.Hosting;
using Stage.Input;

namespace Orvalis.Desktop.Viewer;

/// <summary>
/// Carries a camera round some meshes: a drag turns them, a drag with another button slides them, the wheel comes closer.
/// </summary>
public sealed class Turntable : Component
{
    private const float DegreesPerPixel = 0.35f;
    private const float ZoomPerNotch = 0.87f;
    private const float Margin = 1.1f;

    /// <summary>As a share of the scene's size.</summary>
    private const float DarkeningReach = 0.024f;

    private readonly Bounds bounds;
    private readonly float size;
    private Vector3 target;
    private float yaw;
    private float pitch;
    private float zoom = 1;

    public Turntable(Camera camera, IReadOnlyList<MeshRenderer> renderers)
    {
        Camera = camera;
        Renderers = renderers;
        bounds = renderers.Select(renderer => renderer.Bounds).DefaultIfEmpty().Aggregate((all, one) => all.Including(one));
        size = bounds.Size.Length() is > 0 and var diagonal ? diagonal : 1;
        target = bounds.Center;
        camera.DarkeningReach = DarkeningReach * size;
    }

    public Camera Camera { get; }

    public IReadOnlyList<MeshRenderer> Renderers { get; }

    public bool IsHeld { get; private set; }

    private float Distance
    {
        get
        {
            // A picture that is shifted aside, out of a panel's way, has that much less room on either hand.
            float aspect = Camera.Aspect * (1 - 2 * MathF.Abs(Camera.LensShift.X) / Screen.Width);
            float half = MathF.Max(bounds.Size.Y, bounds.Size.X / aspect) / 2;
            float fitting = Margin * half / MathF.Tan(float.DegreesToRadians(Camera.FieldOfView / 2)) + bounds.Size.Z / 2;
            return zoom * MathF.Max(fitting, size / 2);
        }
    }

    public void Turn(float right, float up)
    {
        yaw += right;
        pitch = Math.Clamp(pitch - up, -90, 90);
        PlaceCamera();
    }

    protected override void OnCreate() => PlaceCamera();

    protected override void OnUpdate()
    {
        bool turns = InputState.IsHeld(MouseButton.Left);
        bool slides = InputState.IsHeld(MouseButton.Right) || InputState.IsHeld(MouseButton.Middle);
        Vector2 moved = IsHeld ? InputState.PointerDelta : default;
        IsHeld = turns || slides;
        if (slides)
        {
            target -= UnderPointer(moved) - UnderPointer(default);
        }

        if (InputState.Wheel.Y != 0)
        {
            ZoomTowardsPointer(InputState.Wheel.Y);
        }

        Vector2 turn = turns && !slides ? moved * DegreesPerPixel / Screen.DisplayScale : default;
        Turn(turn.X, turn.Y);
    }

    private Vector3 UnderPointer(Vector2 offset) =>
        Camera.ScreenToWorldPoint(new Vector3(InputState.PointerPosition + offset, Distance));

    private void ZoomTowardsPointer(float notches)
    {
        float next = Math.Clamp(zoom * MathF.Pow(ZoomPerNotch, notches), 0.02f, 3);
        target = bounds.NearestPoint(Vector3.Lerp(UnderPointer(default), target, next / zoom));
        zoom = next;
    }

    private void PlaceCamera()
    {
        Owner.Rotation = Rotations.FromEuler(pitch, yaw, 0);
        Owner.Position = target - Owner.Forward * Distance;
        Camera.Near = Distance / 30;
        Camera.Far = Distance + 2 * size;
    }
}
