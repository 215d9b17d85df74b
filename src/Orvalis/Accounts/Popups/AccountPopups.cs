using Orvalis.Menus;
using static Orvalis.Accounts.AccountForm;

namespace Orvalis.Accounts;

/// <summary>The popups of someone who is signed in: the profile and the sync. And those that say what went wrong.</summary>
public static class AccountPopups
{
    private const int MostNames = 5;

    private static readonly PopupAnswer Back = new("back");

    private static UserAccountManager Account => UserAccountManager.Instance;

    /// <param name="preventCancel">Right after signing in, when the only other way is to sign out again.</param>
    public static void OpenUserAccountsSyncOptions(this OrvalisPopupManager popups, bool preventCancel) =>
        popups.Open(PopupID.UserAccountsSyncOptions, "sync_content", window =>
        {
            window.Insist();
            window.AddTextElement(ServerAddress.IsOwn ? "user_accounts_own_server_sync"
                : "user_accounts_sync_faq", align: Alignment.MiddleLeft);
            return
            [
                preventCancel ? LeadTo("cancel", popups.OpenUserAccountsLeavingSync) : PopupAnswer.Cancel,
                new("user_accounts_sync", () =>
                {
                    AccountNotices.Report("Sync Options", "Backup Then Sync");
                    Account.BeginSync(window);
                }),
            ];
        });

    public static void OpenUserAccountsLeavingSync(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.UserAccountsLeavingSync, "sync_content", window =>
        {
            window.Insist();
            window.AddTextElement("user_accounts_sync_option_warning", align: Alignment.MiddleLeft);
            return
            [
                new("sign_out", () => Account.LogUserOut(showSlidingAlert: true, activatedByUser: true)) { IsDestructive = true },
                LeadTo("back", () => popups.OpenUserAccountsSyncOptions(preventCancel: true)),
            ];
        });

    public static void OpenUserAccountsProfileEmailPopupWindow(this OrvalisPopupManager popups) =>
        popups.AskForPassword(
            PopupID.UserAccountsProfileEmail, "change_email", popups.OpenUserAccountsProfileNewEmailPopupWindow);

    public static void OpenUserAccountsProfileNewEmailPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.UserAccountsProfileNewEmail, "change_email", window =>
        {
            window.AddTextElement("user_accounts_change_email");
            PopupInputField address = window.AddField("user_accounts_new_email", "user_accounts_invalid_email", 20, 0);
            PopupInputField again =
                window.AddField("user_accounts_confirm_new_email", "user_accounts_emails_do_not_match", 0, 20);
            window.AddOwnServerNote("user_accounts_own_server_mail");
            return [Back, Submit("change_email", () =>
            {
                AccountNotices.Clear(address, again);
                return Account.ChangeEmailCheckEmailValidityFromPopup(address, again, window);
            })];
        });

    public static void OpenUserAccountsProfilePasswordPopupWindow(this OrvalisPopupManager popups) =>
        popups.AskForPassword(
            PopupID.UserAccountsProfilePassword, "change_password", popups.OpenUserAccountsProfileNewPasswordPopupWindow);

    public static void OpenUserAccountsProfileNewPasswordPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.UserAccountsProfileNewPassword, "change_password", window =>
        {
            window.AddTextElement("user_accounts_password_reset_create_new_password");
            PopupInputField secret =
                window.AddPasswordField("user_accounts_enter_new_password", "user_accounts_password_empty", 20, 0);
            PopupInputField again =
                window.AddPasswordField("user_accounts_confirm_new_password", "passwords_do_not_match", 0, 10);
            return [PopupAnswer.Cancel,
                Submit("change_password", () => Account.ChangePasswordCheckPasswordValidityFromPopup(secret, again, window))];
        });

    public static void OpenUserAccountsProfileChangeNamePopupWindow(this OrvalisPopupManager popups, bool firstName) =>
        popups.Open(PopupID.UserAccountsProfileChangeName, firstName ? "settings_first_name" : "settings_last_name", window =>
        {
            string textID = firstName ? "enter_first_name" : "enter_last_name";
            window.AddTextElement(textID, 26);
            PopupInputField name = window.AddField(textID, "user_accounts_name_empty", 20, 20);
            name.Text = firstName ? Account.firstName : Account.lastName;
            return [Back, Submit("change_name",
                () => firstName ? Account.UpdateFirstNameFromPopup(name, window)
                    : Account.UpdateLastNameFromPopup(name, window))];
        });

    public static void OpenNoConnectionPopup(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.UserAccountsNoConnection, "no_connection", "require_connection", PopupAnswer.Ok);

    public static void OpenSyncNoConnectionPopup(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.UserAccountsSyncError, "no_connection", "user_accounts_sync_no_internet", PopupAnswer.Ok);

    public static void OpenSyncErrorPopup(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.UserAccountsSyncError, "user_accouts_sync_error_title", "user_accounts_sync_server_trouble",
            PopupAnswer.Ok);

    /// <summary>Names what the server did not take.</summary>
    public static void OpenItemsNotSyncedPopup(this OrvalisPopupManager popups, IReadOnlyCollection<string> names) =>
        popups.Open(PopupID.UserAccountsItemsNotSynced, "sync_content", window =>
        {
            window.AddTextElement("user_accounts_items_not_synced");
            PopupText list = window.AddTextElement();
            list.textCS.RichText = false;
            list.SetText(string.Join('\n', names.Take(MostNames)) + (names.Count > MostNames ? "\n…" : ""));
            return [PopupAnswer.Ok];
        });

    public static void OpenUserAccountsEmailBouncedErrorPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.UserAccountsEmailBouncedError, "user_accounts_resend_email", window =>
        {
            AccountNotices.Report("Unknown Error");
            window.AddHeadline("error");
            window.AddTextElement("user_accounts_unknown_error");
            if (HasAddress(OrvalisContentDrivenListManager.ContactPageKey))
            {
                window.AddLinkTextElement("contact_customer_support", UserAccountManager.OpenCustomerSupport);
            }

            return [PopupAnswer.Ok];
        });

    public static void OpenUserAccountsUnknownError(this OrvalisPopupManager popups) => popups.TellOfError(
        PopupID.UserAccountsUnknownError, "error", ReasonOr("user_accounts_unknown_error"), "Unknown Error");

    /// <summary>The text for an error of which no more is known, unless it is that the server did not answer.</summary>
    internal static string ReasonOr(string textID) => Account.IsServerOutOfReach ? "server_out_of_reach" : textID;

    internal static void TellOfError(this OrvalisPopupManager popups, PopupID id, string titleID, string textID, string report)
    {
        if (popups.Ask(id, titleID, textID, PopupAnswer.Ok) is not null)
        {
            AccountNotices.Report(report);
        }
    }

    private static void AskForPassword(this OrvalisPopupManager popups, PopupID id, string titleID, Action next) =>
        popups.Open(id, titleID, window =>
        {
            window.AddTextElement("user_accounts_enter_current_password");
            PopupInputField secret = window.AddPasswordField("password_text", "user_accounts_incorrect_password", 20, 10);
            window.AddForgottenLink();
            return [Back, Submit(
                "user_accounts_continue", () => Account.CheckPasswordValidityFromPopup(secret, window, () => window.GoOn(next)))];
        });
}
