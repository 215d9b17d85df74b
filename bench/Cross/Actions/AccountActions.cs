/*
 * Offers two actions on links: sharing one while logged in and able to touch the body, and opening
 * the stored one unless it is empty.
 */
namespace Orvalis.Bench.Cross;

internal sealed class AccountActions : IActions
{
    private static string Link => Settings.GetText(guiMenu.EmailLinkKey);

    public IEnumerable<UserAction> Actions(PatientUser user) =>
    [
        new("share a link", () => PatientUser.MayTouchBody && UserAccountManager.Instance.IsUserLoggedIn(),
            SharePopups.CreateLinkToCopy),
        new("open the link", () => Link != "", () => SecondStart.Take(new StartOptions { Link = Link })),
    ];
}
