namespace Journeys.Tests.Popups;

/// <summary>Popups as features open them, made of the real texts, which note every answer that they get.</summary>
internal sealed class SamplePopups
{
    public const string LongTitle =
        "Rindfleischetikettierungsüberwachungsaufgabenübertragungsgesetz für alle gespeicherten Ansichten";

    public static OrvalisPopupManager Manager => OrvalisPopupManager.instance;

    public List<string> Answers { get; } = [];

    public PopupInputField Address { get; private set; } = null!;

    public PopupInputField Name { get; private set; } = null!;

    public PopupToggle Terms { get; private set; } = null!;

    public PopupDropdown Role { get; private set; } = null!;

    public PopupAnswer Noted(string textID) => new(textID, () => Answers.Add(textID));

    public PopupWindow Question(PopupID id = PopupID.ClearAllTagsWarning, string yes = "yes") =>
        Manager.Ask(id, "clear_all_tags", "clear_all_tags_popup_warning", Noted("no"), Noted(yes))!;

    public PopupWindow Form(bool withTerms = false) =>
        Manager.Open(PopupID.UserAccountsSignUpEmail, "user_accounts_create_an_account", window =>
        {
            window.SetBackground(OrvalisPopupManager.VeilColorID, interactable: true, () => Answers.Add("backdrop"));
            window.AddTextElement("user_accounts_please_log_in");
            Address = window.AddInputFieldElement("email_user_account_entry", "user_accounts_invalid_email", 12, 8);
            Name = window.AddInputFieldElement("enter_first_name", "user_accounts_name_empty", 8, 8);
            window.activeInputField = Address;
            if (withTerms)
            {
                Terms = window.AddToggleElement(labelTextID: "user_accounts_agree_to_terms_of_use");
            }

            return [Noted("cancel"), Noted("user_accounts_continue") with { Check = CheckAddress }];
        })!;

    public PopupWindow Choices() => Manager.Open(PopupID.UserAccountsSyncOptions, "user_accounts_zqa_title", window =>
    {
        Role = window.AddDropdownElement(["Student", "Teacher", "Nurse"], "user_accounts_please_make_a_selection", 0, 8);
        window.AddRadioToggleElement(true, "user_accounts_sync", "user_accounts_zqa_text", isOn: true);
        window.AddRadioToggleElement(true, "user_accounts_save_locally");
        window.AddToggleElement(false, "user_accounts_dont_ask_again").AddLinkEvent(() => Answers.Add("more"));
        window.AddLinkTextElement("i_forgot_my_password", () => Answers.Add("link")).AddLinkInfoTextID("password_text");
        window.SetBottomText("user_accounts_sign_up_step_2");
        return [Noted("cancel"), Noted("user_accounts_finish")];
    })!;

    public PopupWindow ThreeWays() => Manager.Ask(PopupID.CheckReplaceFavorite, "save_view", "save_view_message_options",
        Noted("user_accounts_save_locally") with { IsUpper = true, IsDestructive = true },
        Noted("cancel"), Noted("save_new"), Noted("save"))!;

    public PopupWindow Pictures() => Manager.Open(PopupID.ShareOptions, "share", window =>
    {
        PopupDisplayButton Button(string textID, string icon, bool isWide = false) => window.CreateDisplayButton(
            isWide, textID, icon, isWide ? "white" : "popup_icons", isWide, true, () => Answers.Add(icon));

        window.middleAreaLayout.Padding = default;
        window.AddDisplayButtonRow(false,
            [Button("share", "share_link"), Button("save_view", "download_image"), Button("label_email", "email")], true);
        window.AddDisplayButtonRow(true, [Button("user_accounts_resend_email", "finger_pan", isWide: true)]);
        return [Noted("cancel") with { IsColoured = false }];
    })!;

    public PopupWindow Rows(int count) => Manager.Open(PopupID.CreateTour, "save_tour", window =>
    {
        for (int row = 1; row <= count; row++)
        {
            window.AddToggleElement(labelTextID: "saved_view");
        }

        return [Noted("cancel"), Noted("save")];
    })!;

    public PopupWindow LongWords()
    {
        LocalizationManager.instance.uiTextHash["long_title"] = LongTitle;
        LocalizationManager.instance.uiTextHash["long_word"] = "Datenschutzgrundverordnung";
        return Manager.Ask(PopupID.OldFavoriteWarning, "long_title", "user_accounts_sync_faq",
            Noted("cancel"), Noted("long_word"))!;
    }

    private bool CheckAddress()
    {
        bool isWhole = Address.Text.EndsWith(".org");
        if (!isWhole)
        {
            Address.ShowInputFieldError();
        }

        return isWhole;
    }
}
