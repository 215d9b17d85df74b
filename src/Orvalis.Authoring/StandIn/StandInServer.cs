using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

namespace Orvalis.Authoring.StandIn;

/// <summary>
/// Offers a <see cref="StandInSpace"/> over HTTP, on this machine only, under a token that is drawn anew at each start.
/// </summary>
public sealed class StandInServer : IDisposable
{
    private const string SpaceID = "standinspace";
    private const int TriesForAPort = 10;

    private readonly string token = RandomNumberGenerator.GetHexString(64, lowercase: true);
    private readonly HttpListener listener = Listen();

    public StandInServer(StandInSpace space)
    {
        Space = space;
        Address = listener.Prefixes.First();
        new Thread(Serve) { IsBackground = true, Name = "Stand-in service" }.Start();
    }

    /// <summary>Raised on the server's thread, before the request is judged.</summary>
    public event Action<ServiceRequest>? Received;

    public string Address { get; }

    public StandInSpace Space { get; set; }

    /// <summary>Asked about each request. One for which it holds gets a 503 and changes nothing.</summary>
    public Func<ServiceRequest, bool>? Fails { get; set; }

    /// <summary>Counts from now, the next request being the first. 0 lets all succeed.</summary>
    public void FailAt(int request)
    {
        int count = 0;
        Fails = _ => ++count == request;
    }

    /// <summary>Points the settings at this service, so that no token of a real one is sent to it.</summary>
    public void Configure(ToolSettings settings)
    {
        settings[ToolSettings.BaseServer] = settings[ToolSettings.UploadServer] = Address;
        settings[ToolSettings.SpaceID] = SpaceID;
        settings[ToolSettings.ManagementToken] = token;
    }

    public void Dispose() => listener.Close();

    // The listener cannot be asked for a free port, and one that was free a moment ago may be taken.
    private static HttpListener Listen()
    {
        for (int tries = 1; ; tries++)
        {
            var candidate = new HttpListener();
            using (var probe = new TcpListener(IPAddress.Loopback, 0))
            {
                probe.Start();
                string host = OperatingSystem.IsWindows() ? "localhost" : "127.0.0.1";
                candidate.Prefixes.Add($"http://{host}:{((IPEndPoint)probe.LocalEndpoint).Port}/");
            }

            try
            {
                candidate.Start();
                return candidate;
            }
            catch (HttpListenerException) when (tries < TriesForAPort)
            {
                candidate.Close();
            }
        }
    }

    private static byte[] ErrorBody(string message) =>
        Encoding.UTF8.GetBytes(
            new JsonObject { ["sys"] = new JsonObject { ["type"] = "Error" }, ["message"] = message }.Compact());

    private void Serve()
    {
        while (listener.IsListening)
        {
            try
            {
                HttpListenerContext call = listener.GetContext();
                (call.Response.StatusCode, byte[] body) = Answer(call.Request);
                call.Response.ContentType = ContentfulUploader.ManagementMediaType;
                call.Response.Close(body, willBlock: true);
            }
            catch (Exception error) when (error is HttpListenerException or IOException or InvalidOperationException)
            {
                // The caller has hung up, or the service is being closed.
            }
        }
    }

    private (int Status, byte[] Body) Answer(HttpListenerRequest call)
    {
        using var body = new MemoryStream();
        call.InputStream.CopyTo(body);
        string[] path =
            [.. call.Url!.AbsolutePath.Split('/', StringSplitOptions.RemoveEmptyEntries).Select(Uri.UnescapeDataString)];
        var query = System.Web.HttpUtility.ParseQueryString(call.Url.Query);
        var request = new ServiceRequest(call.HttpMethod, [.. path.Skip(2)], query, call.Headers, body.ToArray());
        Received?.Invoke(request);
        try
        {
            return request switch
            {
                _ when !call.IsLocal || !HasToken(request) => (401, ErrorBody("The access token is not valid.")),
                _ when Fails?.Invoke(request) == true => (503, ErrorBody("The stand-in was told to fail here.")),
                _ when path is not ["spaces", SpaceID, ..] => (404, ErrorBody("There is no such space.")),
                _ => Space.Answer(request) is { } text
                    ? (request.Method == "POST" ? 201 : 200, Encoding.UTF8.GetBytes(text))
                    : (204, []),
            };
        }
        catch (Refusal refusal)
        {
            return (refusal.Status, ErrorBody(refusal.Message));
        }
        catch (Exception error)
        {
            Log.Error($"The stand-in service failed at {request}", error);
            return (500, ErrorBody(error.Message));
        }
    }

    private bool HasToken(ServiceRequest request)
    {
        string? given = request.Headers["Authorization"]
            ?? (request.Method == "GET" ? "Bearer " + request.Query["access_token"] : "");
        return CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(given), Encoding.UTF8.GetBytes("Bearer " + token));
    }
}
