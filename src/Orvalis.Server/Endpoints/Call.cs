namespace Orvalis.Server;

/// <summary>One posted form, and whom it is about.</summary>
internal sealed class Call(IFormCollection form, Session? session)
{
    /// <summary>None without a valid cookie.</summary>
    public Session? Session => session;

    /// <summary>The network address that it came from.</summary>
    public string Address { get; init; } = "";

    /// <summary>What the client calls its device; empty when it does not say.</summary>
    public string Device { get; init; } = "";

    /// <summary>By which the one who asks is known again later: the device or, where that has no name, the session.</summary>
    public string Asker => Device != "" ? Secrets.Digest(Device) : session?.Digest ?? "";

    /// <summary>If given, nothing is to happen to what has changed after it. In seconds since 1970.</summary>
    public long? UnmodifiedSince { get; init; }

    /// <summary>The account that the form names, at the endpoints whose forms name one.</summary>
    public Account Account { get; set; } = null!;

    /// <summary>The account of the cookie; without one, a number that no account has.</summary>
    public long Caller => session?.AccountID ?? 0;

    /// <summary>Empty when it is missing or given twice.</summary>
    public string this[string field] => form[field] is [{ } value] ? value : "";

    /// <summary>Cut to a length, and without anything that could begin a line of a reply or a mail.</summary>
    public string Line(string field, int longest = 200) =>
        string.Concat(this[field].EnumerateRunes().Where(rune => !System.Text.Rune.IsControl(rune)).Take(longest));
}
