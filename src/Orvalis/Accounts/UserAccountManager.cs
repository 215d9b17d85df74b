namespace Orvalis.Accounts;

/// <summary>Signs the user in and out.</summary>
[Placeholder]
public sealed class UserAccountManager
{
    public static UserAccountManager Instance { get; } = new();

    public bool IsUserLoggedIn() => false;
}
