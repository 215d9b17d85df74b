using Orvalis.InfoPanel;
using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>Joins accounts, synchronisation and sharing to the main scene.</summary>
public static class AccountSetup
{
    public static void Build(SceneObject managers)
    {
        MenuTemplates.Register(MenuTemplates.SignIn, UserAccountSignInWidget.Template);
        managers.Add<AndroidShareLinkHandler>();
        managers.Add<QueryParameters>();
        RoomClaim.Add(new RoomClaim { NeedsMiddle = () => ShareableContentManager.instance.IsTakingScreenshot });

        // It follows the library from the start: what is deleted while signed out must not come back later.
        _ = ShareableContentDatabaseManager.Instance;
    }
}
