using System.Net.Sockets;
using Orvalis.Accounts;
using Orvalis.Server;

namespace Orvalis.Desktop;

/// <summary>
/// The server that the application runs for itself while none is set. None of its code is loaded before it is needed.
/// </summary>
public static class OwnServer
{
    private static IDisposable? running;

    public static void Offer() => ServerAddress.Launcher = Launch;

    private static string Launch(string dataFolder, int port, string credential, string[] movieFolders)
    {
        var options = new ServerOptions(dataFolder)
        {
            Port = port is > 0 and <= ushort.MaxValue ? port : 0,
            Credential = credential,
            MovieFolders = movieFolders,
        };
        running?.Dispose();
        AccountServer server;
        try
        {
            server = new AccountServer(options);
        }
        catch (Exception error) when (error is IOException or SocketException && options.Port != 0)
        {
            // Another program has taken the port of last time.
            server = new AccountServer(options with { Port = 0 });
        }

        running = server;
        return server.Root;
    }
}
