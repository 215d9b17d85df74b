using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>Joins accounts, synchronisation and sharing to the main scene.</summary>
[Placeholder]
public static class AccountSetup
{
    public static void Build(SceneObject managers) =>
        MenuTemplates.Register(MenuTemplates.SignIn, UserAccountSignInWidget.Template);
}
