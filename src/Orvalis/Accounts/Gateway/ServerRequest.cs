namespace Orvalis.Accounts;

/// <summary>A form for one endpoint and, once it has been sent, its own reply.</summary>
public sealed class ServerRequest(string endpoint, params (string Name, string Value)[] fields)
{
    public string Endpoint => endpoint;

    public IReadOnlyList<(string Name, string Value)> Fields => fields;

    /// <summary>Besides those of every request.</summary>
    public IReadOnlyList<(string Name, string Value)> Headers { get; init; } = [];

    public ServerReply Reply { get; internal set; } = new("The request was not sent", hasArrived: false);

    /// <summary>False when the gateway has dealt with the reply itself, or none arrived.</summary>
    public bool IsForCaller { get; internal set; }

    /// <summary>The address that says whose account is meant; none in a request about an item alone.</summary>
    internal string? Email => Array.Find(fields, one => one.Name is "email" or "current_email").Value;

    internal bool HoldsPassword => fields.Any(one => one.Name.EndsWith("password", StringComparison.Ordinal));

    public IEnumerator Send() => UserAccountManager.Instance.Send(this);

    internal ServerRequest Replacing(string value, string other) =>
        new(endpoint, [.. fields.Select(field => field.Value == value ? (field.Name, other) : field)]);
}
