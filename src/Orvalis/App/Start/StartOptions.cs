namespace Orvalis.App;

/// <summary>The state in which the application is asked to open. What is not given stays as it was stored.</summary>
public sealed record StartOptions
{
    /// <summary>The ID or entry ID of the view to open after the default one.</summary>
    public string? View { get; init; }

    /// <summary>A share link to open.</summary>
    public string? Link { get; init; }

    /// <summary>The root of the account server, or "own" for the one that the application runs for itself.</summary>
    public string? Server { get; init; }

    /// <summary>The client credential of that server.</summary>
    public string? Credential { get; init; }

    /// <summary>The start is as when a view is asked for, but that view is the default one.</summary>
    public bool StartsAtBody { get; init; }

    /// <summary>No introduction, no question and no last session; the menu starts closed.</summary>
    public bool GoesStraightToView => StartsAtBody || View is not null;

    /// <summary>"male" or "female".</summary>
    public string? Gender { get; init; }

    public string? Language { get; init; }

    public string? Theme { get; init; }

    /// <summary>The phone's interface in place of the tablet's.</summary>
    public bool Phone { get; init; }

    /// <summary>AR mode looks into a simulated room in place of a camera.</summary>
    public bool SimulatesRoom { get; init; }

    /// <summary>The window's size was asked for, so the one of last time is neither used nor replaced.</summary>
    public bool HasOwnSize { get; init; }

    /// <summary>Prints the whole log. Otherwise only warnings and errors are printed.</summary>
    public bool KeepsLog { get; init; }

    /// <summary>The content pack's folder, when it does not lie in its usual place.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>Where settings and the user's work are kept, when not in the system's usual place.</summary>
    public string? DataFolder { get; init; }
}
