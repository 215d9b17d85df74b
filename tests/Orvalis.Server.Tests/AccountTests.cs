using System.Net.Sockets;
using System.Text;

namespace Orvalis.Server.Tests;

public sealed class AccountTests : ServerTest
{
    [Fact]
    public async Task A_sign_up_names_the_broken_rule_and_a_good_one_sets_a_cookie_that_scripts_cannot_read()
    {
        FormClient ada = Client();
        foreach ((string password, string rule) in new[]
        {
            ("FEMUR-206", "must contain at least one lower-case letter"),
                ("femur-206", "must contain at least one upper-case letter"),
            ("Femur2066", "must contain at least one punctuation mark or symbol"),
            ("Femur-bone", "must contain at least one digit"),
            ("Fe-206", "is too short (minimum is 8 characters)"),
        })
        {
            Assert.Equal(rule, (await ada.SignUp(password)).Errors);
        }

        Assert.Contains("httponly", (await ada.SignUp()).Headers);
        Assert.Equal("has already been taken", (await Client("ADA@example.org").SignUp()).Errors);
        foreach ((string email, string reply) in new[] { ("Ada@example.org", "already_used"), ("b@example.org", "true"),
            ("a@b\r\nBcc: c.d", "invalid") })
        {
            Assert.Equal(reply, (await Client().Post("check_email_availability", ("email", email))).Text);
        }

        await ada.Post("update_firstname", ("email", ada.Email), ("first_name", "Zoë'); --\nPersona=3"));
        await ada.Post("update_persona", ("email", ada.Email), ("persona", "5"));
        Assert.EndsWith("Getting Profile Data\nFirstName=Zoë'); --Persona=3\nLastName=Byron\nPersona=5\n",
            (await ada.Post("get_profile_data", ("email", ada.Email))).Text);
        Stop();
        Assert.All(Directory.GetFiles(Options.DataFolder),
            file => Assert.DoesNotContain(FormClient.Password, File.ReadAllText(file)));
    }

    [Fact]
    public async Task Ten_failures_lock_an_account_until_the_mailed_link_sets_a_new_password_once()
    {
        FormClient ada = await Member(), other = Client();
        FormClient.Answer[] guesses = await Task.WhenAll(Enumerable.Range(0, 12).Select(_ => other.LogIn("wrong")));
        Assert.Equal([("invalid", 8), ("last_attempt", 1), ("locked", 3)],
            guesses.CountBy(guess => guess.Errors).Select(one => (one.Key, one.Value)).Order());
        Assert.Equal("locked", (await other.LogIn()).Errors);

        await other.Post("reset_password", ("email", ada.Email));
        string stale = LinkInMailTo(ada.Email);
        Passed += TimeSpan.FromHours(2);
        Assert.Equal(HttpStatusCode.NotFound, (await other.Visit(stale)).Status);

        await other.Post("reset_password", ("email", ada.Email));
        string link = LinkInMailTo(ada.Email);
        Assert.Contains("role=alert>", (await other.Visit(link, ("password", "weak"), ("again", "weak"))).Text);
        Assert.Contains("has been changed", (await other.Visit(link, ("password", "Tibia-207"), ("again", "Tibia-207"))).Text);
        Assert.Equal(
            HttpStatusCode.NotFound, (await other.Visit(link, ("password", "Thief-208"), ("again", "Thief-208"))).Status);
        Assert.True((await other.LogIn("Tibia-207")).IsSuccess);
        Assert.Equal(HttpStatusCode.Unauthorized, (await ada.Post("get_profile_data", ("email", ada.Email))).Status);
    }

    [Fact]
    public async Task A_new_address_holds_once_confirmed_and_the_cookie_stays_with_the_account()
    {
        const string New = "ada@new.example.org";
        FormClient ada = await Member();
        await Member("bob@example.org");
        Task<FormClient.Answer> Change(string address, string password = FormClient.Password) =>
            ada.Post("update_account", ("current_email", ada.Email), ("current_password", password), ("new_email", address));

        Assert.Equal("has already been taken", (await Change("bob@example.org")).Errors);
        Assert.Equal("invalid", (await Change(New, "wrong")).Errors);
        Assert.True((await Change(New)).IsSuccess);
        string link = LinkInMailTo(New);
        await ada.Visit(link);
        Assert.Contains("NOT found in Database", (await ada.Post("get_profile_data", ("email", New))).Text);
        await ada.Visit(link, ("sent", ""));
        Assert.Contains("SUCCESSFULLY found in Database", (await ada.Post("get_profile_data", ("email", New))).Text);
        Assert.Equal("not_found_in_database", (await Client().Post("get_all_user_content", ("email", ada.Email))).Errors);

        await Member(ada.Email);
        Assert.Equal(HttpStatusCode.Unauthorized, (await ada.Post("get_profile_data", ("email", ada.Email))).Status);
    }

    [Fact]
    public async Task A_new_password_leaves_the_change_of_address_that_its_owner_waits_for_and_ends_a_thiefs()
    {
        FormClient ada = await Member(), thief = Client();
        await thief.LogIn();
        Task<FormClient.Answer> Move(FormClient client, string address, string password) => client.Post(
            "update_account", ("current_email", ada.Email), ("current_password", password), ("new_email", address));
        Task<FormClient.Answer> SetPassword(string old, string next) => ada.Post("update_password",
            ("email", ada.Email), ("password", old), ("new_password", next), ("confirm_password", next));

        await Move(thief, "thief@example.org", FormClient.Password);
        string stolen = LinkInMailTo("thief@example.org");
        Assert.True((await SetPassword(FormClient.Password, "Tibia-207")).IsSuccess);
        Assert.Equal(HttpStatusCode.NotFound, (await thief.Visit(stolen, ("sent", ""))).Status);

        await Move(ada, "ada@new.example.org", "Tibia-207");
        string own = LinkInMailTo("ada@new.example.org");
        Assert.True((await SetPassword("Tibia-207", "Fibula-208")).IsSuccess);
        Assert.Equal(HttpStatusCode.OK, (await ada.Visit(own, ("sent", ""))).Status);
    }

    [Fact]
    public async Task With_SMTP_set_the_mail_goes_there_and_not_into_the_outbox()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        Options = Options with
        {
            Smtp = new Uri($"smtp://{listener.LocalEndpoint}"),
            PublicRoot = "https://anatomy.example.org/"
        };
        Task<FormClient.Answer> asked = (await Member()).Post("reset_password", ("email", "ada@example.org"));

        using TcpClient line = await listener.AcceptTcpClientAsync();
        using var reader = new StreamReader(line.GetStream());
        void Say(string code) => line.GetStream().Write(Encoding.ASCII.GetBytes(code + " fine\r\n"));
        var mail = new StringBuilder();
        Say("220");
        while (await reader.ReadLineAsync() != "DATA")
        {
            Say("250");
        }

        Say("354");
        while (await reader.ReadLineAsync() is { } text and not ".")
        {
            mail.Append(text).Append('\n');
        }

        Say("250");
        line.Client.Shutdown(SocketShutdown.Send);
        Assert.True((await asked).IsSuccess);
        Assert.Contains("https://anatomy.example.org/reset?token=",
            Encoding.UTF8.GetString(Convert.FromBase64String(mail.ToString().Split("\n\n")[1])));
        Assert.False(Directory.Exists(Options.OutboxFolder));
    }

    [Fact]
    public async Task A_credential_is_made_once_and_sizes_and_rates_are_bounded()
    {
        Options = Options with { Credential = null, AttemptsPerMinute = 5, MostPayloadBytes = 1000, MostAccountBytes = 1500 };
        string credential = Server.NewCredential!;
        Stop();
        Assert.Null(Server.NewCredential);
        Assert.Equal(HttpStatusCode.Forbidden, (await Client().SignUp()).Status);
        var ada = new FormClient(Server.Root, "ada@example.org", credential);
        Assert.True((await ada.SignUp()).IsSuccess);

        string Payload(int size) => $"{{\"a\":\"{new string('a', size)}\"}}";
        Assert.False((await ada.Store("1_1", Payload(1000))).IsSuccess);
        Assert.True((await ada.Store("1_1", Payload(900))).IsSuccess);
        Assert.Equal("account_is_full", (await ada.Store("1_2", Payload(900))).Errors);
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, (await ada.LogIn(new string('a', 70_000))).Status);
        await ada.LogIn();
        await ada.LogIn();
        await ada.LogIn();
        Assert.Equal(HttpStatusCode.TooManyRequests, (await ada.LogIn()).Status);
        Passed += TimeSpan.FromMinutes(1);
        Assert.True((await ada.LogIn()).IsSuccess);
    }
}
