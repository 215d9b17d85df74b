namespace Quorvane.EventSystem.Conditions;

/// <summary>Holds when a function says so.</summary>
public sealed class BooleanCondition(Func<bool> evaluationFunction) : Condition
{
    public override bool Evaluate() => evaluationFunction();
}
