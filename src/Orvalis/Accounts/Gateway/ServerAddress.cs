using System.Security.Cryptography;
using Stage.Web;

namespace Orvalis.Accounts;

/// <summary>Which server the application talks to: the one in the settings, or else its own, started when first needed.</summary>
public static class ServerAddress
{
    public const string RootKey = "account_server_root";
    public const string CredentialKey = "account_server_credential";

    /// <summary>Where the share page is, when that is not the server.</summary>
    public const string SharePageKey = "share_page_address";

    /// <summary>In place of an address: go back to the application's own server.</summary>
    public const string Own = "own";

    // Kept, so that links and mails of an earlier run lead to this one.
    private const string OwnPortKey = "own_server_port";

    private static Pending<string>? starting;
    private static string ownCredential = "";

    static ServerAddress() => World.Cleared += () => starting = null;

    /// <summary>Starts a server on this computer and answers its root. It is called on another thread.</summary>
    public delegate string Launch(string dataFolder, int port, string credential, string[] movieFolders);

    /// <summary>Set by the program that ships the server.</summary>
    public static Launch? Launcher { get; set; }

    /// <summary>No server is set, so that the account and the links stay on this computer.</summary>
    public static bool IsOwn => Settings.GetText(RootKey) == "";

    public static bool IsReachable => IsOwn || WebExchange.IsLoopback(Root) || Device.HasNetwork;

    /// <summary>Ends in "/". That of the own server is empty until <see cref="Prepare"/> has started it.</summary>
    public static string Root => IsOwn ? starting?.Result ?? "" : Settings.GetText(RootKey).TrimEnd('/') + "/";

    public static string Credential => IsOwn ? ownCredential : Settings.GetText(CredentialKey);

    public static string SharePage => (Settings.GetText(SharePageKey) is { Length: > 0 } page ? page : Root).TrimEnd('/');

    /// <summary>Where the own server leaves the mails that it cannot send.</summary>
    public static string OwnOutbox => Path.Combine(OwnFolder, "outbox");

    private static string OwnFolder => Path.Combine(DataFolder.Location, "server");

    /// <summary>After <see cref="Prepare"/>. The own server offers what lies in "downloads" of the content pack.</summary>
    public static string OfMovie(string storedName) => $"{Root}iap/orvalis/animations_v3/{Uri.EscapeDataString(storedName)}";

    /// <summary>A change of server signs the user out: the password of one is not for another to see.</summary>
    public static void Choose(string? root, string? credential)
    {
        root = root == Own ? "" : root;
        if (root is not null && root.TrimEnd('/') != Settings.GetText(RootKey).TrimEnd('/'))
        {
            Settings.SetText(RootKey, root);
            Settings.Delete(CredentialKey);
            Settings.Delete(UserAccountManager.DeviceKey);
            Settings.SetInt(UserAccountManager.LoggedInKey, 0);
            ShareableContentDatabaseManager.ForgetServer();
        }

        if (credential is not null && !IsOwn)
        {
            Settings.SetText(CredentialKey, credential);
        }
    }

    /// <summary>Ends at once unless the own server has yet to start.</summary>
    public static IEnumerator Prepare()
    {
        if (!IsOwn || Launcher is not { } launch)
        {
            yield break;
        }

        if (starting is null or { Error: not null })
        {
            (string folder, int port) = (OwnFolder, Settings.GetInt(OwnPortKey));
            string credential = ownCredential = "orvalis:" + RandomNumberGenerator.GetHexString(32);
            string[] movies = [.. Resources.Roots.Select(root => Path.Combine(root, "downloads"))];
            starting = Background.Run(() => launch(folder, port, credential, movies), root =>
            {
                Settings.SetInt(OwnPortKey, new Uri(root).Port);
                return root;
            });
        }

        Pending<string> start = starting;
        yield return start;
        if (start.Error is { } error)
        {
            Log.Error("The server on this computer did not start: " + error.Message);
        }
    }
}
