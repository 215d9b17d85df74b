using System.Text;

namespace Stage.Web;

/// <summary>One HTTP request. Exactly the headers given are sent, and no cookie is kept between calls.</summary>
public sealed record WebCall(string Address)
{
    /// <summary>Of the file beside <see cref="TargetFile"/> that takes the reply until it is whole.</summary>
    public const string DraftExtension = ".tmp";

    public HttpMethod Method { get; init; } = HttpMethod.Get;

    public IReadOnlyList<(string Name, string Value)> Headers { get; init; } = [];

    public byte[]? Body { get; init; }

    /// <summary>For the whole call, by the wall's clock; <see cref="Timeout.InfiniteTimeSpan"/> for none.</summary>
    public required TimeSpan TimeLimit { get; init; }

    /// <summary>How long the server may stay silent. For a large download this is the better limit.</summary>
    public TimeSpan SilenceLimit { get; init; } = Timeout.InfiniteTimeSpan;

    /// <summary>The most bytes that the reply may have.</summary>
    public required long SizeLimit { get; init; }

    /// <summary>Where a successful reply goes instead of into memory. The file appears whole or not at all.</summary>
    public string? TargetFile { get; init; }

    /// <summary>The same call as the POST of a form, with its fields in the order given.</summary>
    public WebCall WithForm(params IEnumerable<(string Name, string Value)> fields) => this with
    {
        Method = HttpMethod.Post,
        Headers = [.. Headers, ("Content-Type", "application/x-www-form-urlencoded")],
        Body = Encoding.ASCII.GetBytes(
            string.Join('&', fields.Select(field => $"{Uri.EscapeDataString(field.Name)}={Uri.EscapeDataString(field.Value)}"))),
    };

    /// <summary>Without the address, which may hold a token.</summary>
    public override string ToString() => $"{Method} call";
}
