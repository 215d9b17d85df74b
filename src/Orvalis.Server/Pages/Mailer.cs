using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Mail;
using System.Text;

namespace Orvalis.Server;

/// <summary>Sends the mails that carry a ticket: by SMTP where that is set, else into the outbox folder.</summary>
[SuppressMessage("Design", "CA1001", Justification = "Without its wait handle, a semaphore holds nothing.")]
internal sealed class Mailer(ServerOptions options, Func<string> root)
{
    private const int SubmissionPort = 587;

    /// <summary>In milliseconds, for a free connection and again for the mail itself. Clients wait half a minute in all.</summary>
    private const int Patience = 20_000;

    private readonly RateLimit rate = new(options.MailsPerHour, TimeSpan.FromHours(1), options.Clock);

    /// <summary>Mail servers turn away who opens many at once.</summary>
    private readonly SemaphoreSlim connections = new(20);

    /// <summary>
    /// By kind, since anyone may ask for a reset; and by recipient, since anyone may make accounts that all write to one person.
    /// </summary>
    public bool MaySend(Account account, string purpose, string address) =>
        rate.Allows($"{purpose} of {account.ID}") && rate.Allows($"{purpose} to {address.ToLowerInvariant()}");

    /// <summary>False if it could not be sent. A mail server may take long to say so.</summary>
    public async Task<bool> Send(string address, string language, string purpose, string token)
    {
        if (!await connections.WaitAsync(Patience))
        {
            Console.Error.WriteLine("A mail could not be sent: too many are waiting for the mail server.");
            return false;
        }

        try
        {
            // On a thread of its own: even SendMailAsync would block those of the pool, which everybody else needs.
            return await Task.Factory.StartNew(
                () => Deliver(address, language, purpose, token), CancellationToken.None, TaskCreationOptions.LongRunning,
                TaskScheduler.Default);
        }
        finally
        {
            connections.Release();
        }
    }

    private bool Deliver(string address, string language, string purpose, string token)
    {
        var texts = new Texts(language);
        string subject = texts[purpose + "_title"];
        string body = $"{texts[purpose + "_mail"]}\r\n\r\n{root()}{purpose}?token={token}\r\n\r\n{texts["not_you"]}\r\n";
        try
        {
            if (options.Smtp is { } server)
            {
                Submit(server, address, subject, body);
            }
            else
            {
                Keep(address, subject, body);
            }

            return true;
        }
        catch (Exception error) when (error is SmtpException or IOException or UnauthorizedAccessException or FormatException)
        {
            Console.Error.WriteLine("A mail could not be sent: " + error.Message);
            return false;
        }
    }

    private void Submit(Uri server, string address, string subject, string body)
    {
        using var client = new SmtpClient(server.Host, server.Port > 0 ? server.Port : SubmissionPort)
        {
            EnableSsl = !server.IsLoopback,
            Timeout = Patience,
        };
        if (server.UserInfo.Split(':', 2) is [var user, var password])
        {
            client.Credentials = new NetworkCredential(Uri.UnescapeDataString(user), Uri.UnescapeDataString(password));
        }

        using var message = new MailMessage(options.MailSender, address, subject, body);
        message.SubjectEncoding = message.BodyEncoding = Encoding.UTF8;
        client.Send(message);
    }

    // Not encoded, so that any editor shows the link whole.
    private void Keep(string address, string subject, string body)
    {
        DateTimeOffset now = options.Clock.GetUtcNow();
        Secrets.CreatePrivateFolder(options.OutboxFolder);
        File.WriteAllText(
            Path.Combine(options.OutboxFolder, $"{now:yyyyMMdd-HHmmss-fff}-{Secrets.New()[..6]}.eml"),
            $"From: {options.MailSender}\r\nTo: {address}\r\nDate: {now:r}\r\nSubject: {subject}\r\nMIME-Version: 1.0\r\n"
            + $"Content-Type: text/plain; charset=utf-8\r\nContent-Transfer-Encoding: 8bit\r\n\r\n{body}");
    }
}
