using System.Security.Cryptography;
using System.Text;

namespace Orvalis.Accounts;

/// <summary>Makes each account request unlike any other. It proves nothing; the cookie does.</summary>
public static class AuthenticationToken
{
    public static string GenerateToken() => Convert.ToBase64String(
        Encoding.ASCII.GetBytes(DateTime.UtcNow.ToString("M/d/yyyy h:mm:ss tt", Numbers.Culture) + RandomizeString(12)));

    /// <summary>That many pairs of a letter from A to Y and a digit from 0 to 8.</summary>
    public static string RandomizeString(int length) => string.Concat(Enumerable.Range(0, length).Select(_ =>
        RandomNumberGenerator.GetString("ABCDEFGHIJKLMNOPQRSTUVWXY", 1) + RandomNumberGenerator.GetString("012345678", 1)));
}
