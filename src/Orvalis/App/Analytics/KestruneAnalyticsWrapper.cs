namespace Orvalis.App;

/// <summary>The one entry through which interface events are reported.</summary>
public static class KestruneAnalyticsWrapper
{
    public static void doEventHit(
        string category, string action, string? label = null, IReadOnlyList<CustomDimension>? dimensions = null) =>
        new EventHit(category, action, label ?? "") { Dimensions = dimensions ?? [] }.send();
}
