using System.Security.Cryptography;

namespace Orvalis.Accounts;

/// <summary>
/// Keeps names and addresses from a glance into the settings file. It is no encryption, and so not for the password.
/// </summary>
internal static class ScrambledSettings
{
    /// <summary>The key of the credential endpoint. Without one, each installation makes its own.</summary>
    public const string CredentialKeyKey = "account_credential_key";

    private const string OwnKeyKey = "account_scrambling_key";

    public static string Key
    {
        get
        {
            if (Settings.GetText(CredentialKeyKey) is { Length: > 0 } given)
            {
                return given;
            }

            if (Settings.GetText(OwnKeyKey) == "")
            {
                Settings.SetText(OwnKeyKey, RandomNumberGenerator.GetHexString(29));
            }

            return Settings.GetText(OwnKeyKey);
        }
    }

    /// <summary>Twice with one key gives the text back.</summary>
    public static string Scramble(string text, string key) =>
        string.Concat(text.Select((unit, index) => (char)(unit ^ key[index % key.Length])));

    public static string Read(string name)
    {
        if (Settings.Has(name))
        {
            Write(name, Settings.GetText(name));
        }

        string stored = string.Concat(Pieces(name).Select(piece => (char)Settings.GetInt(piece, -1)));
        return stored == "" ? "" : Scramble(stored, Key);
    }

    public static void Write(string name, string text)
    {
        bool wasEmpty = !Pieces(name).Any();
        Delete(name);
        Settings.SetInt(name + "_length", text.Length);
        foreach ((string piece, char unit) in Pieces(name).Zip(text == "" ? "" : Scramble(text, Key)))
        {
            Settings.SetInt(piece, unit);
        }

        // Every start without an account empties them all, and must not wait for the disk.
        if (!wasEmpty || text != "")
        {
            Settings.Save();
        }
    }

    public static void Delete(string name) =>
        Pieces(name).Append(name).Append(name + "_length").ToList().ForEach(Settings.Delete);

    private static IEnumerable<string> Pieces(string name) =>
        Enumerable.Range(0, Math.Clamp(Settings.GetInt(name + "_length"), 0, ushort.MaxValue))
            .Select(index => $"{name}_{Numbers.Format(index)}");
}
