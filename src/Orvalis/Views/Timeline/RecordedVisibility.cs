namespace Orvalis.Views;

/// <summary>
/// How a structure was last set. The visibility summaries of <see cref="UtilityFunctions"/> count the other way round.
/// </summary>
public enum RecordedVisibility
{
    Shown,
    Faded,
    Hidden,
}
