using Orvalis.Menus;
using static Orvalis.Accounts.AccountForm;

namespace Orvalis.Accounts;

/// <summary>The popups for signing in and up.</summary>
public static class SignInPopups
{
    private const string AccountTitleID = "user_accounts_zqa_title", SignUpTitleID = "user_accounts_create_an_account_title";
    private const string DeclinedReport = "No thanks save locally", SignInReport = "Sign in from popup";
    private const string OwnAccountID = "user_accounts_own_server", NameEmptyID = "user_accounts_name_empty";

    private static UserAccountManager Account => UserAccountManager.Instance;

    /// <param name="skipSaveMessage">It is opened for a link, so saving is no way out.</param>
    public static void OpenPromptUserAccountPopupWindow(this OrvalisPopupManager popups, bool skipSaveMessage = false) =>
        popups.Open(PopupID.PromptUserAccount, skipSaveMessage ? "share" : "save_view", window =>
        {
            Settings.SetInt(UserAccountManager.PromptedKey, 1);
            window.LeaveWithView();
            window.Insist();
            window.AddHeadline("user_accounts_not_sign_in");
            window.AddInvitation();
            window.AddSpacerElement(10);
            PopupAnswer signIn = LeadTo("sign_in", () =>
            {
                popups.OpenUserAccountsLogInPopupWindow();
                popups.GoOnOnceSignedIn(skipSaveMessage ? SharePopups.CreateLinkToCopy : popups.OpenSavePopupForCurrentView);
            }, SignInReport);

            // The user came to save, so that is what Return does.
            PopupAnswer save = LeadTo("user_accounts_save_locally", popups.OpenSavePopupForCurrentView, DeclinedReport);
            return skipSaveMessage
                ? [PopupAnswer.Cancel with { IsDestructive = true }, signIn]
                : [save with { IsUpper = true, IsDestructive = true, HasFocus = true }, PopupAnswer.Cancel, signIn];
        });

    /// <summary>
    /// Takes up what the user had set out to do when the popups that are open now, and those they lead to, are through: signing
    /// in or up, and the offer to sync. Nothing happens if the user is not signed in by then.
    /// </summary>
    public static void GoOnOnceSignedIn(this OrvalisPopupManager popups, Action errand)
    {
        IEnumerator Await()
        {
            // Between two steps of a form there may be a frame without any popup.
            for (int quiet = 0; quiet < 2; quiet = popups.HasActivePopups() ? 0 : quiet + 1)
            {
                yield return null;
            }

            if (Account.IsUserLoggedIn() && !Account.HasDeclinedToSignIn)
            {
                errand();
            }
        }

        UniversalAppMaster.instance.StartRoutine(Await());
    }

    /// <summary>
    /// For an errand that the server has refused. If that is because the password has to be given again, it is taken up after that.
    /// </summary>
    public static void TryAgainIfAskedToSignIn(this OrvalisPopupManager popups, Action errand)
    {
        if (Account.IsAskingToSignIn)
        {
            popups.GoOnOnceSignedIn(errand);
        }
    }

    public static void OpenQuorvaneAccountQuery(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.UserAccountsQuorvaneAccounts, AccountTitleID, window =>
        {
            window.AddInvitation();
            window.AddToggleElement(
                leftToggle: false, "user_accounts_dont_ask_again", Account.ToggleSaveContentAccountQuery,
                !Account.ShouldShowZQAccountQuery());
            return
            [
                new("no_thanks"),
                LeadTo("sign_up", () => popups.OpenUserAccountsSignUpEmail(""), DeclinedReport, needsServer: true),
                LeadTo("log_in", popups.OpenUserAccountsLogInPopupWindow, SignInReport, needsServer: true),
            ];
        });

    public static void OpenUserAccountsLogInPopupWindow(this OrvalisPopupManager popups) =>
        popups.OpenLogIn(PopupID.UserAccountsLogIn, new PopupAnswer("no_thanks"), null);

    public static void OpenUserAccountsLogInPopupWindowFromSlidingAlert(this OrvalisPopupManager popups) =>
        popups.OpenUserAccountsLogInPopupWindow();

    public static void OpenUserAccountsLogInRequiredForFeaturePopupWindow(
        this OrvalisPopupManager popups, Action? userLogsInAction = null) =>
        popups.OpenLogIn(
            PopupID.UserAccountsLogInRequiredForFeature, PopupAnswer.Cancel with { IsDestructive = true }, userLogsInAction);

    public static void OpenUserAccountsSignUpEmail(this OrvalisPopupManager popups, string defaultEmail) =>
        popups.OpenStep(
            PopupID.UserAccountsSignUpEmail, "user_accounts_sign_up_step_1", "user_accounts_sign_up_enter_email", window =>
        {
            PopupInputField address = window.AddField("user_accounts_default_text_enter_email", "", 20, 0);
            PopupInputField again = window.AddField("user_accounts_confirm_email", "", 0, 20);
            address.Text = again.Text = defaultEmail;
            window.AddOwnServerNote(OwnAccountID);
            return Submit(
                "user_accounts_continue", () => Account.SignUpCheckEmailValidityFromPopup(address, again, null, window));
        });

    public static void OpenUserAccountsSignUpNames(this OrvalisPopupManager popups) =>
        popups.OpenStep(PopupID.UserAccountsSignUpNames, "user_accounts_sign_up_step_2", "enter_first_and_last_name", window =>
        {
            bool isFamilyFirst = LocalizationManager.Language is Languages.Japanese or Languages.Chinese;
            PopupInputField upper = window.AddField(isFamilyFirst ? "enter_last_name" : "enter_first_name", NameEmptyID, 20, 0);
            PopupInputField lower = window.AddField(isFamilyFirst ? "enter_first_name" : "enter_last_name", NameEmptyID, 0, 0);
            (PopupInputField first, PopupInputField last) = isFamilyFirst ? (lower, upper) : (upper, lower);
            IEnumerable<string> roles = UserAccountManager.Personas.Skip(1).Reverse().Select(persona => persona.Key);
            PopupDropdown role = window.AddDropdownElement(
                [.. roles.Prepend("user_accounts_persona_what_best_describes_you").Select(key => LocalizationManager.Text(key))],
                "user_accounts_please_make_a_selection", 0, 10);
            PopupAnswer next = LeadTo("user_accounts_continue", popups.OpenUserAccountsSignUpPassword);
            return next with { Check = () => TakeNames(first, last, role) };
        });

    public static void OpenUserAccountsSignUpPassword(this OrvalisPopupManager popups) =>
        popups.OpenStep(
            PopupID.UserAccountsSignUpPassword, "user_accounts_sign_up_step_3", "user_accounts_create_password_text", window =>
        {
            PopupInputField secret = window.AddPasswordField("user_accounts_enter_new_password", "", 20, 0);
            PopupInputField again = window.AddPasswordField("user_accounts_confirm_new_password", "", 0, 10);

            // Nobody can agree to terms that can be read nowhere.
            PopupToggle? terms = null;
            if (HasAddress(OrvalisContentDrivenListManager.AgreementPageKey))
            {
                terms = window.AddToggleElement(leftToggle: true, "user_accounts_agree_to_terms_of_use");
                terms.SetErrorMessageTextID("user_accounts_terms_of_use_warning");
                terms.AddLinkEvent(UserAccountManager.OpenTermsOfUse);
            }

            return Submit(
                "user_accounts_finish", () => Account.SignUpCheckPasswordAndCreateAccount(secret, again, terms, window));
        });

    public static void OpenUserAccountsForgotPasswordPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.UserAccountsForgotMyPassword, "forgot_my_password_title", window =>
        {
            bool isKnown = Account.IsUserLoggedIn();
            window.AddTextElement(isKnown ? "user_accounts_forgot_your_password_short" : "user_accounts_forgot_your_password");
            PopupInputField? address = isKnown ? null : window.AddEmailField(below: 20);
            window.AddOwnServerNote("user_accounts_own_server_mail");
            return
            [
                PopupAnswer.Cancel,
                Submit("reset_password", () => Account.ForgotPasswordCheckEmailValidityFromPopup(address, window),
                    "Reset Password"),
            ];
        });

    // "On all your devices" would be untrue of an account that stays on this one.
    private static void AddInvitation(this PopupWindow window) =>
        window.AddTextElement(ServerAddress.IsOwn ? OwnAccountID : "user_accounts_zqa_text");

    private static PopupInputField AddEmailField(this PopupWindow window, float below) =>
        window.AddField("email_user_account_entry", "user_accounts_email_not_registered", 20, below);

    private static void OpenLogIn(this OrvalisPopupManager popups, PopupID id, PopupAnswer decline, Action? afterwards) =>
        popups.Open(id, AccountTitleID, window =>
        {
            window.AddTextElement("user_accounts_please_log_in");
            window.AddOwnServerNote(OwnAccountID);
            PopupInputField address = window.AddEmailField(below: 0);
            PopupInputField secret = window.AddPasswordField("password_text", "user_accounts_incorrect_email_or_password", 0, 10);
            window.AddForgottenLink();
            if (Account.IsUserLoggedIn())
            {
                // Only the password is missing.
                (address.Text, window.activeInputField) = (Account.email, secret);
            }

            return
            [
                LeadTo("user_accounts_create_an_account", () => popups.OpenUserAccountsSignUpEmail(""), "Create an account",
                    needsServer: true)
                    with { IsUpper = true },
                decline with { Action = () => AccountNotices.Report(DeclinedReport) },
                Submit("log_in", () => Account.LogInCheckEmailAndPasswordValidityFromPopup(address, secret, window, afterwards),
                    SignInReport),
            ];
        });

    private static void OpenStep(
        this OrvalisPopupManager popups, PopupID id, string stepID, string textID, Func<PopupWindow, PopupAnswer> fill) =>
        popups.Open(id, SignUpTitleID, window =>
        {
            window.Insist();
            window.AddHeadline(stepID);
            window.AddTextElement(textID);
            return [PopupAnswer.Cancel, fill(window)];
        });

    private static bool TakeNames(PopupInputField first, PopupInputField last, PopupDropdown role)
    {
        string persona = UserAccountManager.GetPersonaFromLocalizedString(role.Options[role.Value]);
        AccountNotices.Report("Role", UserAccountManager.GetPersonaForAnalytics(persona));
        PopupInputField[] empty = [.. new[] { first, last }.Where(field => field.Text.Trim() == "")];
        AccountNotices.Clear(first, last);
        role.HideError();
        if (persona == "")
        {
            role.ShowError();
        }

        Array.ForEach(empty, field => field.ShowInputFieldError());
        empty.MaxBy(field => field.Owner.Rect.ScreenRect.Y)?.BeginEditing();
        if (persona == "" || empty.Length > 0)
        {
            return false;
        }

        Account.NewAccount = (Account.NewAccount.Email, first.Text.Trim(), last.Text.Trim(), persona);
        return true;
    }
}
