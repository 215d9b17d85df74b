using Orvalis.Views;

namespace Orvalis.Accounts;

/// <summary>The popups for making and opening share links.</summary>
public static class SharePopups
{
    private const int ChoiceFontSize = 24;

    private static readonly Vector2 ChoiceImageSize = new(200, 100);

    public static void OpenShareOptionsPopupWindow(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.ShareOptions, "share", window =>
        {
            window.LeaveWithView();
            PopupDisplayButton Choice(string name, string report, Action act)
            {
                PopupDisplayButton button =
                    window.CreateDisplayButton(textID: name, imgID: name, imgColorID: "bar_items_color", linkEvent: () =>
                {
                    KestruneAnalyticsWrapper.doEventHit("Share", report);
                    act();
                });
                button.SetImageSize(ChoiceImageSize);
                button.SetButtonTextFontSize(ChoiceFontSize);
                return button;
            }

            bool isUploading = false;
            void ShareLink()
            {
                if (!UserAccountManager.Instance.IsUserLoggedIn())
                {
                    window.GoOn(() => popups.OpenPromptUserAccountPopupWindow(skipSaveMessage: true));
                }
                else if (!isUploading)
                {
                    isUploading = true;
                    CreateLink(() => window.GoOn(popups.OpenCopyShareLinkPopup), () => window.Close());
                }
            }

            void SaveImage() =>
                UniversalAppMaster.instance.StartRoutine(
                    popups.WaitToSaveContentAndClose(window, () => guiMenu.instance.SaveToPhotosButton()));

            window.middleAreaLayout.Padding = window.displayBoxVerticalLayout.Padding = default;
            window.middleAreaLayout.Spacing = window.displayBoxVerticalLayout.Spacing = 0;
            PopupDisplayButton image = Choice("download_image", "Download Image Button Pressed", SaveImage);
            window.ChiefChoice = Choice("share_link", "Share Link Button Pressed", ShareLink);
            window.AddDisplayButtonRow(showLine: false, [image, window.ChiefChoice], addDividerLines: true);
            return [PopupAnswer.Cancel with { IsColoured = false }];
        });

    /// <summary>Has the server keep the view on screen, and leaves the web form of its link for the copy popup.</summary>
    public static void CreateLink(Action made, Action? failed = null)
    {
        void Fail()
        {
            Log.Info("Share link creation failed.");
            failed?.Invoke();
            OrvalisPopupManager.instance.TryAgainIfAskedToSignIn(CreateLinkToCopy);
        }

        ViewNavigationController.UpdateViewNavigatorData();
        if (ViewNavigationController.instance?.GetCurrentViewSeriesQuickview() is not { } view)
        {
            Fail();
            return;
        }

        ShareableContentDatabaseManager.Instance.SaveShareLink(
            ShareableContent.ForLink(view), link =>
        {
            Log.Info("Share link successfully created: " + TimelineLinkFunctions.ForLog(link));
            Settings.SetText(guiMenu.EmailLinkKey, TimelineLinkFunctions.WebForm(link));
            made();
        }, Fail);
    }

    public static void CreateLinkToCopy() => CreateLink(OrvalisPopupManager.instance.OpenCopyShareLinkPopup);

    public static void OpenCopyShareLinkPopup(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.CopyShareLink, "share_link", window =>
        {
            string link = Settings.GetText(guiMenu.EmailLinkKey);
            string textID = ServerAddress.IsOwn ? "share_link_own_server" : "use_link_below_share_web_body_text";
            window.AddTextElement()
                .SetText(LocalizationManager.Text(textID).Replace("[APP_TITLE]", AppDataRootManager.GetAppName()));
            PopupInputField field = window.AddField("", "", 20, 20);
            (field.Text, field.IsReadOnly) = (link, true);
            return [new("done"), new("copy_link", () =>
            {
                Clipboard.Text = link;
                AccountNotices.Alert("link_copied_to_clipboard", "alert_green", "alert_link", isAboveMenus: false);
            })
            {
                Then = AfterAnswer.StayOpen,
            }];
        });

    public static void OpenLaunchShareLinkPopup(this OrvalisPopupManager popups) =>
        popups.Open(PopupID.LaunchShareLink, "launch_share_link", window =>
        {
            window.AddTextElement("did_someone_share_a_link");
            PopupInputField field = window.AddField("paste_link_here", "share_link_broken", 20, 20);
            bool HoldsLink()
            {
                bool isLink = TimelineLinkFunctions.IsLink(field.Text);
                if (!isLink)
                {
                    field.ShowInputFieldError();
                }

                return isLink;
            }

            return [PopupAnswer.Cancel, new("launch", () => Settings.SetText(guiMenu.LinkKey, field.Text)) { Check = HoldsLink }];
        });

    public static void OpenShareLinkDifferentVersionPopupWindow(this OrvalisPopupManager popups, string textID) =>
        popups.Ask(PopupID.ShareLinkDifferentVersion, "share", textID, PopupAnswer.Ok);

    /// <summary>For a system that can refuse access to the user's pictures. A desktop never does.</summary>
    [Promised]
    public static void OpenAllowAccessToPhotosPopup(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.PhotosAllowAccess, "allow_access_title", "access_to_photos_required_text", PopupAnswer.Ok);

    public static void OpenShareLinkExpiredPopup(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.ShareLinkExpired, "error", "user_accounts_expired_share_link", PopupAnswer.Ok);

    public static void OpenShareLinkTooLargePopup(this OrvalisPopupManager popups) =>
        popups.Ask(PopupID.UserAccountsShareLinkError, "share_link", "share_link_too_large", PopupAnswer.Ok);

    public static void OpenShareLinkErrorPopup(
        this OrvalisPopupManager popups, string textID = "user_accounts_sharing_unknown_error") =>
        popups.TellOfError(PopupID.UserAccountsShareLinkError, "error", AccountPopups.ReasonOr(textID), "Unknown Error");

    public static void OpenShareLinkIncompatibleErrorPopup(this OrvalisPopupManager popups) => popups.TellOfError(
        PopupID.UserAccountsShareLinkIncompatibleError, "share_link", "share_link_incompatible", "Incompatible Share Link Error");

    /// <summary>Runs the action once the popup has slid out, so that a picture of the screen shows none of it.</summary>
    public static IEnumerator WaitToSaveContentAndClose(this OrvalisPopupManager popups, PopupWindow window, Action save)
    {
        window.Close();
        yield return Wait.While(() => window.IsSliding);
        window.DestroyPopupWindow();
        popups.Owner.SetActive(popups.HasActivePopups());
        save();
    }
}
