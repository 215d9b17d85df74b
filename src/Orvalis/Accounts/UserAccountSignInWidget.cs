using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>Invites the user to sign in, below the lists of their own content.</summary>
[Placeholder]
public sealed class UserAccountSignInWidget : MenuWidget
{
    public static SceneObject Template() => LayoutBlocks.Box(null, "Sign In").Add<UserAccountSignInWidget>().Owner;
}
