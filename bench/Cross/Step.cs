namespace Orvalis.Bench.Cross;

/// <summary>An action with one of its choices, such as "open lab_axilla".</summary>
internal sealed record Step(UserAction Action, string Choice)
{
    public bool IsPossible => Action.Choices().Contains(Choice);

    public override string ToString() => $"{Action.Name} {Choice}".TrimEnd();
}
