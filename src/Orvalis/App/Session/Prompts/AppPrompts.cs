/*
 * Opens three popups through the popup manager and ties each button to its effect. The quit
 * question only ends the program. Each answer to the sign-up ends in FinishSignUp, which moves or
 * stops the reminder, reports the answer and hands back to OnboardingManager. The rating question
 * leaves its counters and reports to RateRegisterDialogBox, whose check of the counters also opens
 * it.
 */
namespace Orvalis.App;

/// <summary>What the application asks of its own accord: to quit, to sign up for news, to rate it.</summary>
public static class AppPrompts
{
    /// <summary>The question that the back key asks when there is nothing left to go back from.</summary>
    public static void OpenQuitAppWarningPopupWindow(this OrvalisPopupManager popups) => popups.Ask(
        PopupID.QuitAppWarning, "exit", "are_you_sure_you_want_to_quit_orvalis",
        new PopupAnswer("no"), new PopupAnswer("yes", () => Host.Quit()))?.LeaveWithView();

    public static void OpenRegistrationPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.Registration, "email_user_account_entry", window =>
        {
            window.SetBackground(OrvalisPopupManager.VeilColorID);
            window.AddTextElement("register_email_gdpr");
            PopupInputField address = window.activeInputField = window.AddInputFieldElement();
            if (Settings.GetText(UniversalAppMaster.WebSiteKey) != "")
            {
                window.AddLinkTextElement("see_privacy_policy", UniversalAppMaster.OpenPrivacyPolicy);
            }

            void Subscribe()
            {
                // Post returns without waiting for a reply, so the sign-up can finish at once.
                MailingList.Post(address.Text, "Yes", "orvalis_2017_android", MailingList.LanguageName);
                FinishSignUp("Register");
            }

            return
            [
                new("remind_me", () => FinishSignUp("Remind")) { IsUpper = true, Cancels = true },
                new("no_thanks", () => FinishSignUp("Ignore")),
                new("subscribe", Subscribe) { Check = () => HoldsAddress(address) },
            ];
        });

    public static void OpenAndroidRateUsPopupWindow(this OrvalisPopupManager popups) => popups.Ask(
        PopupID.AndroidRateUs, "rateus", "enjoying_Orvalis",
        new("remind_me", RateRegisterDialogBox.Postpone) { IsUpper = true, Cancels = true },
        new("no_thanks", () => EndRating(RateRegisterDialogBox.Decline)),
        new("rateus", () => EndRating(RateRegisterDialogBox.Rate)))
        ?.SetBackground(OrvalisPopupManager.VeilColorID, interactable: true, RateRegisterDialogBox.Postpone);

    /// <summary>
    /// The popup is closed before the answer runs, so that is done by the time Rate opens the
    /// review page.
    /// </summary>
    private static void EndRating(Action answer)
    {
        OrvalisPopupManager.instance.CloseWindow(PopupID.AndroidRateUs, forceClose: true);
        answer();
    }

    private static bool HoldsAddress(PopupInputField field)
    {
        bool isAddress = MailingList.LooksLikeAddress(field.Text);
        if (!isAddress)
        {
            field.ShowInputFieldError("enter_valid_email");
            field.BeginEditing();
        }

        return isAddress;
    }

    /// <summary>
    /// Only the exact word "Remind" sets a new reminder date; any other stops the reminders.
    /// </summary>
    private static void FinishSignUp(string answer)
    {
        OnboardingManager introduction = OnboardingManager.instance;
        (answer == "Remind" ? (Action)introduction.SetRegisterReminderDate : introduction.StopRegisterReminderDate)();
        MailingList.Report(answer);
        introduction.FinishFromRegistrationPopup();
    }
}
