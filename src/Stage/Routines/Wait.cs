namespace Stage;

/// <summary>The places in a frame at which routines go on.</summary>
internal enum ResumePoint
{
    PhysicsStep,
    Update,
    EndOfFrame,
}

/// <summary>What a routine yields to pause. Yielding null waits for the next frame.</summary>
public class Wait
{
    /// <summary>Until this frame has been laid out and drawn; yielded at that point, until the next one has.</summary>
    public static readonly Wait EndOfFrame = new(ResumePoint.EndOfFrame);

    public static readonly Wait PhysicsStep = new(ResumePoint.PhysicsStep);

    internal static readonly Wait NextFrame = new(ResumePoint.Update);

    private const double Rounding = 1e-6;

    private readonly Func<bool>? condition;

    private protected Wait(ResumePoint point, Func<bool>? condition = null)
    {
        Point = point;
        this.condition = condition;
    }

    internal ResumePoint Point { get; }

    internal virtual bool IsOver => condition?.Invoke() ?? true;

    /// <summary>Whether a routine goes on without losing a frame when the wait is over already.</summary>
    internal bool CanBeSkipped { get; private protected init; }

    /// <summary>Counted from this call; at least until the next frame.</summary>
    public static Wait Seconds(float seconds)
    {
        double end = Clock.ExactTime + seconds - Rounding;
        return new Wait(ResumePoint.Update, () => Clock.ExactTime >= end);
    }

    /// <summary>As <see cref="Seconds"/>, but stalls count too.</summary>
    public static Wait RealSeconds(float seconds)
    {
        double end = Clock.RealTime + seconds - Rounding;
        return new Wait(ResumePoint.Update, () => Clock.RealTime >= end);
    }

    /// <summary>Asks now and then once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(ResumePoint.Update, condition) { CanBeSkipped = true };

    /// <inheritdoc cref="Until"/>
    public static Wait While(Func<bool> condition) => Until(() => !condition());

    /// <summary>As yielding the routine itself, but the waiting one goes on even if it fails.</summary>
    public static Wait Settled(Routine routine) => new RoutineWait(routine, sharesFailure: false);

    internal sealed class RoutineWait : Wait
    {
        public RoutineWait(Routine routine, bool sharesFailure)
            : base(ResumePoint.Update, () => !routine.IsRunning)
        {
            Routine = routine;
            SharesFailure = sharesFailure;
            CanBeSkipped = true;
        }

        public Routine Routine { get; }

        public bool SharesFailure { get; }
    }
}
