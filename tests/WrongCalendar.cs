namespace Testing;

/// <summary>Tells another date than the computer's.</summary>
public sealed class WrongCalendar : TimeProvider
{
    public TimeSpan Ahead { get; set; }

    public override DateTimeOffset GetUtcNow() => System.GetUtcNow() + Ahead;
}
