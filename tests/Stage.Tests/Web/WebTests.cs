using System.Net;
using System.Net.Sockets;
using Stage.Web;

namespace Stage.Tests.Web;

public sealed class WebTests : StageTest
{
    private const string Half = "HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n12345";

    [Fact]
    public void A_form_goes_out_in_order_with_no_header_but_those_given()
    {
        using var server = new ScriptedServer(_ => ScriptedServer.Reply("no", "403 Forbidden", "Set-Cookie: a=1\r\n"));

        Finish(Call(server.Root));
        WebReply reply = Finish((Call(server.Root + "in") with { Headers = [("X-Key", "7")] }).WithForm(("z", "a&b=ü"), ("a", "")));

        string[] lines = [.. server.Requests.Last().Split('\n').Where(line => !line.StartsWith("Host:", StringComparison.Ordinal))];
        Assert.Equal(
            ["POST /in HTTP/1.1", "X-Key: 7", "Content-Type: application/x-www-form-urlencoded", "Content-Length: 19", "",
                "z=a%26b%3D%C3%BC&a="], lines);
        Assert.Equal((WebFailure.Status, "403 Forbidden", "no"), (reply.Failure, reply.Error, reply.Text));
        Assert.Equal(["a=1"], reply.HeaderValues("set-cookie"));
    }

    [Theory]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\n12345", false, WebFailure.None)]
    [InlineData(Half, false, WebFailure.Connection)]
    [InlineData(Half, true, WebFailure.TimedOut)]
    [InlineData("", true, WebFailure.TimedOut)]
    [InlineData("not a web server\r\n\r\n", false, WebFailure.Connection)]
    [InlineData("HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno", false, WebFailure.Status)]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 999\r\n\r\n", true, WebFailure.TooLarge)]
    [InlineData("HTTP/1.1 200 OK\r\n\r\nlonger than twenty bytes, and unannounced", true, WebFailure.TooLarge)]
    [InlineData("HTTP/1.1 302 Found\r\nLocation: http://example.invalid/\r\n\r\n", false, WebFailure.Refused)]
    [InlineData("HTTP/1.1 302 Found\r\nLocation: /\r\nConnection: close\r\n\r\n", false, WebFailure.Status)]
    public void A_download_is_whole_or_leaves_nothing(string answer, bool staysOnTheLine, WebFailure expected)
    {
        using var server = new ScriptedServer(_ => answer, staysOnTheLine);
        string folder = Directory.CreateTempSubdirectory("orvalis-").FullName;

        WebReply reply = Finish(Call(server.Root + "?token=secret") with
        {
            TargetFile = Path.Combine(folder, "movie"),
            SilenceLimit = TimeSpan.FromSeconds(expected == WebFailure.TimedOut ? 0.2 : 60),
        });

        string[] files = [.. Directory.GetFiles(folder).Select(File.ReadAllText)];
        Directory.Delete(folder, recursive: true);
        Assert.Equal(expected, reply.Failure);
        Assert.Equal(reply.Succeeded ? ["12345"] : [], files);
        Assert.DoesNotContain("secret", reply.Error ?? "");
    }

    /// <summary>Of some hundred calls, one finds it gone in the moment after it was connected to.</summary>
    [Fact]
    public async Task Every_call_to_a_server_that_goes_away_has_an_end()
    {
        using var listener = new Socket(SocketType.Stream, ProtocolType.Tcp);
        listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        listener.Listen();
        _ = Task.Run(() =>
        {
            while (true)
            {
                listener.Accept().Close(timeout: 0);
            }
        });

        await Parallel.ForEachAsync(Enumerable.Range(0, 4000), async (_, _) =>
            Assert.Equal(WebFailure.Connection, (await WebExchange.Send(Call($"http://{listener.LocalEndPoint}/"))).Failure));
    }

    [Fact]
    public void Progress_shows_while_it_waits_and_it_can_be_cancelled()
    {
        using var server = new ScriptedServer(_ => Half, staysOnTheLine: true);
        var transfer = WebTransfer.Start(Call(server.Root));

        RunUntil(() => transfer.Progress == 0.5f);
        Assert.False(transfer.IsDone);
        transfer.Cancel();
        RunUntil(() => transfer.IsDone);

        Assert.Equal(WebFailure.Cancelled, transfer.Reply!.Failure);
    }

    [Fact]
    public void A_redirect_to_another_server_leaves_the_headers_behind()
    {
        using var other = new ScriptedServer(_ => ScriptedServer.Reply("here"));
        using var first = new ScriptedServer(_ => ScriptedServer.Reply("", "302 Found", $"Location: {other.Root}\r\n"));

        WebReply reply = Finish(Call(first.Root) with { Headers = [("Authorization", "Basic secret")] });

        Assert.Equal("here", reply.Text);
        Assert.Contains("secret", first.Requests.Single());
        Assert.DoesNotContain("secret", other.Requests.Single());
    }

    [Theory]
    [InlineData("https://example.invalid/a", true)]
    [InlineData("http://localhost:80/", true)]
    [InlineData("http://[::1]:80/", true)]
    [InlineData("http://example.invalid/", false)]
    [InlineData("http://127.0.0.1.example.invalid/", false)]
    [InlineData("http://localhost@example.invalid/", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("", false)]
    public void Plain_http_is_only_for_this_machine(string address, bool isAllowed) =>
        Assert.Equal(isAllowed, WebExchange.IsAllowed(address));

    private static WebCall Call(string address) => new(address) { TimeLimit = TimeSpan.FromMinutes(1), SizeLimit = 20 };

    private static WebReply Finish(WebCall call)
    {
        var transfer = WebTransfer.Start(call);
        RunUntil(() => transfer.IsDone);
        return transfer.Reply!;
    }
}
