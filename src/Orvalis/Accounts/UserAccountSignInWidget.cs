using System.Text.Json.Nodes;
using Orvalis.Menus;

namespace Orvalis.Accounts;

/// <summary>Invites the user to sign in, below the lists of their own content. It takes no room once they have.</summary>
public sealed class UserAccountSignInWidget : MenuWidget
{
    private const float LeastHeight = 95, ButtonHeight = 60, ButtonWidth = 200;

    public required SceneObject invitation { get; init; }

    public LayoutElement layoutElement => Owner.GetOrAdd<LayoutElement>();

    public static SceneObject Template()
    {
        SceneObject root = LayoutBlocks.Column(null, "Sign In Widget");
        SceneObject row = root.Row("Invitation", Space.Large, new Edges(Space.Large, Space.Tight), Alignment.MiddleCenter);
        row.GetOrAdd<LayoutElement>().MinHeight = LeastHeight;
        row.Fill(Tone.PanelSpecial);
        row.Label(ServerAddress.IsOwn ? "user_accounts_please_log_in"
            : "label_sign_in_widget", TextStyle.Caption with { Wraps = true });
        var widget = new UserAccountSignInWidget { invitation = row };
        TextStyle style = TextStyle.Row.OneLine with { FollowsFontSize = false };
        row.TextButton("Sign In", "sign_in", look: ButtonLook.Coloured, style: style).OnClick(widget.UI_SignInButton)
            .Sized(height: ButtonHeight).Owner.Require<LayoutElement>().MinWidth = ButtonWidth;
        return root.Add(widget).Owner;
    }

    public override void Initialize(JsonNode? record, ContentSelector? parentSelector)
    {
        base.Initialize(record, parentSelector);
        UpdateDisplay();
        UserAccountManager.Instance.onUserLogIn += UpdateDisplay;
        UserAccountManager.Instance.onUserLogOut += UpdateDisplay;
        OrientationManager.Instance.onOrientationChange += UpdateFromRotation;
    }

    public void UpdateDisplay()
    {
        // On a phone on its side it would leave the list no room; the settings still offer to sign in.
        bool hasRoom = UniversalAppMaster.IsIPad() || !OrientationManager.IsLandscape;
        invitation.SetActive(hasRoom && !UserAccountManager.Instance.IsUserLoggedIn());
    }

    public void UI_SignInButton()
    {
        AccountNotices.Report("Sign in from My Library");
        SlidingAlertManager.instance.CloseCurrentAlert();
        OrvalisPopupManager.instance.OpenUserAccountsLogInPopupWindow();
    }

    protected override void OnDestroy()
    {
        UserAccountManager.Instance.onUserLogIn -= UpdateDisplay;
        UserAccountManager.Instance.onUserLogOut -= UpdateDisplay;
        OrientationManager.Instance.onOrientationChange -= UpdateFromRotation;
    }

    private void UpdateFromRotation(bool isLandscape)
    {
        UpdateDisplay();
        MainMenuScreen.instance.UpdateDisplay(animate: false, fromRotation: true);
    }
}
