namespace Quorvane.EventSystem.Conditions;

/// <summary>Conditions that must all hold. They are asked in order, and the first that fails ends the test.</summary>
public sealed class ConditionList(params Condition[] conditions)
{
    public Condition[] Conditions { get; } = conditions;

    public bool Evaluate() => Array.TrueForAll(Conditions, static condition => condition.Evaluate());

    public void Update() => Array.ForEach(Conditions, static condition => condition.Update());
}
