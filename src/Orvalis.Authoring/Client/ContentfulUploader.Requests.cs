using Stage.Web;

namespace Orvalis.Authoring;

// Addresses, headers and the one place from which a request is sent. Addresses hold the token: never log one.
public sealed partial class ContentfulUploader
{
    public const string ManagementMediaType = "application/vnd.contentful.management.v1+json";
    public const string ContentTypeHeader = "X-Contentful-Content-Type";
    public const string VersionHeaderName = "X-Contentful-Version";

    private const long LargestReply = 256L << 20;

    /// <summary>A reply of more bytes is read on another thread.</summary>
    private const int LargestReplyInAFrame = 64 << 10;

    /// <summary>A job that nobody watches ends as well when the service has fallen silent.</summary>
    private static readonly TimeSpan LongestRequest = TimeSpan.FromMinutes(5);

    private JsonNode? answer;
    private string errorText = "";
    private string refusal = "";

    /// <summary>Why the last request failed, as the end of a job's last words.</summary>
    private string Reason => LastRequestFailed ? $" {errorText}." : "";

    private string baseServerPath => SpacePath(ToolSettings.BaseServer);

    private string uploadServerPath => SpacePath(ToolSettings.UploadServer) + "uploads";

    private string accessToken => "?access_token=" + Escape(settings.Require(ToolSettings.ManagementToken));

    private (string, string) Authorization => ("Authorization", "Bearer " + settings.Require(ToolSettings.ManagementToken));

    private static string Escape(string value) => Uri.EscapeDataString(value);

    // Dots stay dots when they are escaped, and would lead to another address.
    private static string Segment(string id) =>
        id.Trim('.') == "" ? throw new JobStoppedException($"\"{id}\" is no ID.") : Escape(id);

    private static (string, string) VersionHeader(int version) => (VersionHeaderName, $"{version}");

    private static JsonNode? ReadAnswer(WebReply reply) => reply.Body.Length == 0 ? null : Json.Parse(reply.Text, "the reply");

    private string SpacePath(string server) =>
        $"{settings.Require(server).TrimEnd('/')}/spaces/{Segment(settings.Require(ToolSettings.SpaceID))}/";

    private Request Get(string path, params (string, string)[] headers) =>
        new(HttpMethod.Get, baseServerPath + path, null, headers);

    private Request Write(HttpMethod method, string path, JsonNode body, params (string, string)[] headers) =>
        new(method, baseServerPath + path, Encoding.UTF8.GetBytes(body.Compact()),
            [Authorization, ("Content-Type", ManagementMediaType), .. headers]);

    /// <summary>Publishing and processing send one blank, of no media type.</summary>
    private Request Command(string path, int version) =>
        new(HttpMethod.Put, baseServerPath + path, [(byte)' '], [Authorization, VersionHeader(version)]);

    /// <summary>Asks for one thing and leaves it in <see cref="currentJSON"/>.</summary>
    private IEnumerator Ask(string operation, Request request)
    {
        yield return Send(request);
        currentJSON = answer;
        if (LastRequestFailed)
        {
            Log.Error($"{operation} - Failed: {errorText}{(request.QuotesRefusal ? ": " + refusal : "")}");
        }
    }

    private IEnumerator Send(Request request)
    {
        Run.Requests++;
        var transfer = WebTransfer.Start(new WebCall(request.Address)
        {
            Method = request.Method,
            Headers = request.Headers,
            Body = request.Body,
            TimeLimit = LongestRequest,
            SizeLimit = LargestReply,
        });
        try
        {
            yield return transfer;
        }
        finally
        {
            transfer.Cancel();
        }

        WebReply reply = transfer.Reply!;
        answer = null;
        if (reply.Succeeded && request.Expects is not null && reply.Body.Length > LargestReplyInAFrame)
        {
            Pending<JsonNode?> reading = Background.Run(() => ReadAnswer(reply));
            yield return reading;
            answer = reading.Result;
        }
        else if (reply.Succeeded && request.Expects is not null)
        {
            answer = ReadAnswer(reply);
        }

        // A proxy's login page answers with success too; it must not pass for an empty list.
        LastRequestFailed = !reply.Succeeded || (request.Expects is { } member && answer.Member(member) is null);
        if (LastRequestFailed)
        {
            answer = null;
            errorText = settings.WithoutSecrets(reply.Error ?? "The reply is not that of a content service");
            refusal = settings.WithoutSecrets(reply.Text);
        }
    }

    private sealed record Request(HttpMethod Method, string Address, byte[]? Body, (string, string)[] Headers)
    {
        /// <summary>A member that every good reply has; none if the reply is not read.</summary>
        public string? Expects { get; init; } = "sys";

        /// <summary>Whether the error line ends with what the service said.</summary>
        public bool QuotesRefusal { get; init; } = Method != HttpMethod.Get;
    }
}
