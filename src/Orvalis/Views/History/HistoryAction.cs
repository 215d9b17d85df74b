namespace Orvalis.Views;

/// <summary>One change to one structure, or a marker. A state that is null is left as it was.</summary>
/// <param name="actionID">A structure ID, the name of an object that has none, or one of the markers.</param>
public sealed record HistoryAction(string actionID)
{
    public const string DeselectAll = "deselectAll";
    public const string GenderSwap = "genderSwap";
    public const string ShowAll = "showAll";
    public const string Flight = "flight";

    public bool? visible { get; init; }

    public bool? faded { get; init; }

    public bool? selected { get; init; }

    /// <summary>The ID is an object's name, as for the root of a scene.</summary>
    public bool IsName { get; init; }

    /// <summary>How a script names the structure.</summary>
    public string Argument => IsName ? actionID : "~" + actionID;

    /// <summary>
    /// What becomes of the structure whatever it was before: showing makes it solid, and fading brings it back.
    /// </summary>
    public RecordedVisibility? Look => (visible, faded) switch
    {
        (false, _) => RecordedVisibility.Hidden,
        (_, true) => RecordedVisibility.Faded,
        (null, null) => null,
        _ => RecordedVisibility.Shown,
    };

    /// <summary>An action without states for the structure that a script names so.</summary>
    public static HistoryAction For(string argument) =>
        TimelineScript.IDIn(argument) is { Length: > 0 } id ? new(id) : new(argument) { IsName = true };
}
