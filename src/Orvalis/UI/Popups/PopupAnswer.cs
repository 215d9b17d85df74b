namespace Orvalis.UI;

/// <summary>
/// One button of a popup. In the bottom row the first is also what Escape does, and the last is coloured and answers
/// Return.
/// </summary>
public sealed record PopupAnswer(string TextID, Action? Action = null)
{
    public static readonly PopupAnswer Cancel = new("cancel");
    public static readonly PopupAnswer Ok = new("ok");

    /// <summary>Asked first. It shows the errors of a form and says no; then nothing else happens.</summary>
    public Func<bool>? Check { get; init; }

    public AfterAnswer Then { get; init; }

    /// <summary>For the first of the row: what Escape does in place of its action.</summary>
    public Action? ByEscape { get; init; }

    /// <summary>Stands across the whole width, above the row and below the upper answers named before it.</summary>
    public bool IsUpper { get; init; }

    /// <summary>For an upper answer: Escape gives this one, not the first of the row.</summary>
    public bool Cancels { get; init; }

    /// <summary>For an upper answer: it starts out with the keyboard's focus, and so answers Return.</summary>
    public bool HasFocus { get; init; }

    /// <summary>Set to overrule its place in the row.</summary>
    public bool? IsColoured { get; init; }

    /// <summary>Its words are red, unless the button is coloured.</summary>
    public bool IsDestructive { get; init; }
}
