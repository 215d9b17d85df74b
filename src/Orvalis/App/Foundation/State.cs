namespace Orvalis.App;

/// <summary>One state of a <see cref="StateMachine"/>. It enters and exits in two phases, or at once when forced.</summary>
public abstract class State
{
    /// <summary>Despite its name a time: the seconds that a transition takes.</summary>
    public float defaultAnimationSpeed { get; set; } = 0.3f;

    /// <summary>True while the state is entering or exiting.</summary>
    public bool transitioning { get; protected set; }

    /// <summary>Starts the entry. A state that animates calls <see cref="FinishEnter"/> when it has arrived.</summary>
    public virtual void BeginEnter() => transitioning = true;

    public virtual void FinishEnter() => transitioning = false;

    /// <summary>Exits at once, unless a state overrides it and calls <see cref="FinishExit"/> later.</summary>
    public virtual void BeginExit()
    {
        transitioning = true;
        FinishExit();
    }

    public virtual void FinishExit() => transitioning = false;

    /// <summary>Puts the control into this state's final look, without animation.</summary>
    public virtual void ForceEnter() { }

    public virtual void ForceExit() { }

    public virtual Curve GenerateAnimationCurve(float startValue, float endValue) =>
        GenerateAnimationCurve(startValue, endValue, 0, defaultAnimationSpeed);

    public Curve GenerateAnimationCurve(float startValue, float endValue, float startTime, float endTime) =>
        Curve.Ease(startValue, endValue, endTime - startTime, startTime);
}
