using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Stage.Tests.Web;

/// <summary>A server on loopback that answers with exactly the bytes it is told to, however wrong they are.</summary>
public sealed class ScriptedServer : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource ending = new();

    /// <param name="answer">From a request's whole text to the reply's; one character is one byte.</param>
    /// <param name="staysOnTheLine">Whether it keeps the connection open, in silence, after the reply.</param>
    public ScriptedServer(Func<string, string> answer, bool staysOnTheLine = false)
    {
        listener.Start();
        CancellationToken ended = ending.Token;
        _ = Task.Run(async () =>
        {
            while (true)
            {
                _ = Serve(await listener.AcceptTcpClientAsync(ended), answer, staysOnTheLine, ended);
            }
        });
    }

    /// <summary>Ends in a slash.</summary>
    public string Root => $"http://{listener.LocalEndpoint}/";

    public ConcurrentQueue<string> Requests { get; } = [];

    public static string Reply(string body, string status = "200 OK", string headers = "") =>
        $"HTTP/1.1 {status}\r\n{headers}Content-Length: {body.Length}\r\nConnection: close\r\n\r\n{body}";

    public void Dispose()
    {
        ending.Cancel();
        ending.Dispose();
        listener.Dispose();
    }

    private async Task Serve(TcpClient client, Func<string, string> answer, bool staysOnTheLine, CancellationToken ended)
    {
        using var reader = new StreamReader(client.GetStream(), Encoding.Latin1);
        var request = new StringBuilder();
        char[] body = [];
        while (await reader.ReadLineAsync(ended) is { Length: > 0 } line)
        {
            request.Append(line).Append('\n');
            body = line.Split(": ") is ["Content-Length", var length] ? new char[Convert.ToInt32(length, 10)] : body;
        }

        if (body.Length > 0)
        {
            await reader.ReadBlockAsync(body, ended);
        }

        string text = request.Append('\n').Append(body).ToString();
        Requests.Enqueue(text);
        await reader.BaseStream.WriteAsync(Encoding.Latin1.GetBytes(answer(text)), ended);
        await Task.Delay(staysOnTheLine ? Timeout.Infinite : 0, ended);
    }
}
