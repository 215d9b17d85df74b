namespace Orvalis.Accounts;

/// <summary>Signs the user in and out.</summary>
[Placeholder]
public sealed class UserAccountManager
{
    public static UserAccountManager Instance { get; } = new();

    public string firstName => "";

    public string lastName => "";

    public string email => "";

    public bool IsUserLoggedIn() => false;

    public void LogUserOut(bool showSlidingAlert, bool activatedByUser, bool fromStartup) { }

    public IEnumerator RetrieveProfileData(bool updateScreens)
    {
        yield break;
    }

    public IEnumerator UpdatePersona()
    {
        yield break;
    }
}
