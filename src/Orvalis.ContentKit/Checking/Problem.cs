namespace Orvalis.ContentKit.Checking;

/// <summary>One thing that is wrong with a pack, and the resource in which it stands.</summary>
public sealed record Problem(ProblemKind Kind, string Resource, string Description)
{
    public override string ToString() => $"{Resource}: {Description} ({Kind})";
}
