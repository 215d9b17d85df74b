using System.Net;
using System.Text;
using System.Text.Json.Nodes;

namespace Orvalis.Bench;

/// <summary>Speaks to the account server as a device does, without the application. Tests use it too.</summary>
public sealed class FormClient(string root, string email, string credential = FormClient.Credential) : IDisposable
{
    public const string Credential = "trial:only-for-loopback", Password = "Femur-206";

    private readonly HttpClient http = new(new SocketsHttpHandler { UseProxy = false })
    {
        DefaultRequestHeaders = { Authorization = new("Basic", Convert.ToBase64String(Encoding.ASCII.GetBytes(credential))) },
    };

    /// <summary>As a device that starts anew: without its cookie, but under the same name.</summary>
    public string Device
    {
        init => http.DefaultRequestHeaders.Add("Orvalis-Device", value);
    }

    /// <summary>Where a proxy says that it comes from.</summary>
    public string Address
    {
        init => http.DefaultRequestHeaders.Add("X-Forwarded-For", value);
    }

    public string Email => email;

    public Task<Answer> Post(string endpoint, params (string Name, string Value)[] fields) =>
        Visit($"{root}superorvalis/{endpoint}.php", fields);

    /// <summary>Posts the fields; without any it fetches the page.</summary>
    public async Task<Answer> Visit(string address, params (string Name, string Value)[] fields)
    {
        using var form = new FormUrlEncodedContent(fields.Select(field => KeyValuePair.Create(field.Name, field.Value)));
        using HttpResponseMessage response = await (fields.Length == 0 ? http.GetAsync(address) : http.PostAsync(address, form));
        return new Answer(response.StatusCode, await response.Content.ReadAsStringAsync(), response.Headers.ToString());
    }

    public Task<Answer> SignUp(string password = Password) =>
        Post("sign_up", ("email", email), ("password", password), ("first_name", "Ada"), ("last_name", "Byron"),
            ("preferred_language", "en"));

    public Task<Answer> LogIn(string password = Password) => Post("log_in", ("email", email), ("password", password));

    public Task<Answer> Upload(string link, string payload) =>
        Post("server_shareable_content_upload", ("contentId", link), ("contentData", payload), ("oldContent", "null"));

    /// <summary>Payload and metadata of an item, or of a link.</summary>
    /// <param name="seen">When the copy that it takes the place of was changed. Earlier clients do not say so.</param>
    public async Task<Answer> Store(
        string id, string payload, string type = "view", string modified = "2024-05-01 10:00:00", int version = 1,
        string? name = null, DateTimeOffset? seen = null)
    {
        http.DefaultRequestHeaders.IfUnmodifiedSince = seen;
        string link = $"{id}_v{version}";
        Answer upload = await Upload(link, payload);
        Answer answer = !upload.IsSuccess ? upload
            : await Post(type.StartsWith("shared", StringComparison.Ordinal) ? "update_share_link" : "update_shareable_content",
            ("email", email), ("isDefault", "false"), ("contentId", id), ("creationDate", "2024-05-01 10:00:00"),
            ("lastModified", modified),
            ("contentName", name ?? email), ("contentType", type), ("contentLink", link));
        http.DefaultRequestHeaders.IfUnmodifiedSince = null;
        return answer;
    }

    public Task<Answer> Download(string link) => Post("server_shareable_content_download", ("contentId", link));

    /// <param name="sparesLater">An item that has changed since stays. Earlier clients do not ask for that.</param>
    public async Task<Answer> Delete(string id, DateTimeOffset time, bool sparesLater = false)
    {
        http.DefaultRequestHeaders.IfUnmodifiedSince = sparesLater ? time : null;
        Answer answer = await Post("mark_deleted_content", ("contentID", id), ("deletionDate", $"{time:yyyy-MM-dd HH:mm:ss}"));
        http.DefaultRequestHeaders.IfUnmodifiedSince = null;
        return answer;
    }

    public async Task<JsonArray> List(string endpoint = "get_all_user_content") =>
        (await Post(endpoint, ("email", email))).Message!["results"]!.AsArray();

    public void Dispose() => http.Dispose();

    public sealed record Answer(HttpStatusCode Status, string Text, string Headers)
    {
        public bool IsSuccess => (string?)Envelope?["response_code"] == "success";

        public JsonNode? Message => Envelope?["response_message"];

        public string Errors => string.Join("; ", Envelope?["error_code"]?.AsArray().Select(code => (string?)code) ?? []);

        private JsonNode? Envelope => Text.StartsWith('{') ? JsonNode.Parse(Text)!["response"] : null;
    }
}
