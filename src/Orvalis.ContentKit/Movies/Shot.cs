using Stage;

namespace Orvalis.ContentKit.Movies;

/// <summary>One line of the script with its place in the film. It begins with the move from the shot before.</summary>
/// <param name="Poses">What the motion goes through, evenly over the shot; the first is where the shot before left it.</param>
/// <param name="SpokenFrom">In seconds of the film, as is <paramref name="SpokenTo"/>.</param>
internal sealed record Shot(
    TableRow Line, Staging Staging, Staging Before, float[] Poses, int FirstFrame, int Frames, float SpokenFrom, float SpokenTo)
{
    public const int FrameRate = 24;
    public const float MoveSeconds = 1.25f;

    /// <summary>Poses come in steps, so that a motion that repeats is drawn only once.</summary>
    private const int PoseSteps = 60;

    public float End => (float)(FirstFrame + Frames) / FrameRate;

    /// <summary>Where the shot before left the camera.</summary>
    public required CameraPose CameraBefore { get; init; }

    /// <summary>The degrees by which the camera goes round while the shot lasts.</summary>
    public float Turn { get; } = Line.Number("turn", 0);

    public int LastFrame => FirstFrame + Frames - 1;

    public static float Ease(float share) => Maths.SmoothStep(0, 1, share);

    /// <summary>How far the camera and the structures have come from the shot before, from 0 to 1.</summary>
    public float ArrivalAt(int frame) => Staging == Before ? 1 : Ease((frame - FirstFrame) / (MoveSeconds * FrameRate));

    public CameraPose CameraAt(int frame)
    {
        (CameraPose from, CameraPose to) = (CameraBefore, Staging == Before ? CameraBefore : Staging.Camera);
        float arrival = ArrivalAt(frame), yaw = to.Yaw + Turn * Ease(Maths.InverseLerp(FirstFrame, LastFrame, frame));
        return new CameraPose(Vector3.Lerp(from.Pivot, to.Pivot, arrival), float.Lerp(from.Yaw, yaw, arrival),
            float.Lerp(from.Pitch, to.Pitch, arrival), float.Lerp(from.Distance, to.Distance, arrival));
    }

    public float PoseAt(int frame)
    {
        float spoken = Maths.InverseLerp(SpokenFrom, SpokenTo, (float)frame / FrameRate) * (Poses.Length - 1);
        int leg = Math.Min((int)spoken, Poses.Length - 1);
        float pose = float.Lerp(Poses[leg], Poses[Math.Min(leg + 1, Poses.Length - 1)], Ease(spoken - leg));
        return MathF.Round(pose * PoseSteps) / PoseSteps;
    }
}
