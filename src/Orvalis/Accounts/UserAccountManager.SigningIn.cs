using Orvalis.Menus;

namespace Orvalis.Accounts;

// What the popups for signing in and up, and for a forgotten password, do with their fields.
public sealed partial class UserAccountManager
{
    private const string LastAttemptID = "user_accounts_9th_sign_in_attempt";
    private const string LockedID = "user_accounts_locked_too_many_failed_attempts";
    private const string InvalidEmailID = "user_accounts_invalid_email";
    private const string RegisteredID = "user_accounts_email_already_registered";
    private const string PasswordRulesID = "user_accounts_password_empty";

    private static readonly string[] PasswordRules =
    [
        "must contain at least one lower-case letter", "must contain at least one punctuation mark or symbol",
        "must contain at least one upper-case letter", "must contain at least one digit",
        "is too short (minimum is 8 characters)",
    ];

    /// <summary>
    /// What a sign-up has been told so far. It can be reached from an account whose password is not held, which stays signed in
    /// until the new one is made.
    /// </summary>
    public (string Email, string FirstName, string LastName, string Persona) NewAccount { get; set; } = ("", "", "", "");

    public IEnumerator LogInCheckEmailAndPasswordValidityFromPopup(
        PopupInputField emailField, PopupInputField passwordField, PopupWindow window, Action? userLogsInAction = null)
    {
        (string address, string secret) = (emailField.Text.Trim(), passwordField.Text.Trim());
        if (window.GivesWayOffline())
        {
            yield break;
        }

        bool wasOwnAddress = IsUserLoggedIn() && address == email;
        ServerRequest request = LogInRequest(address, secret);
        yield return Send(request);
        ServerReply reply = request.Reply;
        if (reply.IsSuccess)
        {
            if (!wasOwnAddress)
            {
                // Whatever is still stored belongs to another account.
                (email, unconfirmedEmail) = (address, "");
                SignInCount++;
                Sync.OweFullSync();
            }

            password = secret;

            // Who was only asked for the password again has agreed to syncing long ago.
            LogUserIn(showSlidingAlert: true, triggerSync: wasOwnAddress);
            window.Close(force: true);
            if (!wasOwnAddress)
            {
                Popups.OpenUserAccountsSyncOptions(preventCancel: true);
            }

            userLogsInAction?.Invoke();
        }
        else if (reply.IsFailure
            && (address == "" || secret == "" || reply.HasError("last_attempt", "locked", "invalid", "not_found_in_database")))
        {
            passwordField.Blame(
                reply.HasError("last_attempt") ? LastAttemptID : reply.HasError("locked") ? LockedID
                    : "user_accounts_incorrect_email_or_password",
                emailField);
        }
        else
        {
            Popups.OpenUserAccountsUnknownError();
        }
    }

    public IEnumerator SignUpCheckEmailValidityFromPopup(
        PopupInputField inputField, PopupInputField confirmInputField, SceneObject? bottomText, PopupWindow window)
    {
        bottomText?.SetActive(false);
        if (MatchingEmail(inputField, confirmInputField) is { } address)
        {
            yield return CheckNewEmail(address, inputField, confirmInputField, window, () =>
            {
                NewAccount = NewAccount with { Email = address };
                window.GoOn(Popups.OpenUserAccountsSignUpNames);
            });
        }
    }

    /// <param name="termsToggle">None where there are no terms.</param>
    public IEnumerator SignUpCheckPasswordAndCreateAccount(
        PopupInputField passwordField, PopupInputField confirmField, PopupToggle? termsToggle, PopupWindow window)
    {
        termsToggle?.HideToggleError();
        if (!PasswordsMatch(passwordField, confirmField, window))
        {
            yield break;
        }

        if (termsToggle?.IsOn() == false)
        {
            termsToggle.ShowToggleError();
            yield break;
        }

        (string address, string first, string last, string persona) = NewAccount;
        string secret = passwordField.Text;
        var request = new ServerRequest(
            SignUpEndpoint, ("email", address), ("password", secret), ("first_name", first), ("last_name", last), Token, Language);
        yield return Send(request);
        if (request.Reply.IsSuccess)
        {
            // The cookie is the new account's already.
            string session = cookie;
            if (IsUserLoggedIn())
            {
                LogUserOut(showSlidingAlert: false, activatedByUser: true);
            }

            (cookie, email, password, firstName, lastName) = (session, address, secret, first, last);
            Settings.SetText(PersonaKey, persona);
            yield return WaitForPersonaUpdateToLogIn(window);
        }
        else if (request.Reply.IsFailure && request.Reply.HasError(PasswordRules))
        {
            passwordField.Blame("user_accounts_password_error_on_creation", confirmField);
        }
        else
        {
            Popups.OpenUserAccountsUnknownError();
        }
    }

    public IEnumerator WaitForPersonaUpdateToLogIn(PopupWindow window)
    {
        yield return UpdatePersona();
        LogInFromPopup(window);
    }

    /// <summary>For an account that has just been made: its sign-up has set the cookie.</summary>
    public void LogInFromPopup(PopupWindow window)
    {
        if (!window.GivesWayOffline())
        {
            Sync.OweFullSync();
            LogUserIn(showSlidingAlert: true, triggerSync: false);
            window.HandOver(() => Popups.OpenUserAccountsSyncOptions(preventCancel: true));
            Refresh(OrvalisContentDrivenListManager.SettingsScreenID);
        }
    }

    /// <param name="emailField">None when the user is signed in.</param>
    public IEnumerator ForgotPasswordCheckEmailValidityFromPopup(PopupInputField? emailField, PopupWindow window)
    {
        string address = emailField?.Text.Trim() ?? email;
        bool isRegistered = false, isFree = false;
        IEnumerator Check() => CheckEmailValidityAndAvailability(
            address, () => isFree = true, () => window.GivesWayOffline(), () => emailField.Blame(InvalidEmailID),
            () => isRegistered = true);

        yield return Check();
        if (isFree && emailField is null && IsEmailValid(unconfirmedEmail))
        {
            (address, isFree) = (unconfirmedEmail, false);
            yield return Check();
        }

        if (isRegistered)
        {
            yield return ResetPassword(address, window);
        }
        else if (isFree && emailField is null)
        {
            window.Close(force: true);
            ForceLogOut();
        }
        else if (isFree)
        {
            emailField.Blame("user_accounts_email_not_registered");
        }
    }

    public IEnumerator CheckEmailValidityAndAvailability(string newEmail, Action? successAction = null,
        Action? noInternetAction = null, Action? invalidAction = null, Action? alreadyUsedAction = null,
        Action? unconfirmedAction = null)
    {
        if (!IsEmailValid(newEmail) || !ServerAddress.IsReachable)
        {
            (IsEmailValid(newEmail) ? noInternetAction : invalidAction)?.Invoke();
            yield break;
        }

        var request = new ServerRequest("check_email_availability.php", ("email", newEmail));
        yield return Send(request);
        Action? outcome = request.Reply.Text switch
        {
            "true" => successAction,
            "already_used" => alreadyUsedAction,
            "unconfirmed" => unconfirmedAction,
            "invalid" => invalidAction,
            _ => Popups.OpenUserAccountsUnknownError,
        };
        outcome?.Invoke();
    }

    public void CheckMatchingInputFields(PopupInputField mainField, PopupInputField confirmField, Action? successAction = null,
        Action? noInternetAction = null, Action? emptyAction = null, Action? notMatchingAction = null) =>
        (mainField.Text == "" ? emptyAction
            : mainField.Text != confirmField.Text ? notMatchingAction
            : noInternetAction is not null && !ServerAddress.IsReachable ? noInternetAction : successAction)?.Invoke();

    /// <summary>The address in both fields; none, and an error, when they differ.</summary>
    private static string? MatchingEmail(PopupInputField field, PopupInputField confirmField)
    {
        if (field.Text.Trim() == confirmField.Text.Trim())
        {
            return field.Text.Trim();
        }

        confirmField.Blame("user_accounts_emails_do_not_match", field);
        return null;
    }

    /// <summary>For a request that went wrong. Where the gateway has told the user already, the form only goes.</summary>
    private void Fail(ServerRequest request, PopupWindow window)
    {
        if (request.Reply.SaysAccountIsMissing || IsAskingToSignIn)
        {
            window.Close(force: true);
        }
        else
        {
            Popups.OpenUserAccountsUnknownError();
        }
    }

    private IEnumerator CheckNewEmail(
        string address, PopupInputField field, PopupInputField other, PopupWindow window, Action whenFree) =>
        CheckEmailValidityAndAvailability(
            address, whenFree, () => window.GivesWayOffline(), () => field.Blame(InvalidEmailID, other),
            () => field.Blame(RegisteredID, other));

    private bool PasswordsMatch(PopupInputField field, PopupInputField confirmField, PopupWindow window)
    {
        bool match = false;
        AccountNotices.Clear(field, confirmField);
        CheckMatchingInputFields(field, confirmField, () => match = true, () => window.GivesWayOffline(),
            () => field.Blame(PasswordRulesID), () => confirmField.Blame("passwords_do_not_match"));
        return match;
    }

    private IEnumerator ResetPassword(string address, PopupWindow window)
    {
        var request = new ServerRequest("reset_password.php", ("email", address), Token);
        yield return Send(request);
        if (!request.Reply.Says("success"))
        {
            Popups.OpenUserAccountsUnknownError();
            yield break;
        }

        PromotePendingEmail(address);
        AccountNotices.Alert("user_accounts_password_link_alert", "alert_green");
        AccountNotices.ShowOwnMail();
        window.Close(force: true);
    }
}
