namespace Orvalis.App;

/// <summary>Why the application cannot get on with its start.</summary>
public enum StartProblem
{
    NoPack,
    Unreadable,
    NoMemory,
    Stalled,
}
