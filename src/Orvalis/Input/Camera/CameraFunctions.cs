using Orvalis.Overlays;
using Quorvane.EventSystem.Controls;

namespace Orvalis.Input;

/// <summary>
/// Moves the camera smoothly from its pose to a target, one step for each physics step. Others may set the targets and
/// flags themselves and then start <see cref="animateCamera"/>.
/// </summary>
public sealed partial class CameraFunctions : Manager<CameraFunctions>
{
    private const string RunningMove = "myAnimation";
    private const float Tolerance = 0.001f;

    /// <summary>A move ran to its end; not raised when it is cut short. A listener removes itself.</summary>
    public event Action? onCameraAnimationEnded;

    /// <summary>While it is set, input and view changes are held back. Clearing it stops the move where it is.</summary>
    public bool animating { get; set; }

    public float animationStartTime { get; set; }

    public float animationDuration { get; set; } = 1;

    public float defaultDuration { get; set; } = 1;

    public string? animationID { get; set; }

    public float aniX { get; set; }

    public float aniY { get; set; }

    public float aniDistance { get; set; }

    public Vector3 aniPivotPosition { get; set; }

    public float fromX { get; set; }

    public float fromY { get; set; }

    public float fromDistance { get; set; }

    public Vector3 fromPivotPosition { get; set; }

    /// <summary>The move goes out to the home pose instead of to the targets.</summary>
    public bool gainPerspective { get; set; }

    /// <summary>The next step switches to the object targets.</summary>
    public bool newZoom { get; set; }

    public float objAniX { get; set; }

    public float objAniY { get; set; }

    public float objAniDistance { get; set; }

    public Vector3 objAniPivotPosition { get; set; }

    [Promised]
    public Vector3 groupCenter { get; set; }

    public Vector3 groupMin { get; set; } = new(100);

    public Vector3 groupMax { get; set; }

    /// <summary>Where the move under way will end; none while the camera rests.</summary>
    public (Vector3 Pivot, float Yaw, float Pitch, float Distance)? Destination => this switch
    {
        { animating: false } => null,
        { newZoom: true } => (objAniPivotPosition, objAniX, objAniY, objAniDistance),
        { gainPerspective: true } => (Vector3.Zero, 0, 0, Orbit.DistanceMax),
        _ => (aniPivotPosition, aniX, aniY, aniDistance),
    };

    private static ObjectInspectionCamera Orbit => ObjectInspectionCamera.instance;

    // A move without a duration is over at once; it would otherwise hold back all input for ever.
    private float Progress =>
        animationDuration > 0 ? (Clock.Time - animationStartTime) / animationDuration : float.PositiveInfinity;

    /// <summary>Starts a move from the from-pose to the targets. A time of 0 jumps, and raises no event.</summary>
    public void DoAnimation(float t)
    {
        if (t == 0)
        {
            FinishAnimation();
            return;
        }

        gainPerspective = false;
        StartMove(t);
    }

    public void FinishAnimation() => Orbit.UpdateCamera(aniDistance, aniPivotPosition, aniX, aniY);

    /// <summary>Takes the camera's present pose as the one that the next move starts from.</summary>
    public void StartFromCurrentPose() =>
        (fromX, fromY, fromDistance, fromPivotPosition) = (Orbit.X, Orbit.Y, Orbit.DistanceFromPivot, Orbit.PivotPosition);

    /// <summary>One step of the move. While <see cref="animating"/> is set, every physics step starts another.</summary>
    public IEnumerator animateCamera()
    {
        StructureTagManager.instance?.UpdateAllTags();
        float progress = Progress;
        aniDistance = MathF.Min(aniDistance, Orbit.DistanceMax);
        if (newZoom)
        {
            TurnToObjectTargets();
            yield return Wait.PhysicsStep;
        }

        yield return gainPerspective ? PullBack(progress) : Approach(progress);
    }

    protected override void OnCreate()
    {
        animationStartTime = Clock.Time;
        Controls.OnSetCamera += KeyPressPanHandler;
    }

    protected override void OnPhysicsStep()
    {
        if (animating)
        {
            StartRoutine(animateCamera());
        }
    }

    private static bool IsAt(float yaw, float pitch, float distance, Vector3 pivot) =>
        MathF.Abs(Orbit.X % 360 - yaw) < Tolerance
        && MathF.Abs(Orbit.Y % 360 - pitch) < Tolerance
        && MathF.Abs(Orbit.DistanceFromPivot - distance) < Tolerance
        && Vector3.LessThanAll(Vector3.Abs(Orbit.PivotPosition - pivot), new Vector3(Tolerance));

    private static float NearerWholeTurn(float angle) => MathF.Abs(angle) <= 180 ? 0 : MathF.CopySign(360, angle);

    private static void PlaceAtHome() => Orbit.UpdateCamera(Orbit.DistanceMax, Vector3.Zero, 0, 0);

    private void StartMove(float duration)
    {
        animating = true;
        animationDuration = duration;
        animationStartTime = Clock.Time;
        animationID = RunningMove;
        StartRoutine(animateCamera());
    }

    private void StopMove()
    {
        animating = false;
        animationID = null;
    }

    private IEnumerator Approach(float progress)
    {
        if (progress > 1 || IsAt(aniX, aniY, aniDistance, aniPivotPosition))
        {
            FinishAnimation();
            StopMove();
            onCameraAnimationEnded?.Invoke();
            yield break;
        }

        PlaceOnTheWayTo(aniX, aniY, aniDistance, aniPivotPosition, progress);
        yield return Wait.PhysicsStep;
    }

    private IEnumerator PullBack(float progress)
    {
        bool isTimeUp = progress > 1;
        if (!isTimeUp && !IsAt(0, 0, Orbit.DistanceMax, Vector3.Zero))
        {
            PlaceOnTheWayTo(NearerWholeTurn(fromX), NearerWholeTurn(fromY), Orbit.DistanceMax, Vector3.Zero, progress);
            yield return Wait.PhysicsStep;
        }
        else if (!newZoom)
        {
            PlaceAtHome();
            StopMove();
            if (isTimeUp)
            {
                onCameraAnimationEnded?.Invoke();
            }
        }
        else if (isTimeUp)
        {
            TurnToObjectTargets();
            StartFromCurrentPose();
            animationDuration = defaultDuration;
            yield return Wait.PhysicsStep;
        }
        else
        {
            TurnToObjectTargets();
            yield return Wait.PhysicsStep;
            PlaceAtHome();
        }
    }

    private void PlaceOnTheWayTo(float yaw, float pitch, float distance, Vector3 pivot, float progress) => Orbit.UpdateCamera(
        Maths.Lerp(fromDistance, distance, progress),
        Maths.Lerp(fromPivotPosition, pivot, progress),
        Maths.Lerp(fromX, yaw, progress),
        Maths.Lerp(fromY, pitch, progress));

    private void TurnToObjectTargets()
    {
        (aniX, aniY, aniDistance, aniPivotPosition) = (objAniX, objAniY, objAniDistance, objAniPivotPosition);
        gainPerspective = false;
        newZoom = false;
        animating = true;
        animationStartTime = Clock.Time;
    }
}
