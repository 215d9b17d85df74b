using System.Data.Common;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Orvalis.Server;

/// <summary>The server's command line.</summary>
public static class ServerProgram
{
    private const string Usage = """
        The server for Orvalis accounts, share links and movies.

          --serve PORT            listen on this port; 0 takes any that is free
          --data FOLDER           where accounts, the outbox and the movies are kept
          --listen ADDRESS        another address than this computer's own 127.0.0.1
          --public-root URL       the https address under which users reach it, for the links in mails
          --movies FOLDER         more movies to offer
          --backup FILE           write a copy of the database, over an earlier one, and end
          --delete-account EMAIL  remove that account with all it holds and end

        ORVALIS_SERVER_CREDENTIAL  name:secret that clients must send; without it one is made and shown once
        ORVALIS_SMTP               smtp://user:password@host:port; without it mails go into the outbox folder
        ORVALIS_MAIL_FROM          the sender of those mails
        """;

    private static readonly string[] Names =
        ["--serve", "--data", "--listen", "--public-root", "--movies", "--backup", "--delete-account"];

    public static int Main(string[] arguments)
    {
        Dictionary<string, string> given = [];
        bool isSound = arguments.Chunk(2)
            .All(pair => pair is [var name, var value] && Names.Contains(name) && given.TryAdd(name, value));
        if (!isSound || !given.TryGetValue("--data", out string? folder))
        {
            Console.Error.WriteLine(Usage);
            return arguments.Contains("--help") ? 0 : 2;
        }

        try
        {
            if (given.TryGetValue("--backup", out string? file))
            {
                AccountServer.BackUp(Existing(folder), file);
            }
            else if (!given.TryGetValue("--delete-account", out string? email))
            {
                Serve(OptionsFrom(given, folder));
            }
            else if (!AccountServer.DeleteAccount(Existing(folder), email))
            {
                throw new FormatException("There is no such account.");
            }

            return 0;
        }
        catch (Exception error) when (error is FormatException or ArgumentException or IOException or UnauthorizedAccessException or DbException or SocketException)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    private static string Existing(string folder) =>
        AccountServer.HasData(folder) ? folder : throw new IOException($"There is no server's data in the folder {folder}.");

    private static string? Variable(string name) =>
        Environment.GetEnvironmentVariable(name) is { Length: > 0 } value ? value : null;

    private static ServerOptions OptionsFrom(Dictionary<string, string> given, string folder)
    {
        var usual = new ServerOptions(folder);
        return usual with
        {
            Port = ushort.TryParse(given.GetValueOrDefault("--serve"), CultureInfo.InvariantCulture, out ushort port)
                ? port
                : throw new FormatException("--serve takes a port, such as 8470."),
            Address = given.TryGetValue("--listen", out string? address) ? IPAddress.Parse(address) : usual.Address,
            PublicRoot = given.TryGetValue("--public-root", out string? root) ? new Uri(root).AbsoluteUri.TrimEnd('/') + "/"
                : null,
            MovieFolders = given.TryGetValue("--movies", out string? movies) ? [movies] : [],
            Credential = Variable("ORVALIS_SERVER_CREDENTIAL"),
            Smtp = Variable("ORVALIS_SMTP") is { } smtp ? new Uri(smtp) : null,
            MailSender = Variable("ORVALIS_MAIL_FROM") ?? usual.MailSender,
        };
    }

    private static void Serve(ServerOptions options)
    {
        var ended = new TaskCompletionSource();
        void End(PosixSignalContext signal)
        {
            signal.Cancel = true;
            ended.TrySetResult();
        }

        using var interruption = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var termination = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var server = new AccountServer(options);
        Console.WriteLine($"Serving at {server.Root}");
        if (server.NewCredential is { } credential)
        {
            Console.WriteLine($"The client credential, shown only this once: {credential}");
            Console.WriteLine($"Start Orvalis once with: --server {options.PublicRoot ?? server.Root} --credential {credential}");
        }

        ended.Task.Wait();
    }
}
