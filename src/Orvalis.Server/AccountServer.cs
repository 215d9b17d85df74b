using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Orvalis.Server;

/// <summary>A running server for accounts, libraries, share links and movies.</summary>
public sealed class AccountServer : IDisposable
{
    private readonly Database database;
    private readonly WebApplication host;

    /// <summary>Returns once it listens.</summary>
    /// <exception cref="IOException">The port is taken, or the data folder cannot be written.</exception>
    public AccountServer(ServerOptions options)
    {
        WebApplicationBuilder builder = WebApplication.CreateEmptyBuilder(new() { ContentRootPath = AppContext.BaseDirectory });
        builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxConcurrentConnections = 4000;
            kestrel.Listen(options.Address, options.Port);
        });
        database = new Database(options.DataFolder);
        host = builder.Build();
        try
        {
            // Believed only when they come from this machine, where the proxy for https stands.
            host.UseForwardedHeaders(
                new() { ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto });
            string file = Path.Combine(options.DataFolder, "credential.sha256");
            NewCredential = options.Credential is null && !File.Exists(file) ? "orvalis:" + Secrets.New() : null;
            string digest = (options.Credential ?? NewCredential) is { } given ? Secrets.Digest(given)
                : File.ReadAllText(file).Trim();
            host.Run(new Doorway(options, database, digest, () => options.PublicRoot ?? Root).Serve);
            host.StartAsync().GetAwaiter().GetResult();

            // Only now, or a start that fails would leave a credential that nobody has seen.
            if (NewCredential is not null)
            {
                File.WriteAllText(file, digest);
            }
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Where it listens, ending in "/".</summary>
    public string Root => host.Urls.First() + "/";

    /// <summary>The client credential, if this start has made one. Only its digest is kept.</summary>
    public string? NewCredential { get; }

    /// <summary>Whether a server has run on this folder.</summary>
    public static bool HasData(string folder) => File.Exists(Database.FileIn(folder));

    /// <summary>With its items and links; also while a server runs. False when there is no such account.</summary>
    public static bool DeleteAccount(string dataFolder, string email)
    {
        using var database = new Database(dataFolder);
        return database.Run("DELETE FROM accounts WHERE email = $1", email) > 0;
    }

    /// <inheritdoc cref="Backup.Write"/>
    public static void BackUp(string dataFolder, string file) => Backup.Write(dataFolder, file);

    public void Dispose()
    {
        Task.Run(async () =>
        {
            using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(2));
            await host.StopAsync(patience.Token);
            await host.DisposeAsync();
        }).GetAwaiter().GetResult();
        database.Dispose();
    }

    /// <summary>The usual lifetime would take over the signals of the program that the server runs in.</summary>
    private sealed class GuestLifetime : IHostLifetime
    {
        Task IHostLifetime.WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        Task IHostLifetime.StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
