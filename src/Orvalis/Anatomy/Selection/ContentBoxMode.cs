namespace Orvalis.Anatomy;

/// <summary>Says where a change of the selection comes from, and so what the info box makes of it.</summary>
public static class ContentBoxMode
{
    /// <summary>The only mode that leaves the info box as it is.</summary>
    public const string DoNotUpdate = "doNotUpdateContentBox";

    public const string FromSearch = "fromSearch";

    /// <summary>A tap on a "^" part that selects the whole.</summary>
    public const string BubbledUp = "bubbledUpObject";

    public const string Placeholder = "placeholder";

    /// <summary>Whether a group that is selected in this mode is what the info box then speaks of.</summary>
    public static bool NamesGroups(string mode) => mode is DoNotUpdate or FromSearch or BubbledUp;
}
