using System.Text.Json.Nodes;

namespace Orvalis.Accounts;

/// <summary>What the server answered to one request, or why it did not.</summary>
public sealed class ServerReply
{
    private const int Unauthorized = 401;

    private readonly JsonNode? json;

    /// <summary>For any thread.</summary>
    public ServerReply(string text, bool hasArrived = true)
    {
        (Text, HasArrived) = (text, hasArrived);
        json = hasArrived && text.AsSpan().TrimStart() is ['{' or '[', ..] ? Json.Parse(text, "the server's reply") : null;
    }

    /// <summary>The error's text when nothing arrived.</summary>
    public string Text { get; }

    public bool HasArrived { get; }

    /// <summary>Of HTTP; 0 when there was no answer.</summary>
    public int Status { get; init; }

    /// <summary>When it was sent, in ticks, by the server's clock and in whole seconds.</summary>
    public long? ServerTime { get; init; }

    /// <summary>The server wants the cookie of a sign-in.</summary>
    public bool NeedsSignIn => Status == Unauthorized;

    public bool IsSuccess => Code == "success";

    public bool IsFailure => Code == "failure";

    public JsonNode? Message => json.Member("response").Member("response_message");

    public JsonNode? Errors => json.Member("response").Member("error_code");

    /// <summary>For the log.</summary>
    public string Trouble => Shortened(IsFailure ? "Failure: " + Errors?.ToText() : Text);

    /// <summary>What users have written, in a shared item or as their name, is not the server's word.</summary>
    public bool SaysAccountIsMissing => json is null
        ? IsPlain && Text.Contains("NOT found in Database") && !Text.Contains(UserAccountManager.ProfileMarker)
        : Says("user not found") || Says("not_found_in_database");

    public bool SaysAccountIsFound => (IsPlain && Text.Contains("SUCCESSFULLY found in Database")) || Says("success");

    private bool IsPlain => HasArrived && Text.AsSpan().TrimStart() is not ['{' or '[', ..];

    private string? Code => json.Member("response").Member("response_code").Text();

    public bool HasError(params IEnumerable<string> texts) =>
        texts.Any(text => UserAccountManager.SearchNetworkResponseJSONForMessage(Errors, text));

    /// <summary>Whether it is a value anywhere outside the message.</summary>
    public bool Says(string text) => Holds(json, text);

    private static string Shortened(string text) => text[..Math.Min(text.Length, 200)];

    private static bool Holds(JsonNode? node, string text) => node is JsonObject members
        ? members.Any(member => member.Key != "response_message" && Holds(member.Value, text))
        : UserAccountManager.SearchNetworkResponseJSONForMessage(node, text);
}
