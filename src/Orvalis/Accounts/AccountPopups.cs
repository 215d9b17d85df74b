namespace Orvalis.Accounts;

/// <summary>The popups for signing up and signing in.</summary>
[Placeholder]
public static class AccountPopups
{
    public static void OpenUserAccountsLogInPopupWindowFromSlidingAlert(this OrvalisPopupManager popups) { }
}
