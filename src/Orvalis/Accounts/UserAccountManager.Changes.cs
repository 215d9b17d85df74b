namespace Orvalis.Accounts;

// Changing the address or the password. Both begin by asking for the current password.
public sealed partial class UserAccountManager
{
    public IEnumerator CheckPasswordValidityFromPopup(PopupInputField passwordField, PopupWindow window, Action windowAction)
    {
        const string IncorrectID = "user_accounts_incorrect_password";
        string secret = passwordField.Text;
        if (secret == "")
        {
            passwordField.Blame(IncorrectID);
            yield break;
        }

        if (window.GivesWayOffline())
        {
            yield break;
        }

        ServerRequest request = LogInRequest(email, secret);
        yield return Send(request);
        ServerReply reply = request.Reply;
        if (reply.IsSuccess)
        {
            password = secret;
            windowAction();
        }
        else if ((reply.Says("last_attempt") ? LastAttemptID : reply.Says("invalid") ? IncorrectID : reply.Says("locked")
            ? LockedID : null) is { } id)
        {
            passwordField.Blame(id);
        }
        else
        {
            Fail(request, window);
        }
    }

    public IEnumerator ChangeEmailCheckEmailValidityFromPopup(
        PopupInputField emailField, PopupInputField confirmField, PopupWindow window)
    {
        if (MatchingEmail(emailField, confirmField) is not { } address)
        {
            yield break;
        }

        if (address == email)
        {
            emailField.Blame("user_accounts_email_matches_current", confirmField);
            yield break;
        }

        void AwaitConfirmation()
        {
            unconfirmedEmail = address;
            window.Close(force: true);
            AccountNotices.Alert("user_accounts_email_change_pending_alert", "button_active");
            AccountNotices.ShowOwnMail();
        }

        void Refused(ServerReply reply)
        {
            if (reply.Says("has already been taken"))
            {
                emailField.Blame(RegisteredID, confirmField);
            }
            else
            {
                Popups.OpenUserAccountsUnknownError();
            }
        }

        bool isFree = false;
        yield return CheckNewEmail(address, emailField, confirmField, window, () => isFree = true);
        if (isFree)
        {
            yield return UpdateUserAccountData("", address, "", "", AwaitConfirmation, Refused, window);
        }
    }

    /// <param name="overwritePW">Empty for the stored password.</param>
    public IEnumerator UpdateUserAccountData(string overwritePW, string newEmail, string newFirstName, string newLastName,
        Action? postSuccessAction, Action<ServerReply>? postFailureAction, PopupWindow window)
    {
        if (!ServerAddress.IsReachable)
        {
            yield break;
        }

        var request = new ServerRequest("update_account.php", ("current_email", email),
            ("current_password", overwritePW == "" ? password : overwritePW), ("first_name", newFirstName),
            ("last_name", newLastName),
            ("new_email", newEmail), Token);
        yield return Send(request);
        if (request.Reply.IsSuccess)
        {
            postSuccessAction?.Invoke();
        }
        else if (request.Reply is { IsFailure: true, SaysAccountIsMissing: false })
        {
            postFailureAction?.Invoke(request.Reply);
        }
        else
        {
            Fail(request, window);
        }
    }

    public IEnumerator ChangePasswordCheckPasswordValidityFromPopup(
        PopupInputField passwordField, PopupInputField confirmField, PopupWindow window)
    {
        if (!PasswordsMatch(passwordField, confirmField, window))
        {
            yield break;
        }

        string secret = passwordField.Text;
        var request = new ServerRequest("update_password.php",
            ("email", email), ("new_password", secret), ("confirm_password", confirmField.Text), ("password", password), Token);
        yield return Send(request);
        if (request.Reply.IsSuccess)
        {
            password = secret;
            AccountNotices.Alert("password_updated", "alert_green");
            window.Close(force: true);
        }
        else if (request.Reply.HasError([.. PasswordRules, "must be different than the current password."]))
        {
            passwordField.Blame(PasswordRulesID, confirmField);
        }
        else
        {
            Fail(request, window);
        }
    }
}
