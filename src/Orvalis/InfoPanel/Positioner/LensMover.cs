using Orvalis.Input;

namespace Orvalis.InfoPanel;

/// <summary>Moves the picture of the body in the window, by the cameras' lens, so that no pose, undo step or saved view changes.</summary>
public sealed class LensMover : Component
{
    public const float GlideSeconds = 0.6f;

    private static readonly AnimatedProperty<LensMover> ShiftX = ShiftAlong(0), ShiftY = ShiftAlong(1);

    private static readonly AnimatedProperty<LensMover> Spread = new(_ => Orbit.LensSpread, (_, value) => Orbit.LensSpread = value);

    private (Vector2 Shift, float Spread) goal;

    static LensMover() => World.Cleared += () => onShift = null;

    /// <summary>The picture of the body has moved, though the camera has not.</summary>
    public static event Action? onShift;

    /// <summary>Where the body stands at this moment.</summary>
    public BodyPlace Place => new(MiddleOfView + Shift, Orbit.LensSpread);

    public bool IsMoving => Glide.IsPlaying;

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    /// <summary>The pixel at which the target shows while the picture has not been moved.</summary>
    public static Vector2 MiddleOfView => Orbit.mainCamera.Viewport.Center * Screen.Size;

    private Vector2 Shift
    {
        get => Orbit.mainCamera.LensShift;
        set
        {
            Orbit.mainCamera.LensShift = Orbit.glassBodyCamera.LensShift = value;
            onShift?.Invoke();
        }
    }

    private ClipPlayer Glide => Owner.GetOrAdd<ClipPlayer>();

    /// <summary>But for a part of a pixel.</summary>
    public bool IsAt(BodyPlace place) => ShiftFor(place) == (Shift, Orbit.LensSpread);

    public void Stop() => Glide.Stop();

    /// <summary>Without a glide.</summary>
    public void Set(BodyPlace place)
    {
        Stop();
        (Shift, Orbit.LensSpread) = ShiftFor(place);
    }

    /// <summary>Does nothing while it is on its way there, or has only just set out for some other place.</summary>
    public void GlideTo(BodyPlace place)
    {
        (Vector2 Shift, float Spread) wanted = ShiftFor(place);

        // A glide that started anew in each frame of a growing box would never get going.
        bool hasJustSetOut = IsMoving && Glide.Time < GlideSeconds / 2;
        if (hasJustSetOut || wanted == (IsMoving ? goal : (Shift, Orbit.LensSpread)))
        {
            return;
        }

        goal = wanted;
        Glide.EaseTo(this, ShiftX, goal.Shift.X, GlideSeconds);
        Glide.EaseTo(this, ShiftY, goal.Shift.Y, GlideSeconds);
        Glide.EaseTo(this, Spread, goal.Spread, GlideSeconds);
        Glide.Play();
    }

    private static AnimatedProperty<LensMover> ShiftAlong(int axis) =>
        new(mover => mover.Shift[axis], (mover, value) => mover.Shift = mover.Shift.WithElement(axis, value));

    private static (Vector2 Shift, float Spread) ShiftFor(BodyPlace place) =>
        (Vector2.Round(place.Target - MiddleOfView), place.Spread);
}
