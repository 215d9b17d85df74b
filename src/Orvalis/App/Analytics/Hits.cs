/*
 * Turns each kind of usage report into a flat JSON object for the client and a readable line for
 * the log. A caller makes a record and calls send, which passes the record and its JSON to
 * AssetStoreAnalytics.Report; that calls toString for the log.
 */
using System.Text.Json.Nodes;

namespace Orvalis.App;

/// <summary>One usage report.</summary>
public interface IAnalyticsHit
{
    /// <summary>Hands it to the client and has that dispatch it.</summary>
    void send();

    string toString();
}

/// <summary>A fact that is attached to an event under a number.</summary>
public sealed record CustomDimension(int number, string value);

public sealed record AppViewHit(string screen) : IAnalyticsHit
{
    public void send() => AssetStoreAnalytics.Report(this, new() { ["screen"] = screen });

    public string toString() => $"App view hit: screen=\"{screen}\"";
}

/// <param name="value">Below 0 for none.</param>
public sealed record EventHit(string category, string action, string label = "", int value = -1) : IAnalyticsHit
{
    public IReadOnlyList<CustomDimension> Dimensions { get; init; } = [];

    public void send()
    {
        JsonObject report = [];
        (string Name, string Text)[] texts =
        [
            (nameof(category), category), (nameof(action), action), (nameof(label), label),
            .. Dimensions.Select(dimension => ($"dimension{dimension.number}", dimension.value)),
        ];
        // The names become JSON keys, so renaming a parameter renames what is reported. Empty
        // texts are left out, and of two dimensions with the same number the later wins.
        foreach ((string name, string text) in texts.Where(entry => !string.IsNullOrEmpty(entry.Text)))
        {
            report[name] = text;
        }

        // 0 is a real value and is reported, as for a flag that is "no".
        if (value >= 0)
        {
            report[nameof(value)] = value;
        }

        AssetStoreAnalytics.Report(this, report);
    }

    /// <summary>
    /// The value shows only beside a label: with an empty label and value 5, the JSON holds the 5
    /// but the log line does not.
    /// </summary>
    public string toString() => $"Event hit: category=\"{category}\" action=\"{action}\""
        + (label == "" ? "" : $" label=\"{label}\"" + (value >= 0 ? $" value={value}" : ""));
}

public sealed record ExceptionHit(string description, bool isFatal) : IAnalyticsHit
{
    public void send() => AssetStoreAnalytics.Report(this, new() { ["exception"] = description, ["fatal"] = isFatal });

    public string toString() => $"Exception hit: description=\"{description}\" Fatal? {(isFatal ? "Yes" : "No")}";
}
