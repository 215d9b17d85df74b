/*
 * Drives the account features through the user interface: signing up and in, changing the profile,
 * syncing, sharing and being signed out. Journey.Run and Journey.RunFromLaunch let a scripted user
 * loose on the app, and a second run on the same data folder stands for a restart. SignUp and
 * ChangeProfile are chapters of the first test and must run in that order, because ChangeProfile
 * starts from the account that SignUp made. WaitForServer and Settle stand before checks that
 * depend on finished requests and popups.
 */
using System.Diagnostics;
using System.Text.RegularExpressions;
using Orvalis.Bench;
using Orvalis.Server;
using static Journeys.Tests.Accounts.Member;

namespace Journeys.Tests.Accounts;

public sealed class AccountJourneys
{
    /// <summary>
    /// ChangeProfile moves the account to this address and password, so the steps after the restart
    /// must use them and not Email and Password.
    /// </summary>
    private const string Continue = "user_accounts_continue", NewEmail = "ada@new.example.org", NewPassword = "Tibia-207";

    [Fact]
    public void Out_of_the_box_an_account_is_made_changed_kept_over_a_restart_and_lost()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.Run(user =>
        {
            // Checked before the first account step: merely starting the app must not load the web
            // server.
            Assert.DoesNotContain(AppDomain.CurrentDomain.GetAssemblies(), one => one.FullName!.Contains("Kestrel"));
            user.OpenShelf("orvalis_tab_tours");
            user.Keep("account-widget");
            user.Press("Sign In");
            user.Sees("user_accounts_own_server");
            // No account exists yet, so even the right pair is refused here.
            user.Fill("log_in", Email, Password);
            user.Sees("user_accounts_incorrect_email_or_password");
            user.Keep("account-sign-in");
            SignUp(user);
            Assert.DoesNotContain(LocalizationManager.Text("sign_in"), user.Read());
            ChangeProfile(user);
            string[] personal = [Password, NewPassword, Email, NewEmail, "Byron", "Augusta"];
            Assert.DoesNotContain(user.Logged, line => personal.Any(line.Contains));
        }, options);

        // Searched only after the first journey has ended, in subfolders too, so that what is
        // written on closing is covered. Neither password may stand in a file as plain text.
        Assert.All(Directory.GetFiles(home.Path, "*", SearchOption.AllDirectories), file =>
            Assert.DoesNotMatch($"{Password}|{NewPassword}", File.ReadAllText(file)));
        Journey.Run(user =>
        {
            // Without a key store the password is gone, which signs nobody out.
            user.Expect("401");
            user.WaitForServer();
            user.Settle();
            // Still signed in under the new address, although the log-in window has come up to ask
            // for the missing password.
            Assert.Equal((true, NewEmail, PopupID.UserAccountsLogIn), (Account.IsUserLoggedIn(), Account.email, FrontPopup));
            Assert.Single(Sheets.activePopupWindows);

            user.Fill("no_thanks");

            // Who thinks better of a second account still has the first.
            Sheets.OpenUserAccountsLogInPopupWindow();
            user.Settle();
            user.Fill("user_accounts_create_an_account");
            user.Fill(Continue, Email, Email);
            Sheets.FrontWindow!.Owner.GetAllInChildren<PopupDropdown>()[0].Value = 1;
            user.Fill(Continue, "Eva", "Stone");
            // Given up after the names and before a password, so Eva Stone must not replace
            // Augusta.
            user.Fill("cancel");
            Assert.Equal((true, NewEmail, "Augusta"), (Account.IsUserLoggedIn(), Account.email, Account.firstName));

            // Once declined, it is not asked for at each save, only for what the user wants of the server.
            Shelf.Items.AddContentFromUserInputOrConversion(NewView("Kept here"), shouldSort: true, triggerEvent: true);
            user.WaitForServer();
            user.Settle();
            Assert.False(Sheets.HasActivePopups());
            user.Expect("Share link Content upload failed");
            user.Press("Share");
            // The second button is the one that leads to a link: CopyShareLink is in front once
            // the sign-in below has succeeded.
            user.Click(Sheets.FrontWindow!.Owner.GetAllInChildren<PopupDisplayButton>()[1].Owner);
            user.WaitForServer();
            user.Settle();
            // A failed sign-in with another address must leave the present account signed in and
            // the window open for a second try.
            user.Fill("log_in", "typo@example.org", NewPassword);
            Assert.True(Account.IsUserLoggedIn());
            user.Fill("log_in", NewEmail, NewPassword);
            user.WaitForServer();
            user.Settle();
            // Share is not pressed again: the sign-in itself resumes the interrupted request and
            // ends at the link.
            Assert.Equal((PopupID.CopyShareLink, true), (FrontPopup, Sync.m_isContentSynced));
            user.Answer("done");
            user.Settle();
            user.Press("Email");
            user.WaitForServer();
            user.Settle();
            user.Sees("email_link_own_server");
            user.Keep("email-own-server");
            Assert.Equal(("Augusta", "persona_student"), (Account.firstName, Settings.GetText(UserAccountManager.PersonaKey)));

            user.Expect("NOT found in Database");
            // Deletes the account in the server's own folder, behind the app's back, so that the
            // app can learn of it only from the next sync.
            Assert.True(AccountServer.DeleteAccount(Path.Combine(DataFolder.Location, "server"), NewEmail));
            user.SyncNow();
            user.Settle();
            user.Sees("user_accounts_forced_log_out");
            // The forced sign-out clears the password but keeps the four items on the shelf, and
            // its message leaves no popup open.
            Assert.Equal(
                (false, "", 4, null), (Account.IsUserLoggedIn(), Account.password, Shelf.Items.NumContent(), FrontPopup));
        }, options);
    }

    [Fact]
    public void A_save_goes_on_after_a_sign_up_with_the_keyboard_alone_and_so_does_a_link_after_a_sign_in() => Journey.Run(user =>
    {
        // Types the texts into successive fields with Tab between them, then presses Return. Two
        // texts give text, Tab, text, Return; none gives Return alone. No Tab precedes the first
        // text, so the focus must already be in the first field to be filled.
        void Enter(params string[] texts)
        {
            foreach ((int index, string text) in texts.Index())
            {
                if (index > 0)
                {
                    user.Press(Key.Tab);
                }

                user.Type(text);
            }

            user.Press(Key.Return);
            user.WaitForServer();
            user.Settle();
            user.Settle();
        }

        user.Press("Save View");
        // Return alone answers the account prompt, and the save goes on without an account.
        Enter();
        Assert.Equal(PopupID.CreateFavorite, FrontPopup);
        user.Answer("cancel");

        // Set back to 0 so that the next Save View asks about an account again; the sign_in button
        // pressed below belongs to that prompt.
        Settings.SetInt(UserAccountManager.PromptedKey, 0);
        user.Press("Save View");
        user.Fill("sign_in");
        user.Fill("user_accounts_create_an_account");
        Enter(Email, Email);
        // The choice has to be made before the names are sent: SignUp shows that they are refused
        // without it.
        Sheets.FrontWindow!.Owner.GetAllInChildren<PopupDropdown>()[0].Value = 1;
        Enter("Ada", "Byron");
        // Refused, which leaves the same window open, so the next line fills its two fields
        // afresh.
        Enter("weak", "weak");
        Enter(Password, Password);
        Enter();
        Assert.Equal(PopupID.CreateFavorite, FrontPopup);

        // The border of a sync that is still running is no part of the picture.
        BorderIndicator.instance!.ShowBorderIndicator();
        user.NameAndSave("Resumed");
        Texture picture = Shelf.Items.GetElementNamed("Resumed")!.LoadThumbTex();
        // The two points lie 18 pixels apart in one column. A border across just one of them would
        // push their blue or red further apart than 0.02.
        Assert.Equal(picture.GetPixel(10, 235).B, picture.GetPixel(10, 253).B, 0.02f);
        Assert.Equal(picture.GetPixel(10, 235).R, picture.GetPixel(10, 253).R, 0.02f);
        user.WaitForServer();

        // Signed out again, so that the link has to wait for a sign-in as the save did.
        Account.LogUserOut(showSlidingAlert: false, activatedByUser: true);
        user.Press("Share");
        user.Click(Sheets.FrontWindow!.Owner.GetAllInChildren<PopupDisplayButton>()[1].Owner);
        user.Fill("sign_in");
        Enter(Email, "wrong");
        user.Sees("user_accounts_incorrect_email_or_password");
        // Only the password is typed again, so after the refusal the focus must be in that field,
        // with the address kept.
        Enter(Password);
        Enter();
        user.WaitForServer();
        user.Settle();
        Assert.Equal(PopupID.CopyShareLink, FrontPopup);
    });

    /// <summary>
    /// Runs the app twice on one home folder and one server, with a real key store on a private
    /// D-Bus session. The first life signs in, and the second must find itself signed in and synced
    /// without a step by the user. Passwords are guessed at the server in between, which must not
    /// lock the owner out.
    /// </summary>
    [Fact]
    public void With_a_key_store_a_restart_signs_in_unasked_even_after_a_stranger_has_guessed_passwords()
    {
        using ScratchFolder home = new(), data = new(), keys = new();
        using AccountServer server = ServerIn(data.Path);
        // The shell unlocks the key store, prints the address of the bus, then blocks in read,
        // which keeps the session and its daemon alive while the app runs. HOME and the XDG
        // folders point to a scratch folder, so the key store of whoever runs the test stays
        // untouched.
        var start = new ProcessStartInfo("dbus-run-session", ["--", "sh", "-c",
            "printf secret | gnome-keyring-daemon --unlock --components=secrets >/dev/null; echo $DBUS_SESSION_BUS_ADDRESS; read end"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["HOME"] = keys.Path, ["XDG_DATA_HOME"] = keys.Path, ["XDG_RUNTIME_DIR"] = keys.Path },
        };
        using Process session = Process.Start(start)!;
        try
        {
            // Blocks until the address is printed, which the shell does only after the unlocking
            // command has returned.
            string bus = session.StandardOutput.ReadLine()!;
            foreach (bool isFirst in new[] { true, false })
            {
                Live(bus, isFirst, Device(server.Root, home.Path));
                GuessPasswords(server.Root);
            }
        }
        finally
        {
            // Closing the input ends the shell's read and with it the session. Without it
            // WaitForExit would wait forever. It stands in finally so that a failed check leaves
            // no daemon behind.
            session.StandardInput.Close();
            session.WaitForExit();
        }

        static void Live(string bus, bool isFirst, StartOptions options) => Journey.RunFromLaunch(user =>
        {
            // Set before WaitForStart, so that the app finds the private bus when it starts.
            // setenv returns 0 on success.
            Assert.Equal(0, SetVariable("DBUS_SESSION_BUS_ADDRESS", bus, 1));
            SecretStore.IsForcedToUseSystem = true;
            user.WaitForStart();
            if (isFirst)
            {
                Sheets.OpenUserAccountsLogInPopupWindow();
                user.Settle();
                // The blanks around the password are deliberate: the second life expects it back
                // without them, so they must be trimmed before it is kept.
                user.Fill("log_in", Email, $" {Password} ");
                return;
            }

            user.WaitForServer();
            Assert.Equal((null, Password, true), (FrontPopup, Account.password, Sync.m_isContentSynced));
        }, options);
    }

    /// <summary>
    /// Opens the popups one by one in German on a phone, where long words meet a narrow screen, and
    /// checks that the text of each is whole.
    /// </summary>
    [Fact]
    public void No_popup_of_accounts_or_sharing_cuts_off_its_words() => Journey.Run(user =>
    {
        Action[] openers =
        [
            () => Sheets.OpenPromptUserAccountPopupWindow(), Sheets.OpenQuorvaneAccountQuery,
            Sheets.OpenUserAccountsLogInPopupWindow,
            () => Sheets.OpenUserAccountsSignUpEmail(""), Sheets.OpenUserAccountsSignUpNames,
            Sheets.OpenUserAccountsSignUpPassword,
            () => Sheets.OpenUserAccountsSyncOptions(true), Sheets.OpenUserAccountsForgotPasswordPopupWindow,
            Sheets.OpenUserAccountsProfileNewEmailPopupWindow, Sheets.OpenUserAccountsEmailBouncedErrorPopupWindow,
            Sheets.OpenShareOptionsPopupWindow, Sheets.OpenCopyShareLinkPopup, Sheets.OpenLaunchShareLinkPopup,
        ];
        foreach ((int index, Action open) in openers.Index())
        {
            open();
            user.Settle();
            // The index names the picture, so an opener inserted in the middle renames the
            // pictures after it.
            user.Keep($"account-popup-{index}");
            Legibility.AssertWhole(Sheets.FrontWindow!.windowObj, $"{FrontPopup}");
            // Closed by force before the next one opens, so that FrontWindow is the popup under
            // test.
            Sheets.FrontWindow.Close(force: true);
        }
    }, new StartOptions { Phone = true, Language = Languages.German });

    [Fact]
    public void In_Japanese_the_family_name_is_asked_for_first() => Journey.Run(user =>
    {
        Sheets.OpenUserAccountsSignUpNames();
        user.Settle();
        Sheets.FrontWindow!.Owner.GetAllInChildren<PopupDropdown>()[0].Value = 1;
        // The first field takes the family name here, so 山田 must end up in LastName and 花子 in
        // FirstName. Both are read from NewAccount, as the sign-up is not finished.
        user.Fill(Continue, "山田", "花子");
        Assert.Equal(("花子", "山田"), (Account.NewAccount.FirstName, Account.NewAccount.LastName));
    }, new StartOptions { Language = Languages.Japanese });

    // The key store's library is native, and does not see what .NET sets.
    [System.Runtime.InteropServices.DllImport("libc", EntryPoint = "setenv")]
    private static extern int SetVariable(string name, string value, int overwrite);

    /// <summary>
    /// Goes from the log-in window to a synced account, and tries the mistakes of each page before
    /// its right answer. A refusal keeps the page open, which is why the next attempt can follow at
    /// once.
    /// </summary>
    private static void SignUp(User user)
    {
        user.Fill("user_accounts_create_an_account");
        Refused(user, "user_accounts_emails_do_not_match", Continue, Email, "other@example.org");
        // Both entries agree, so the comparison passes and the missing top-level domain is what
        // gets refused.
        Refused(user, "user_accounts_invalid_email", Continue, "ada@example", "ada@example");
        // The blank after the second address must not count as a difference.
        user.Fill(Continue, Email, Email + " ");
        Refused(user, "user_accounts_please_make_a_selection", Continue, "Ada", "Byron");
        Sheets.FrontWindow!.Owner.GetAllInChildren<PopupDropdown>()[0].Value = 1;
        // No texts are passed: the names typed before the refusal are still in their fields.
        user.Fill(Continue);
        Refused(user, "passwords_do_not_match", "user_accounts_finish", "weak", "other");

        // There are terms to agree to only where they can be read.
        Assert.Empty(Sheets.FrontWindow!.Owner.GetAllInChildren<PopupToggle>());
        // The page is closed and opened again so that it is built with the terms setting in place
        // and shows the toggle.
        Sheets.FrontWindow.Close(force: true);
        Settings.SetText(OrvalisContentDrivenListManager.AgreementPageKey, "https://anatomy.example.org/terms");
        Sheets.OpenUserAccountsSignUpPassword();
        user.Settle();
        // Shows the order of the checks: differing passwords are reported first, then unaccepted
        // terms, and only then a weak password. The same weak pair therefore gets a new message
        // once the toggle is clicked.
        Refused(user, "user_accounts_terms_of_use_warning", "user_accounts_finish", "weak", "weak");
        user.Click(Sheets.FrontWindow!.Owner.GetAllInChildren<PopupToggle>()[0].toggleCS.Owner);
        Refused(user, "user_accounts_password_error_on_creation", "user_accounts_finish");
        user.Fill("user_accounts_finish", Password, Password);
        user.Fill("cancel");
        user.Sees("user_accounts_sync_option_warning");
        user.Fill("back");
        user.Fill("user_accounts_sync");
        Assert.True(Account.IsUserLoggedIn() && Sync.m_isContentSynced);
    }

    /// <summary>
    /// Changes first name, password and address in turn. It needs the account from SignUp and
    /// leaves it with NewEmail and NewPassword, which the rest of the test relies on.
    /// </summary>
    private static void ChangeProfile(User user)
    {
        user.Click(MainMenuScreen.instance.bottomBar.settingsButton.Owner);
        user.Settle();
        user.PressRow("settings_profile");
        user.PressRow("settings_first_name");
        user.Fill("change_name", "Augusta");
        Assert.Contains("Augusta", user.Read());
        user.Keep("account-profile");

        user.PressRow("change_password");
        Refused(user, "user_accounts_incorrect_password", Continue, "wrong");
        user.Fill(Continue, Password);
        // The current password is refused as the new one, and user_accounts_password_empty is the
        // text shown for it.
        Refused(user, "user_accounts_password_empty", "change_password", Password, Password);
        user.Fill("change_password", NewPassword, NewPassword);

        user.PressRow("settings_email");
        user.Fill(Continue, NewPassword);
        Refused(user, "user_accounts_email_matches_current", "change_email", Email, Email);
        user.Fill("change_email", NewEmail, NewEmail);
        // The old address stays in force until the new one is confirmed by mail.
        Assert.Equal((Email, NewEmail), (Account.email, Account.unconfirmedEmail));
        using var browser = new FormClient("", "");
        // The outbox must hold exactly one mail, or Single throws. The pattern takes the link from
        // its http up to the next white space, and the visit confirms the address.
        browser.Visit(Regex.Match(File.ReadAllText(Directory.GetFiles(ServerAddress.OwnOutbox).Single()), @"http\S+").Value, ("sent", "")).Wait();

        // As at a start: three requests at once find the old address gone.
        Account.LogUserIn(showSlidingAlert: false, triggerSync: true);
        user.WaitForServer();
        Assert.Equal((true, NewEmail, ""), (Account.IsUserLoggedIn(), Account.email, Account.unconfirmedEmail));
        Assert.Contains(NewEmail, user.Read());
    }

    /// <summary>
    /// Presses the button after filling in the texts and expects the error. Without texts the
    /// fields stay as they are.
    /// </summary>
    private static void Refused(User user, string errorID, string buttonID, params string[] texts)
    {
        user.Fill(buttonID, texts);
        user.Sees(errorID);
    }
}
