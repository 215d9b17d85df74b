namespace Quorvane.EventSystem.Conditions;

/// <summary>Something that must hold at the moment a command begins; it is not asked again while the command runs.</summary>
public abstract class Condition
{
    public abstract bool Evaluate();

    [Promised]
    public Type GetConditionType() => GetType();

    public virtual void Update() { }
}
