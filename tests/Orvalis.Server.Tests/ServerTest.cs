using System.Text.RegularExpressions;

namespace Orvalis.Server.Tests;

/// <summary>Gives a test a real server on loopback, with a clock that the test moves.</summary>
public abstract class ServerTest : TimeProvider, IDisposable
{
    private readonly ScratchFolder folder = new();
    private AccountServer? server;

    protected ServerTest() =>
        Options = new ServerOptions(folder.Path) { Credential = FormClient.Credential, HashIterations = 10, Clock = this };

    /// <summary>May be changed until the server is first used.</summary>
    protected ServerOptions Options { get; set; }

    protected TimeSpan Passed { get; set; }

    protected AccountServer Server => server ??= new AccountServer(Options);

    public override DateTimeOffset GetUtcNow() => new DateTimeOffset(2024, 6, 1, 12, 0, 0, TimeSpan.Zero) + Passed;

    public void Dispose()
    {
        Stop();
        folder.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Stop()
    {
        server?.Dispose();
        server = null;
    }

    protected FormClient Client(string email = "ada@example.org") => new(Server.Root, email);

    protected async Task<FormClient> Member(string email = "ada@example.org")
    {
        FormClient client = Client(email);
        Assert.True((await client.SignUp()).IsSuccess);
        return client;
    }

    /// <summary>Takes the one mail out of the outbox.</summary>
    protected string LinkInMailTo(string address)
    {
        string file = Assert.Single(Directory.GetFiles(Options.OutboxFolder)), mail = File.ReadAllText(file);
        File.Delete(file);
        Assert.Contains($"To: {address}\r\n", mail);
        return Regex.Match(mail, @"http\S+").Value;
    }
}
