namespace Orvalis.Bench.Cross;

/// <summary>
/// One thing that a user can do. Whatever of it is left to chance has to be its choice, or the step could not be done again.
/// </summary>
/// <param name="Choices">What it can be done with at this moment; none when it cannot be done.</param>
internal sealed record UserAction(string Name, Func<IEnumerable<string>> Choices, Action<string> Do)
{
    public const int Rare = 1, Usual = 4, Central = 12;

    public UserAction(string name, Func<bool> isPossible, Action act)
        : this(name, () => isPossible() ? [""] : [], _ => act())
    {
    }

    /// <summary>How often it is drawn beside the others.</summary>
    public int Weight { get; init; } = Usual;
}
