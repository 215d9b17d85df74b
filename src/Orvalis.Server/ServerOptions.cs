using System.Net;

namespace Orvalis.Server;

/// <summary>How a server is set up, and the bounds that it keeps.</summary>
public sealed record ServerOptions(string DataFolder)
{
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>0 for any that is free.</summary>
    public int Port { get; init; }

    /// <summary>"name:secret". Without one, the one that was made for this data folder holds.</summary>
    public string? Credential { get; init; }

    /// <summary>Where the links in mails lead. It is never taken from a request, whose sender could name any host.</summary>
    public string? PublicRoot { get; init; }

    /// <summary>Looked through after "movies" in the data folder.</summary>
    public IReadOnlyList<string> MovieFolders { get; init; } = [];

    /// <summary>"smtp://user:password@host:port". Without it, mails go into the outbox folder.</summary>
    public Uri? Smtp { get; init; }

    public string MailSender { get; init; } = "orvalis@localhost";

    public int HashIterations { get; init; } = 220_000;

    /// <summary>For each account, or each address that has none. A first sync sends two for each of <see cref="MostItems"/>.</summary>
    public int RequestsPerMinute { get; init; } = 50_000;

    /// <summary>
    /// For each address: the requests that try a password or ask who has an account. A class shares one address.
    /// </summary>
    public int AttemptsPerMinute { get; init; } = 240;

    /// <summary>For each address, behind which a whole lecture may sit.</summary>
    public int SignUpsPerHour { get; init; } = 500;

    /// <summary>Of each kind, for each account and for each recipient.</summary>
    public int MailsPerHour { get; init; } = 5;

    public int MostPayloadBytes { get; init; } = 24 << 20;

    /// <summary>Of all items that are being sent or fetched at one moment. One account or address gets a quarter.</summary>
    public long MostBytesInTransit { get; init; } = 512L << 20;

    public long MostAccountBytes { get; init; } = 1L << 30;

    /// <summary>Items, deleted ones included; links have the same bound of their own.</summary>
    public int MostItems { get; init; } = 20_000;

    public TimeSpan LinkLifetime { get; init; } = TimeSpan.FromDays(730);

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    public string OutboxFolder => Path.Combine(DataFolder, "outbox");

    internal long Now => Clock.GetUtcNow().ToUnixTimeSeconds();
}
