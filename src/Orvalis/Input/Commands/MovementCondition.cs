namespace Quorvane.EventSystem.Conditions;

/// <summary>Holds when a pointer has moved far enough, in pixels.</summary>
public abstract class MovementCondition(float threshold) : Condition
{
    protected readonly float distanceThreshold = threshold;
    protected Vector2 previousPosition;
    protected Vector2 currentPosition;

    protected float LastStep => Vector2.Distance(currentPosition, previousPosition);

    public override bool Evaluate() => LastStep >= distanceThreshold;

    public abstract override void Update();
}
