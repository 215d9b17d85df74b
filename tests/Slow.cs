namespace Testing;

/// <summary>The trait of tests that take long, which <c>./test --quick</c> leaves out.</summary>
public static class Slow
{
    public const string Name = "Pace", Value = "Slow";
}
