namespace Orvalis.App;

/// <summary>The one entry through which interface events are reported. So far they reach only the log.</summary>
[Placeholder]
public static class KestruneAnalyticsWrapper
{
    public static void doEventHit(string category, string action, string? label = null) =>
        Log.Info($"Event hit: category=\"{category}\" action=\"{action}\""
            + (string.IsNullOrEmpty(label) ? "" : $" label=\"{label}\""));
}
