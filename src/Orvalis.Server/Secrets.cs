using System.Security.Cryptography;
using System.Text;

namespace Orvalis.Server;

/// <summary>Random tokens, of which only the digest is ever stored.</summary>
internal static class Secrets
{
    public static string New() => RandomNumberGenerator.GetHexString(32, lowercase: true);

    public static string Digest(string token) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token)));

    public static bool Matches(string token, string digest) =>
        CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(Digest(token)), Encoding.ASCII.GetBytes(digest));

    /// <summary>A folder that other users of the machine cannot look into, if it is made here.</summary>
    public static void CreatePrivateFolder(string path) => _ = OperatingSystem.IsWindows()
        ? Directory.CreateDirectory(path)
        : Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);

    /// <summary>An empty file that only this user can read, unless it is there already: its folder may be open to all.</summary>
    public static void CreatePrivateFile(string path)
    {
        if (!OperatingSystem.IsWindows() && !File.Exists(path))
        {
            OpenPrivateFile(path, FileShare.ReadWrite).Dispose();
        }
    }

    public static FileStream OpenPrivateFile(string path, FileShare share)
    {
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = share };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        return File.Open(path, options);
    }
}
