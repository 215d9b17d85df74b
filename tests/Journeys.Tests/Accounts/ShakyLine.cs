/*
 * Relays connections from a loopback port to a server process and spoils the traffic at random.
 * The accept loop hands each client to Connect, which asks Port for the server, started there if
 * none is running, and joins the two ends with one Carry per direction. Carry may cut the line or
 * kill the process. The lock guards the process and its port, since connections run side by side.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Orvalis.Bench;
using Orvalis.Server;

namespace Journeys.Tests.Accounts;

/// <summary>
/// The way to a server in a process of its own. Now and then the line is cut, or that process killed and started anew.
/// </summary>
internal sealed class ShakyLine : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly Lock turn = new();
    private readonly string folder;
    private Process? server;
    private int port;

    public ShakyLine(string dataFolder)
    {
        folder = dataFolder;
        listener.Start();
        _ = Task.Run(async () =>
        {
            while (true)
            {
                TcpClient client = await listener.AcceptTcpClientAsync();
                _ = Task.Run(() => Connect(client));
            }
        });
    }

    public string Root => $"http://{listener.LocalEndpoint}/";

    public bool IsSteady { get; set; }

    public void Dispose()
    {
        listener.Dispose();
        Kill();
    }

    private void Kill()
    {
        lock (turn)
        {
            server?.Kill();
            server?.WaitForExit();
            server = null;
        }
    }

    private int Port()
    {
        lock (turn)
        {
            if (server is null)
            {
                server = Process.Start(new ProcessStartInfo(
                    Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet",
                    [typeof(AccountServer).Assembly.Location, "--serve", "0", "--data", folder])
                {
                    RedirectStandardOutput = true,
                    RedirectStandardError = true,
                    Environment = { ["ORVALIS_SERVER_CREDENTIAL"] = FormClient.Credential },
                })!;
                // The last word of the first line that the server prints must be an address.
                // Waiting for it inside the lock keeps other connections from getting the old
                // port.
                port = new Uri(server.StandardOutput.ReadLine()!.Split(' ')[^1]).Port;
            }

            return port;
        }
    }

    private async Task Connect(TcpClient client)
    {
        using (client)
        {
            using var far = new TcpClient { NoDelay = true };
            await far.ConnectAsync(IPAddress.Loopback, Port());
            // Whichever direction ends first ends both, because leaving the method disposes the
            // two clients.
            await Task.WhenAny(Carry(client.GetStream(), far.GetStream()), Carry(far.GetStream(), client.GetStream()));
        }
    }

    private async Task Carry(Stream from, Stream to)
    {
        byte[] chunk = new byte[64 * 1024];
        while (await from.ReadAsync(chunk) is > 0 and var count)
        {
            // Of the values 0 to 199, the first three cut the line after part of the chunk, 3
            // kills the server after a whole one, and the rest only pass the chunk on. A steady
            // line meets neither condition.
            int luck = IsSteady ? int.MaxValue : Random.Shared.Next(200);
            await to.WriteAsync(chunk.AsMemory(0, luck < 3 ? Random.Shared.Next(count) : count));
            if (luck < 3)
            {
                return;
            }

            if (luck == 3)
            {
                await Task.Delay(Random.Shared.Next(5));
                Kill();
            }
        }
    }
}
