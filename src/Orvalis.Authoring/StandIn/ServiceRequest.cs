using System.Collections.Specialized;

namespace Orvalis.Authoring.StandIn;

/// <summary>A request as the stand-in service received it.</summary>
/// <param name="Path">The decoded names below the space, such as "entries", an ID and "published".</param>
public sealed record ServiceRequest(
    string Method, string[] Path, NameValueCollection Query, NameValueCollection Headers, byte[] Body)
{
    /// <summary>Without the query, which may hold the token.</summary>
    public override string ToString() => $"{Method} {string.Join('/', Path)}";
}

/// <summary>What the stand-in service answers with an error status.</summary>
internal sealed class Refusal(int status, string message) : Exception(message)
{
    public int Status => status;
}
