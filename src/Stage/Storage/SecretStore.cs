using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Meziantou.Framework.Win32;
using Microsoft.Identity.Client.Extensions.Msal;
using KeyStore = Microsoft.Identity.Client.Extensions.Msal.Storage;

namespace Stage.Storage;

/// <summary>
/// Secrets of the data folder's user, in the system's key store. Where there is none they last as long as the process: they are
/// never written to a file. The store may ask the user something, so it is used from another thread, one call after the other.
/// </summary>
public static class SecretStore
{
    private static readonly ConcurrentDictionary<string, string> memory = [];

    private static Task queue = Task.CompletedTask;

    static SecretStore()
    {
        World.Cleared += memory.Clear;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => queue.Wait(TimeSpan.FromSeconds(3));
    }

    /// <summary>
    /// Without a real window the system's store is left alone, unless this is set: it is the user's, not a test's.
    /// </summary>
    public static bool IsForcedToUseSystem { get; set; }

    private static bool UsesSystem => Window.Exists || IsForcedToUseSystem;

    /// <summary>What was written or loaded in this run; empty if neither.</summary>
    public static string Held(string name) => memory.GetValueOrDefault(name, "");

    /// <summary>Fetches it from the system, unless it is held already.</summary>
    public static Wait Load(string name)
    {
        string account = AccountFor(name);
        Task loading = memory.ContainsKey(name) ? Task.CompletedTask : Enqueue(() => memory.TryAdd(name, Read(account)));
        return loading.IsCompleted ? Wait.Until(() => true) : Background.Run(() => loading.Wait(Timeout.Infinite));
    }

    /// <summary>The empty text removes it.</summary>
    public static void Write(string name, string secret)
    {
        string account = AccountFor(name);
        memory[name] = secret;
        Enqueue(() => Store(account, secret));
    }

    private static string AccountFor(string name) =>
        $"{name}-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(DataFolder.Location)), 0, 8)}";

    private static Task Enqueue(Action work) => !UsesSystem ? queue : queue = queue.ContinueWith(_ =>
    {
        try
        {
            work();
        }
        catch (Exception error)
        {
            // Each system fails with a type of its own.
            Log.Info($"The system's key store cannot be used ({error.GetType().Name}); secrets stay in memory.");
        }
    }, TaskScheduler.Default);

    private static string Read(string account) => OperatingSystem.IsWindowsVersionAtLeast(5, 1, 2600)
        ? CredentialManager.ReadCredential(account)?.Password ?? ""
        : Encoding.UTF8.GetString(Open(account).ReadData());

    private static void Store(string account, string secret)
    {
        if (OperatingSystem.IsWindowsVersionAtLeast(5, 1, 2600))
        {
            if (secret != "")
            {
                CredentialManager.WriteCredential(account, account, secret, CredentialPersistence.LocalMachine);
            }
            else if (Read(account) != "")
            {
                CredentialManager.DeleteCredential(account);
            }
        }
        else if (secret != "")
        {
            Open(account).WriteData(Encoding.UTF8.GetBytes(secret));
        }
        else
        {
            Open(account).Clear(ignoreExceptions: false);
        }
    }

    private static KeyStore Open(string account) =>
        KeyStore.Create(new StorageCreationPropertiesBuilder("secret", DataFolder.Location)
        .WithLinuxKeyring("org.orvalis.account", MsalCacheHelper.LinuxKeyRingDefaultCollection, "Orvalis account",
            new("application", "orvalis"), new("account", account))
        .WithMacKeyChain("Orvalis", account).Build());
}
