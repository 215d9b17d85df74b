using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Orvalis.Menus;
using Stage.Web;

namespace Orvalis.Accounts;

// Every exchange with the account server goes through here.
public sealed partial class UserAccountManager
{
    /// <summary>The setting with the two access segments of the credential endpoint, as "first/second".</summary>
    public const string CredentialSegmentsKey = "account_credential_segments";

    internal const string DeviceKey = "account_device";

    private const string LogInEndpoint = "log_in.php", SignUpEndpoint = "sign_up.php";
    private const int MostReplyBytes = 32 << 20, TooManyRequests = 429;
    private const int MostBytesForOneFrame = 32 << 10, MostFormBytesForOneFrame = 256 << 10;

    /// <summary>In seconds. Servers count requests by the minute.</summary>
    private const int UsualPause = 5, LongestPause = 150;

    private string credentials = "";
    private string cookie = "";

    /// <summary>Of the account that was signed in last, by the server's own name for it.</summary>
    private string accountID = "";

    private Routine? signingInAgain;
    private Routine? askingToSignIn;

    /// <summary>The text of whichever request ended last. Each <see cref="ServerRequest"/> has its own.</summary>
    public string currentResponse { get; private set; } = "";

    /// <summary>The request that ended last has got no answer at all.</summary>
    internal bool IsServerOutOfReach { get; private set; }

    /// <summary>The sign-in popup is open or about to be, which says enough about a request that failed.</summary>
    internal bool IsAskingToSignIn =>
        askingToSignIn is { IsRunning: true } || OrvalisPopupManager.instance?.IsOpen(PopupID.UserAccountsLogIn) == true;

    /// <summary>
    /// The user was asked in this run and the password is still missing. What happens by itself, such as sending a saved view,
    /// then waits for a sign-in instead of asking for one each time.
    /// </summary>
    internal bool HasDeclinedToSignIn => IsUserLoggedIn() && askingToSignIn is not null && password == "";

    // By this the server tells a computer that has signed in before from a stranger who guesses passwords. It opens nothing.
    private static string Device
    {
        get
        {
            if (Settings.GetText(DeviceKey) == "")
            {
                Settings.SetText(DeviceKey, RandomNumberGenerator.GetHexString(32));
            }

            return Settings.GetText(DeviceKey);
        }
    }

    public static bool IsEmailValid(string? testEmail) => testEmail is not null && EmailForm().IsMatch(testEmail);

    public static bool SearchNetworkResponseJSONForMessage(JsonNode? node, string message) => node switch
    {
        null => false,
        JsonObject members => message == "" || members.Any(member => SearchNetworkResponseJSONForMessage(member.Value, message)),
        JsonArray elements => message == "" || elements.Any(element => SearchNetworkResponseJSONForMessage(element, message)),
        _ => message == (node.GetValueKind() == JsonValueKind.String ? node.Text() : node.ToText()),
    };

    /// <summary>One request, with callbacks for its outcomes.</summary>
    /// <param name="noConnectionAction">If given, it runs in place of a request that could not arrive.</param>
    public IEnumerator GetResponseFromDatabase(string link, (string Name, string Value)[]? fields,
        Action<string>? postResponseAction = null, Action? noConnectionAction = null, Action<string>? errorAction = null)
    {
        if (noConnectionAction is not null && !ServerAddress.IsReachable)
        {
            noConnectionAction();
            yield break;
        }

        var request = new ServerRequest(link, fields ?? []);
        yield return Send(request);
        (request.IsForCaller ? postResponseAction : request.Reply.HasArrived ? null : errorAction)?.Invoke(request.Reply.Text);
    }

    /// <summary>Takes the credential from the settings or, given its address, from the credential endpoint.</summary>
    public IEnumerator RequestCredentials(string? url)
    {
        if (url is null)
        {
            credentials = ServerAddress.Credential;
            yield break;
        }

        var fetch = WebTransfer.Start(new WebCall(url) { TimeLimit = TimeSpan.FromSeconds(3.5), SizeLimit = 4096 });
        yield return fetch;
        if (fetch.Reply!.Succeeded)
        {
            credentials = EncryptOrDecrypt(Encoding.UTF8.GetString(fetch.Reply.Body));
        }
        else if (fetch.Reply.Failure != WebFailure.TimedOut)
        {
            Log.Warning("_www error: " + fetch.Reply.Error);
        }
    }

    internal IEnumerator Send(ServerRequest request)
    {
        (bool isOwnAccount, int signIn) = (IsUserLoggedIn() && request.Email == email, SignInCount);
        yield return ServerAddress.Prepare();
        string segments = Settings.GetText(CredentialSegmentsKey);
        yield return RequestCredentials(
            segments == "" || ServerAddress.Credential != "" ? null : $"{ServerAddress.Root}identity/{segments}/credentials.php");
        yield return PostSignedIn(request);
        request.IsForCaller = request.Reply.HasArrived;

        // A mistyped address in a popup, or an item from a stranger, says nothing about the user's own account.
        if (isOwnAccount && signIn == SignInCount && request.Reply.SaysAccountIsMissing)
        {
            yield return RecoverEmail(request);
        }

        (currentResponse, IsServerOutOfReach) = (request.Reply.Text, !request.Reply.HasArrived);
    }

    [GeneratedRegex(
        @"\A[A-Za-z0-9!#$%&'*+/=?^_{|}~`-]+(\.[A-Za-z0-9!#$%&'*+/=?^_{|}~`-]+)*@([A-Za-z0-9]([A-Za-z0-9-]*[A-Za-z0-9])?\.)+"
        + @"[A-Za-z0-9]([A-Za-z0-9-]*[A-Za-z0-9])?\z")]
    private static partial Regex EmailForm();

    private static ServerRequest LogInRequest(string address, string secret) =>
        new(LogInEndpoint, ("email", address), ("password", secret), Token, Language);

    private static long? TimeOf(WebReply reply) =>
        DateTimeOffset.TryParseExact(reply.HeaderValues("Date").FirstOrDefault(), "R", Numbers.Culture, default, out var time)
            ? time.UtcTicks : null;

    private static IEnumerator AskToSignIn()
    {
        yield return Wait.Until(() => LoadingScreen.instance is null && !AccountNotices.IsStartUndecided);
        if (Instance.IsUserLoggedIn())
        {
            OrvalisPopupManager.instance?.OpenUserAccountsLogInPopupWindow();
        }
    }

    /// <summary>The server may have switched the account to the pending address.</summary>
    private IEnumerator RecoverEmail(ServerRequest request)
    {
        // A request that ran beside this one may have found that out already.
        string next = request.Email != email ? email : unconfirmedEmail;
        if (IsEmailValid(next))
        {
            ServerRequest again = request.Replacing(request.Email!, next);
            yield return PostSignedIn(again);
            request.Reply = again.Reply;
        }

        request.IsForCaller = request.Reply.SaysAccountIsFound;
        if (request.IsForCaller)
        {
            PromotePendingEmail(next);
        }
        else if (request.Reply.SaysAccountIsMissing)
        {
            ForceLogOut();
        }
    }

    private void PromotePendingEmail(string address)
    {
        if (address == unconfirmedEmail && address != email)
        {
            (email, unconfirmedEmail) = (address, "");
            ShareableContentDatabaseManager.TakeUpDeletionsOf(email, accountID, isSameAccount: true);
            Refresh(AccountRows.ProfileScreenID);
        }
    }

    private void ForceLogOut()
    {
        if (OrvalisContentDrivenListManager.instance is { } lists)
        {
            lists.SettingsLogOut(force: true);
        }
        else
        {
            LogUserOut(showSlidingAlert: true, activatedByUser: false);
        }
    }

    /// <summary>A missing cookie is made up for once, by one sign-in for all requests that are under way.</summary>
    private IEnumerator PostSignedIn(ServerRequest request)
    {
        (string sent, int signIn) = (cookie, SignInCount);
        yield return Post(request);
        if (!request.Reply.NeedsSignIn || !IsUserLoggedIn() || signIn != SignInCount)
        {
            yield break;
        }

        if (cookie == sent)
        {
            signingInAgain = signingInAgain is { IsRunning: true } running ? running : Start(SignInAgain(request.Email ?? email));
            yield return Wait.Settled(signingInAgain);
        }

        if (cookie != sent && signIn == SignInCount)
        {
            yield return Post(request);
        }
    }

    private IEnumerator SignInAgain(string address)
    {
        yield return LoadPassword();
        if (password != "")
        {
            ServerRequest request = LogInRequest(address, password);
            yield return Post(request);
            if (request.Reply.SaysAccountIsMissing && IsEmailValid(unconfirmedEmail))
            {
                yield return Post(request = LogInRequest(unconfirmedEmail, password));
            }

            if (!request.Reply.IsFailure)
            {
                yield break;
            }

            // It was changed elsewhere. Trying it again with every request would lock the account.
            password = "";
        }

        askingToSignIn = askingToSignIn is { IsRunning: true } ? askingToSignIn : Start(AskToSignIn());
    }

    /// <summary>A server that says "too many requests" is asked again when it wishes, within reason.</summary>
    private IEnumerator SendPatiently(WebCall call, Action<WebReply> arrived)
    {
        int signIn = SignInCount;
        for (int waited = 0; ;)
        {
            var transfer = WebTransfer.Start(call);
            yield return transfer;
            WebReply reply = transfer.Reply!;
            int pause = Math.Max(1, Numbers.ParseIntOr(reply.HeaderValues("Retry-After").FirstOrDefault(), UsualPause));
            if (reply.Status != TooManyRequests || pause > LongestPause - waited || signIn != SignInCount)
            {
                arrived(reply);
                yield break;
            }

            waited += pause;
            yield return Wait.RealSeconds(pause);
        }
    }

    private IEnumerator Post(ServerRequest request)
    {
        if (credentials == "")
        {
            request.Reply = new ServerReply("No client credential is set", hasArrived: false);
            yield break;
        }

        List<(string, string)> headers =
            [("Authorization", "Basic " + Convert.ToBase64String(Encoding.ASCII.GetBytes(credentials)))];
        if (cookie != "")
        {
            headers.Add(("Cookie", cookie));
        }

        if (request.HoldsPassword)
        {
            headers.Add(("Orvalis-Device", Device));
        }

        headers.AddRange(request.Headers);

        int signIn = SignInCount;
        int size = request.Fields.Sum(field => field.Value.Length);
        if (size > MostFormBytesForOneFrame)
        {
            // So that a server can say no before the whole form has travelled.
            headers.Add(("Expect", "100-continue"));
        }

        var call = new WebCall($"{ServerAddress.Root}superorvalis/{request.Endpoint}")
        {
            Headers = headers,
            TimeLimit = TimeSpan.FromMinutes(10),

            // The server is silent for as long as the form travels, on a line that it shares with the other lanes of a sync.
            SilenceLimit = TimeSpan.FromSeconds(30 + size / 2500),
            SizeLimit = MostReplyBytes,
        };
        Pending<WebCall>? encoding = size > MostFormBytesForOneFrame ? Background.Run(() => call.WithForm(request.Fields)) : null;
        if (encoding is not null)
        {
            yield return encoding;
        }

        WebReply reply = null!;
        yield return SendPatiently(encoding?.Result ?? call.WithForm(request.Fields), arrived => reply = arrived);
        if (!reply.Succeeded)
        {
            request.Reply = new ServerReply(reply.Error ?? "", hasArrived: false) { Status = reply.Status };
            yield break;
        }

        if (signIn == SignInCount && reply.HeaderValues("Set-Cookie").Select(line => line.Split(';')[0]).ToArray() is [_, ..] set)
        {
            cookie = string.Join("; ", set);
        }

        ServerReply Read() => new(reply.Text) { Status = reply.Status, ServerTime = TimeOf(reply) };
        Pending<ServerReply>? reading = reply.Body.Length > MostBytesForOneFrame ? Background.Run(Read) : null;
        if (reading is not null)
        {
            yield return reading;
        }

        request.Reply = reading?.Result ?? Read();
        if (request.Endpoint is LogInEndpoint or SignUpEndpoint && request.Reply.IsSuccess)
        {
            accountID = request.Reply.Message.Text() ?? "";
            if (IsUserLoggedIn() && request.Email == email)
            {
                ShareableContentDatabaseManager.TakeUpDeletionsOf(email, accountID);
            }
        }
    }
}
