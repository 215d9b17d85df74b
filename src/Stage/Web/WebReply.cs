using System.Text;

namespace Stage.Web;

public enum WebFailure
{
    None,

    /// <summary>The server answered, but not with a status of success. The body can be read all the same.</summary>
    Status,

    /// <summary>No address, or one that is neither https nor on this machine. Nothing was sent to it.</summary>
    Refused,
    Connection,
    TimedOut,
    TooLarge,
    Disk,
    Cancelled,
}

/// <summary>How a call ended. <see cref="Error"/> never holds the address, so it may be logged and shown.</summary>
public sealed record WebReply(WebFailure Failure, string? Error = null)
{
    /// <summary>0 when there was no answer.</summary>
    public int Status { get; init; }

    public IReadOnlyList<(string Name, string Value)> Headers { get; init; } = [];

    public byte[] Body { get; init; } = [];

    public bool Succeeded => Failure == WebFailure.None;

    public string Text => Encoding.UTF8.GetString(Body).TrimStart('\uFEFF');

    public IEnumerable<string> HeaderValues(string name) =>
        Headers.Where(header => header.Name.Equals(name, StringComparison.OrdinalIgnoreCase)).Select(header => header.Value);

    public override string ToString() => Error ?? $"{Status}";
}
