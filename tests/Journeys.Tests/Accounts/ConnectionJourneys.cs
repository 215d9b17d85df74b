/*
 * Tests how the account client copes with no network, with a scrambled credential and with
 * senseless replies. The first test switches the network off before the app starts. The other two
 * listen on a loopback port, point ServerAddress at it and play the server themselves. Answer
 * serves one connection per call, so a test must call it once for each request, in the order in
 * which the app sends them.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using static Journeys.Tests.Accounts.Member;

namespace Journeys.Tests.Accounts;

public sealed class ConnectionJourneys
{
    [Fact]
    public void Without_a_network_each_way_to_the_server_says_so_and_the_work_waits() => Journey.RunFromLaunch(user =>
    {
        // Waits for the message, confirms it and insists that no popup is left, so that a second
        // message cannot pass for the next step's.
        void IsTold(string textID)
        {
            user.WaitForServer();
            user.Settle();
            user.Settle();
            user.Sees(textID);
            user.Answer("ok");
            Assert.False(Sheets.HasActivePopups());
        }

        // Must precede the start, which then has to succeed offline without a popup.
        Stage.Hosting.Device.HasNetwork = false;
        user.ExpectAnyComplaints();
        user.StartSignedIn();
        Assert.False(Sheets.HasActivePopups());

        user.Press("Email");
        IsTold("require_connection");
        user.Press("Share");
        user.Click(Sheets.FrontWindow!.Owner.GetAllInChildren<PopupDisplayButton>()[1].Owner);
        IsTold("user_accounts_sync_no_internet");
        AndroidShareLinkHandler.instance.handleSharedLinkReceived("orvalis://4_ab_1_1_v1");
        IsTold("require_connection");
        Sheets.OpenUserAccountsSyncOptions(preventCancel: false);
        user.Settle();
        user.Answer("user_accounts_sync");
        IsTold("user_accounts_sync_no_internet");

        ShareableContent sample = Shelf.Items.GetAllContent()[0];
        // Unlike the steps above, a deletion offline raises no message: the ID is noted in the
        // settings and the user stays signed in.
        Shelf.Items.DeleteElement(sample);
        user.WaitForServer();
        user.Settle();
        Assert.False(Sheets.HasActivePopups());
        Assert.Equal(sample.GetId(), Settings.GetText(ShareableContentDatabaseManager.DELETED_SHAREABLE_CONTENT));
        Assert.True(Account.IsUserLoggedIn());

        Account.LogUserOut(showSlidingAlert: false, activatedByUser: true);
        foreach (string button in new[] { "log_in", "user_accounts_create_an_account" })
        {
            Sheets.OpenUserAccountsLogInPopupWindow();
            user.Settle();
            user.Answer(button);
            IsTold("require_connection");
        }
    }, Device("https://anatomy.invalid/"));

    [Fact]
    public void The_credential_of_an_endpoint_is_unscrambled_and_kept_when_the_endpoint_fails() => Journey.Run(user =>
    {
        const string Key = "abcdefghijklmnopqrstuvwxyz012", Credential = "class:of-2031";
        // Port 0 lets the system pick a free one, which LocalEndpoint then reports.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        ServerAddress.Choose($"http://{listener.LocalEndpoint}/", null);
        Settings.SetText(UserAccountManager.CredentialSegmentsKey, "aaaaa11111/bbbbb22222");
        Settings.SetText("account_credential_key", Key);
        // Each character is XORed with the one at the same place in the key, so Key must be at
        // least as long as Credential: here 29 against 13. The first, 'c' (99) with 'a' (97),
        // gives 2, and the same operation restores it.
        string scrambled = string.Concat(Credential.Select((unit, index) => (char)(unit ^ Key[index])));

        user.Expect("_www error: ");
        // The first pass delivers the credential. In the second its endpoint answers 500, and the
        // request after it must still carry the credential kept from before.
        foreach (int status in new[] { 200, 500 })
        {
            bool isFree = false;
            UniversalAppMaster.instance.StartRoutine(Account.CheckEmailValidityAndAvailability(Email, () => isFree = true));
            // The two segments from the settings form the middle of the path. The next request is
            // the actual check of the address, and its reply "true" sets isFree.
            Assert.StartsWith("GET /identity/aaaaa11111/bbbbb22222/credentials.php ", Answer(user, listener, status, scrambled));
            Assert.Contains("Basic " + Convert.ToBase64String(Encoding.ASCII.GetBytes(Credential)), Answer(user, listener, 200, "true"));
            user.Until(() => isFree);
        }
    });

    [Fact]
    public void A_server_that_answers_nonsense_fails_the_sync_and_takes_neither_items_nor_the_sign_in() => Journey.Run(user =>
    {
        static string Success(string message) => $$$"""{"response":{"response_code":"success","response_message":{{{message}}}}}""";
        // One item among a null and a number, dated 2999 so that it looks newer than local
        // content, with a name that reads like an account error.
        static string Listing(string id) => Success($$"""
            {"results":[null,7,{"content_id":"{{id}}","content_type":"view","content_name":"user not found",
            "creation_date":"2024-05-01 10:00:00","last_modified":"2999-01-01 00:00:00"}]}
            """);

        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        ServerAddress.Choose($"http://{listener.LocalEndpoint}/", "a:b");
        Account.email = Email;
        // Signs in through the settings alone, so no request is made before the loop.
        Settings.SetInt(UserAccountManager.LoggedInKey, 1);
        string[] files = Shelf.Files;
        user.ExpectAnyComplaints();
        foreach (string reply in new[]
        {
            "", "<html>Sign in to this network</html>", new string('[', 100_000), """{"response":1,"response":2}""",
            Success("""{"results":{}}"""), Success("""{"results":[{"content_id":"\ud800","content_id":1}]}"""),
            Listing("../outside"), Listing("1_1"),
        })
        {
            UniversalAppMaster.instance.StartRoutine(Sync.StartSync());
            // The number of requests differs with the reply, so the loop waits after each answer
            // for either another connection or the end of the sync.
            for (user.Until(listener.Pending); Sync.IsBusy; user.Until(() => listener.Pending() || !Sync.IsBusy))
            {
                Answer(user, listener, 200, reply);
            }

            Assert.True(Account.IsUserLoggedIn());
            Assert.Equal(files, Shelf.Files);
            // A reply that lists items may be passed over without an error; the others must fail
            // the sync. The reply serves as the failure message.
            Assert.True(Sync.m_syncError || reply.Contains("content_id"), reply);
        }
    });

    /// <summary>Plays the server for one request, and gives its head.</summary>
    private static string Answer(User user, TcpListener listener, int status, string body)
    {
        // Accepting only once a connection is pending keeps AcceptTcpClient from blocking.
        user.Until(listener.Pending);
        using TcpClient line = listener.AcceptTcpClient();
        using var reader = new StreamReader(line.GetStream(), Encoding.Latin1);
        var head = new StringBuilder();
        int length = 0;
        while (reader.ReadLine() is { Length: > 0 } text)
        {
            head.AppendLine(text);
            // "Content-Length: 12" splits into two parts and gives 12; any other header leaves the
            // length alone.
            length = text.Split(": ") is ["Content-Length", var count] ? int.Parse(count) : length;
        }

        // Latin1 reads one character per byte, so the length in bytes fits. The body is consumed
        // before the reply, because closing a connection with unread data can reset it.
        reader.ReadBlock(new char[length]);
        // Content-Length counts characters, which equals the bytes sent only while the body is
        // ASCII, as these replies are.
        line.GetStream().Write(
            Encoding.UTF8.GetBytes($"HTTP/1.1 {status} -\r\nConnection: close\r\nContent-Length: {body.Length}\r\n\r\n{body}"));
        return head.ToString();
    }
}
