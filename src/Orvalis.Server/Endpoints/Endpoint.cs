namespace Orvalis.Server;

/// <summary>Whom an endpoint serves. This is checked before its own code runs.</summary>
internal enum Access
{
    /// <summary>Any client.</summary>
    Anyone,

    /// <summary>Any client, about an account that exists.</summary>
    AnyoneAboutAccount,

    /// <summary>A client with a cookie, about that cookie's account.</summary>
    SignedIn,

    /// <summary>A client with the cookie of the account that the form names.</summary>
    Owner,
}

internal sealed record Endpoint(string Name, Access Access, Func<Call, Reply> Answer)
{
    public string EmailField { get; init; } = "email";

    /// <summary>It answers in plain text, also that there is no such account.</summary>
    public bool IsPlain { get; init; }

    /// <summary>It tries a password or tells who has an account, and so has the lower rate.</summary>
    public bool IsAttempt { get; init; }

    /// <summary>It hashes a password, which takes a core for a tenth of a second.</summary>
    public bool IsSlow { get; init; }

    public bool TakesPayload { get; init; }

    public Reply NoSuchAccount => IsPlain ? new Reply("User NOT found in Database") : Reply.Failure("not_found_in_database");
}
