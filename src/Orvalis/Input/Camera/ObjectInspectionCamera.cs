using Orvalis.Anatomy;
using Orvalis.AR;
using Orvalis.Overlays;
using Orvalis.Views;

namespace Orvalis.Input;

/// <summary>
/// The camera through which the body is seen. It orbits a pivot at a distance; the pivot is in the space of its parent,
/// the rig, and angles are degrees that are never wrapped to the shorter way.
/// </summary>
public sealed partial class ObjectInspectionCamera : Manager<ObjectInspectionCamera>
{
    /// <summary>From the window's lower edge to the upper. Stored views are framed for it.</summary>
    public const float FieldOfView = 47;

    // In a window narrower than this the picture shrinks, so that the arms stay in it. A phone's camera stands further back,
    // and at its furthest a whole body must fit below a quiz's question.
    private const float NarrowestAspect = 0.64f, NarrowestPhoneAspect = 0.56f;
    private const float m_outsideRadius = 12.5f;
    private const float DefaultLimit = 75;

    private float m_initDistance;
    private bool m_shouldLimitRotation;
    private float m_limitRotationMinX = -DefaultLimit;
    private float m_limitRotationMaxX = DefaultLimit;
    private float m_limitRotationMinY = -DefaultLimit;
    private float m_limitRotationMaxY = DefaultLimit;

    public Camera mainCamera { get; set; } = null!;

    public Light mainLight { get; set; } = null!;

    /// <summary>It draws first, so its background is the colour behind the body.</summary>
    public Camera glassBodyCamera { get; set; } = null!;

    [Promised]
    public Camera MainCamera { get => mainCamera; set => mainCamera = value; }

    [Promised]
    public Light MainLight { get => mainLight; set => mainLight = value; }

    [Promised]
    public Camera GlassBodyCamera { get => glassBodyCamera; set => glassBodyCamera = value; }

    /// <summary>The yaw. Like the rest of the pose, a new value shows only after <c>UpdateCamera</c>.</summary>
    public float X { get; set; }

    /// <summary>The pitch.</summary>
    public float Y { get; set; }

    /// <summary>The roll.</summary>
    public float Z { get; set; }

    public Vector3 PivotPosition { get; set; }

    /// <summary>Negative once the camera has passed the pivot.</summary>
    public float DistanceFromPivot { get; set; }

    /// <summary>With <see cref="DistanceMax"/> it anchors the scale of stored distances; it limits nothing.</summary>
    public float DistanceMin { get; set; } = 0.1f;

    public float DistanceMax { get; set; } = 12.5f;

    /// <summary>How many times more the lens takes in than the window's shape asks for. No pose or command knows of it.</summary>
    public float LensSpread
    {
        get;
        set
        {
            field = value;
            AdjustLens();
        }
    } = 1;

    public float MaxDistanceFromPivot { get; set; }

    public float MaxDistancePastPivot { get; set; }

    /// <summary>Of the capsule that stands for the body. The camera may go into it, but not out on the far side.</summary>
    public float InsideRadius => IsInLab ? 3.25f : 1.5f;

    public float InsideHeight => IsInLab ? 1.5f : 3.25f;

    /// <summary>Where the camera stands within its range: 0 is the farthest, 1 the nearest.</summary>
    public float Closeness => 1 - (MaxDistancePastPivot + DistanceFromPivot) / (MaxDistancePastPivot + MaxDistanceFromPivot);

    private static bool IsInLab => GrossAnatomyLabManager.instance is { inGrossAnatomyLabMode: true };

    private SceneObject Rig => Owner.Parent!;

    [Promised]
    public static float ClampAngle(float angle, float min, float max) => angle switch
    {
        < -360 => Maths.Clamp(angle + 360, min, max),
        > 360 => Maths.Clamp(angle - 360, min, max),
        _ => Maths.Clamp(angle, min, max),
    };

    public static float AngleSigned(Vector3 from, Vector3 to, Vector3 axis) =>
        float.RadiansToDegrees(MathF.Atan2(Vector3.Dot(axis, Vector3.Cross(from, to)), Vector3.Dot(from, to)));

    [Promised]
    public static Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Vector3 angles) =>
        pivot + Rotations.FromEuler(angles).Turn(point - pivot);

    /// <summary>The one operation that places the camera. Angles and distance have limits, the pivot has none.</summary>
    public void UpdateCamera(float dist, Vector3 newPivot, float xAngle, float yAngle, bool ignoreJoystickUpdate = false)
    {
        m_placed = dist == DistanceFromPivot ? m_placed : (dist, FactorInUse);
        PivotPosition = newPivot;
        X = Limited(xAngle, m_limitRotationMinX, m_limitRotationMaxX);
        Y = Limited(yAngle, m_limitRotationMinY, m_limitRotationMaxY);

        Quaternion rotation = Rotations.FromEuler(Y, X, Z);
        Vector3 forward = rotation.Turn(Vector3.UnitZ);
        MaxDistancePastPivot = Vector3.Distance(FarLimit(new KestruneRay(newPivot, forward)), newPivot);
        MaxDistanceFromPivot = m_outsideRadius;
        DistanceFromPivot = Maths.Clamp(dist, -MaxDistancePastPivot, MaxDistanceFromPivot);

        Owner.LocalPosition = newPivot - forward * DistanceFromPivot;
        Owner.LocalRotation = rotation;

        if (!ignoreJoystickUpdate && Joystick.instance is { Enabled: true } joystick)
        {
            joystick.UpdateZoomSlider(Closeness);
        }
    }

    public void UpdateCamera(float dist, bool ignoreJoystickUpdate = false) =>
        UpdateCamera(dist, PivotPosition, X, Y, ignoreJoystickUpdate);

    public void UpdateCamera(Vector3 newPivot, bool ignoreJoystickUpdate = false) =>
        UpdateCamera(DistanceFromPivot, newPivot, X, Y, ignoreJoystickUpdate);

    public void UpdateCamera(float dist, Vector3 newPivot, bool ignoreJoystickUpdate = false) =>
        UpdateCamera(dist, newPivot, X, Y, ignoreJoystickUpdate);

    /// <summary>Answers as if the camera stood there, with its target in the middle. The picture stays as it is.</summary>
    /// <param name="direction">Yaw and pitch; none for the present ones.</param>
    public T LookFrom<T>(float dist, Vector3 pivot, Func<T> look, (float Yaw, float Pitch)? direction = null)
    {
        (float distanceNow, Vector3 pivotNow, Vector2 shiftNow) = (DistanceFromPivot, PivotPosition, mainCamera.LensShift);
        (float yawNow, float pitchNow) = (X, Y);
        (float, float) placed = m_placed;
        mainCamera.LensShift = default;
        UpdateCamera(dist, pivot, direction?.Yaw ?? X, direction?.Pitch ?? Y, ignoreJoystickUpdate: true);
        AdjustLens();
        T answer = look();
        mainCamera.LensShift = shiftNow;
        UpdateCamera(distanceNow, pivotNow, yawNow, pitchNow, ignoreJoystickUpdate: true);
        m_placed = placed;
        AdjustLens();
        return answer;
    }

    public float DistanceAt(float closeness) =>
        (1 - closeness) * (MaxDistanceFromPivot + MaxDistancePastPivot) - MaxDistancePastPivot;

    /// <summary>X is the yaw and Y the pitch; a pair of limits that are both 0 leaves its axis free.</summary>
    public void LimitRotation(bool val, float xMin, float xMax, float yMin, float yMax)
    {
        m_shouldLimitRotation = val;
        (m_limitRotationMinX, m_limitRotationMaxX) = (xMin, xMax);
        (m_limitRotationMinY, m_limitRotationMaxY) = (yMin, yMax);
    }

    public void resetCamera()
    {
        Z = 0;
        UpdateCamera(m_initDistance, Vector3.Zero, 0, 0);
    }

    /// <summary>The arguments name the axes turned about: the first is the pitch, the second the yaw.</summary>
    public void setCameraView(float newX, float newY)
    {
        Z = 0;
        UpdateCamera(DistanceFromPivot, PivotPosition, newY % 360, newX % 360);
    }

    [Promised]
    public float GetPanValue() => Maths.Clamp01(DistanceFromPivot / (MaxDistanceFromPivot / 10));

    public Vector3 GetParentRotation() => Rig.EulerAngles;

    public void SetParentRotation(Vector3 rot, float overrideARScale = 0) => Rig.EulerAngles = rot;

    public void ResetParentRotation()
    {
        SetParentRotation(Vector3.Zero);
        ARModeController.instance?.UpdateBodyConfiguration(false, 0);
    }

    /// <summary>
    /// Turns the rig in one second, which flips the body on the lab table. The camera stays on the part of the body at which it aims.
    /// </summary>
    public Routine AnimateParentRotation(Vector3 rot)
    {
        ARModeController.instance?.StartFlippingBody();

        // On the main object, because the camera's own is switched off in AR mode.
        return Main_ZQ.instance.StartRoutine(TurnRig(rot));
    }

    protected override void OnCreate()
    {
        mainCamera ??= Owner.Require<Camera>();
        mainLight ??= Owner.FindChild(CameraRig.KeyLightName)?.Get<Light>()!;
        glassBodyCamera ??= Owner.FindChild(CameraRig.GlassBodyCameraName)?.Get<Camera>()!;

        // Nothing is drawn until the body has been set up for its sex.
        mainCamera.CullingMask = 0;

        Vector3 placement = Owner.LocalEulerAngles;
        Z = placement.Z;
        m_initDistance = m_outsideRadius - InsideRadius;
        UpdateCamera(m_initDistance, Vector3.Zero, placement.Y, placement.X);
        ListenToControls();
    }

    protected override void OnFirstFrame()
    {
        // The limits of the view that is left must not bend the pose with which the next one opens.
        ViewManager.instance.onInitializeQuickview += (_, _, _) => m_shouldLimitRotation = false;
        ViewManager.instance.onFinishLaunchQuickview += LimitRotationForView;
    }

    /// <summary>Before the info box looks how much room the body has.</summary>
    protected override void OnUpdate()
    {
        FollowShapeOfWindow();
        AdjustLens();
    }

    protected override void OnAfterUpdate()
    {
        ApplyRequestedRotation();
        AdjustLens();
        NoteFraming();
        RecordSettledZoom();
    }

    private float Limited(float angle, float min, float max)
    {
        if (!m_shouldLimitRotation || (min == 0 && max == 0))
        {
            return angle;
        }

        return angle > max ? max : MathF.Max(angle, min);
    }

    private Vector3 FarLimit(KestruneRay sight)
    {
        // Asked for the exit itself: from straight above or below, the function's result is the entry.
        KestruneCapsuleMath.IntersectRayCapsule(
            sight, KestruneCapsule.Upright(InsideRadius, InsideHeight), out _, out Vector3 exit, out _, out _);
        if (!exit.Coincides(Vector3.Zero))
        {
            return exit;
        }

        var outside = new KestruneSphere(Vector3.Zero, m_outsideRadius);
        return KestruneCapsuleMath.IntersectRaySphere(sight, outside, out _, out float far) ? sight.PointAt(far) : Vector3.Zero;
    }

    private void AdjustLens()
    {
        mainCamera.Near = DistanceFromPivot switch
        {
            > 20 => 1,
            > 10 => 0.25f,
            > 5 => 0.1f,
            _ => 0.01f,
        };

        float widening = (UniversalAppMaster.IsIPhone() ? NarrowestPhoneAspect : NarrowestAspect) * Screen.Height / Screen.Width;
        widening = MathF.Max(1, widening) * LensSpread;
        mainCamera.FieldOfView = widening == 1
            ? FieldOfView
            : 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(FieldOfView / 2)) * widening));
        glassBodyCamera?.FieldOfView = mainCamera.FieldOfView;
    }

    private IEnumerator LimitRotationForView(bool isSubview, bool isFirstViewLoaded)
    {
        bool isLimited = ViewSettings.IsFeatureOn(ViewSettings.LIMIT_ROTATION);
        LimitRotation(isLimited, -DefaultLimit, DefaultLimit, -DefaultLimit, DefaultLimit);
        yield break;
    }

    private IEnumerator TurnRig(Vector3 target)
    {
        Vector3 start = GetParentRotation(), aim = Rig.PointToWorld(PivotPosition);
        float near = DistanceFromPivot, far = near;
        if (RunningAR is null)
        {
            TurnRigAround(aim, target, near);
            far = MathF.Max(near, NearestOutside());
            TurnRigAround(aim, start, near);
        }

        float time = 0;
        while (time < 1)
        {
            StructureTagManager.instance?.UpdateAllTags();
            TurnRigAround(aim, Maths.Lerp(start, target, time), Maths.Lerp(near, far, time));
            ARModeController.instance?.UpdateBodyConfiguration(false, 0);
            time += Clock.FrameTime;
            yield return null;
        }

        TurnRigAround(aim, target, far);
        ARModeController.instance?.UpdateBodyConfiguration(false, 0);
        ARModeController.instance?.StopFlippingBody();
        ViewNavigationController.UpdateViewNavigatorData();
    }

    private void TurnRigAround(Vector3 aim, Vector3 rotation, float distance)
    {
        SetParentRotation(rotation);
        UpdateCamera(distance, Rig.PointToLocal(aim));
    }

    /// <summary>Who looks at something from close by would stand within the body once that is seen from behind.</summary>
    private float NearestOutside() => LookFrom(MaxDistanceFromPivot, PivotPosition, () =>
        ModelAhead.Meet(mainCamera, TargetOnScreen) is { } met ? DistanceFromPivot - met.Way : 0);
}
