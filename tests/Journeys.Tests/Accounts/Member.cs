using Orvalis.Bench;
using Orvalis.Server;

namespace Journeys.Tests.Accounts;

/// <summary>What the journeys about accounts do.</summary>
internal static class Member
{
    public const string Email = "ada@example.org", Password = FormClient.Password;

    public static UserAccountManager Account => UserAccountManager.Instance;

    public static ShareableContentDatabaseManager Sync => ShareableContentDatabaseManager.Instance;

    public static OrvalisPopupManager Sheets => OrvalisPopupManager.instance;

    public static PopupID? FrontPopup => Sheets.FrontWindow?.getPopupID();

    /// <summary>A server on which <see cref="Email"/> has an account.</summary>
    public static AccountServer ServerIn(string folder, int mostPayloadBytes = 24 << 20)
    {
        var server = new AccountServer(new ServerOptions(folder)
        { Credential = FormClient.Credential, HashIterations = 10, MostPayloadBytes = mostPayloadBytes });
        using var client = new FormClient(server.Root, Email);
        client.SignUp().Wait();
        return server;
    }

    /// <summary>As a stranger does, until the account is locked.</summary>
    public static void GuessPasswords(string root)
    {
        using var stranger = new FormClient(root, Email);
        Task.WhenAll(Enumerable.Range(0, 10).Select(_ => stranger.LogIn("wrong"))).Wait();
    }

    public static StartOptions Device(string root, string? folder = null) =>
        new() { Server = root, Credential = FormClient.Credential, DataFolder = folder };

    /// <summary>Before the first frame: as if the user had signed in on an earlier day, on a system with a key store.</summary>
    public static void StartSignedIn(this User user)
    {
        Settings.SetInt(UserAccountManager.LoggedInKey, 1);
        UserAccountManager.SettingEncrypt("user_accounts_email", Email);
        SecretStore.Write(UserAccountManager.PasswordKey, Password);
        user.WaitForStart();
        user.WaitForServer();
    }

    /// <summary>Requests follow one another with frames in between, so one quiet frame says nothing.</summary>
    public static void WaitForServer(this User user)
    {
        int quiet = 0;
        user.Until(() => (quiet = WebTransfer.AnyUnderWay || Background.IsBusy || Sync.IsBusy ? 0 : quiet + 1) > 3,
            atMostSeconds: 120);
    }

    public static void SyncNow(this User user)
    {
        UniversalAppMaster.instance.StartRoutine(Sync.StartSync());
        user.WaitForServer();
    }

    /// <summary>Types into the fields of the popup in front, presses a button and waits for what comes of it.</summary>
    public static void Fill(this User user, string buttonID, params string[] texts)
    {
        foreach ((PopupInputField field, string text) in Sheets.FrontWindow!.Owner.GetAllInChildren<PopupInputField>().Zip(texts))
        {
            field.Text = "";
            field.BeginEditing();
            user.Type(text);
        }

        user.Answer(buttonID);
        user.WaitForServer();
        user.Settle();
    }

    public static void Sees(this User user, string textID) => Assert.Contains(LocalizationManager.Text(textID), user.Read());

    /// <summary>Adds a view to the library without the second that its picture takes.</summary>
    public static ShareableContent NewView(string name)
    {
        var item = new ShareableContent(QuickviewJSON.Create("{0||enableRender|~000796}", "male", ""), "view", name);
        ShareableContent.CreateImageFileFromBytes(new Texture(1, 1, [1, 2, 3, 255]).EncodePng(), item.GetThumbPath());
        return item;
    }
}
