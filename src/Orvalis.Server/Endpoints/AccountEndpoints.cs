using System.Globalization;

namespace Orvalis.Server;

/// <summary>Signing up and in, and the profile.</summary>
internal sealed class AccountEndpoints(Database database, AccountStore accounts, Mailer mailer, ServerOptions options)
{
    private static readonly Reply Taken = Reply.Failure("has already been taken");

    private readonly RateLimit signUps = new(options.SignUpsPerHour, TimeSpan.FromHours(1), options.Clock);

    public IEnumerable<Endpoint> All =>
    [
        new("check_email_availability.php", Access.Anyone, CheckAvailability) { IsAttempt = true },
        new("sign_up.php", Access.Anyone, SignUp) { IsAttempt = true, IsSlow = true },
        new("log_in.php", Access.AnyoneAboutAccount, LogIn) { IsAttempt = true, IsSlow = true },
        new("reset_password.php", Access.AnyoneAboutAccount,
            call => Mail(call.Account, AccountStore.ResetPurpose)) { IsAttempt = true },
        new("submit_user_log_in_data.php", Access.Owner, RecordSignIn),
        new("get_profile_data.php", Access.Owner, call => Profile(call.Account)) { IsPlain = true },
        new("update_firstname.php", Access.Owner, call => Rename(call, "first_name", "First")) { IsPlain = true },
        new("update_lastname.php", Access.Owner, call => Rename(call, "last_name", "Last")) { IsPlain = true },
        new("update_persona.php", Access.Owner, SetPersona),
        new("update_account.php", Access.Owner, UpdateAccount) { EmailField = "current_email", IsAttempt = true, IsSlow = true },
        new("update_password.php", Access.Owner, UpdatePassword) { IsAttempt = true, IsSlow = true },
    ];

    /// <summary>By this a device knows the account again when its owner has changed the address on another one.</summary>
    private static Reply NameOf(long account) => Reply.Success(account.ToString(CultureInfo.InvariantCulture));

    private static Reply Profile(Account account) => Reply.Found(
        $"Getting Profile Data\nFirstName={account.FirstName}\nLastName={account.LastName}\nPersona={account.Persona}\n");

    // An address that merely waits for its confirmation is free, or anyone could block another person's.
    private Reply CheckAvailability(Call call) =>
        new(!AccountStore.IsEmail(call["email"]) ? "invalid" : accounts.Find(call["email"]) is null ? "true" : "already_used");

    private Reply SignUp(Call call)
    {
        if (!AccountStore.IsEmail(call["email"]))
        {
            return Reply.Failure("invalid");
        }

        if (AccountStore.BrokenRules(call["password"]) is { Length: > 0 } broken)
        {
            return Reply.Failure(broken);
        }

        if (accounts.Find(call["email"]) is not null)
        {
            return Taken;
        }

        if (!signUps.Allows(call.Address))
        {
            return Reply.TooMany(retryAfter: 3600);
        }

        // Devices know an account by its number, so no other server may give it again, nor this one once it is restored.
        long id = Random.Shared.NextInt64(1, 1_000_000_000_000);
        return database.Run(
            "INSERT OR IGNORE INTO accounts (id, email, password_hash, first_name, last_name, language) VALUES ($1, $2, $3, $4, $5, $6)",
            id, call["email"], accounts.Hash(call["password"]), call.Line("first_name"), call.Line("last_name"),
            call.Line("preferred_language")) == 0
            ? Taken
            : NameOf(id) with { NewSession = accounts.OpenSession(id, call.Device) };
    }

    private Reply LogIn(Call call) => accounts.Refusal(call.Account, call["password"], call.Device) is { } refusal
        ? Reply.Failure(refusal)
        : NameOf(call.Account.ID) with
        {
            NewSession = call.Caller == call.Account.ID ? null : accounts.OpenSession(call.Account.ID, call.Device),
        };

    private Reply RecordSignIn(Call call)
    {
        database.Run("UPDATE accounts SET signed_in = $2, language = $3 WHERE id = $1", call.Caller, options.Now,
            call.Line("preferred_language"));
        return Reply.Done;
    }

    private Reply Rename(Call call, string column, string which) =>
        Reply.Found(SetName(call, column) ? $"User {which} Name updated" : "The name is empty");

    private bool SetName(Call call, string column) => call.Line(column).Trim() is { Length: > 0 } name
        && database.Run($"UPDATE accounts SET {column} = $2 WHERE id = $1", call.Caller, name) > 0;

    private Reply SetPersona(Call call)
    {
        if (call["persona"] is not [>= '0' and <= '5' and var digit])
        {
            return Reply.Malformed;
        }

        database.Run("UPDATE accounts SET persona = $2 WHERE id = $1", call.Caller, digit - '0');
        return Reply.Done;
    }

    /// <summary>Empty fields change nothing. A new address holds once the link that is sent to it has been followed.</summary>
    private Reply UpdateAccount(Call call)
    {
        string email = call["new_email"];
        if (accounts.Refusal(call.Account, call["current_password"], call.Device) is { } refusal)
        {
            return Reply.Failure(refusal);
        }

        if (email != "" && !AccountStore.IsEmail(email))
        {
            return Reply.Failure("invalid");
        }

        if (accounts.Find(email) is { } holder && holder.ID != call.Caller)
        {
            return Taken;
        }

        SetName(call, "first_name");
        SetName(call, "last_name");
        return email == "" || email == call.Account.Email ? Reply.Done : Mail(call.Account, AccountStore.ConfirmPurpose, email, call.Asker);
    }

    private Reply UpdatePassword(Call call)
    {
        string password = call["new_password"];
        string[] faults = accounts.Refusal(call.Account, call["password"], call.Device) is { } refusal ? [refusal]
            : password != call["confirm_password"] ? ["does not match its confirmation"]
            : password.Trim() == call["password"].Trim() ? ["must be different than the current password."]
            : AccountStore.BrokenRules(password);
        if (faults.Length > 0)
        {
            return Reply.Failure(faults);
        }

        string hash = accounts.Hash(password);
        return database.AsOne(() =>
        {
            accounts.SetPassword(call.Caller, hash, call.Session, call.Asker);
            return Reply.Done;
        });
    }

    private Reply Mail(Account account, string purpose, string? newEmail = null, string asker = "")
    {
        if (!mailer.MaySend(account, purpose, newEmail ?? account.Email))
        {
            return Reply.TooMany(retryAfter: 3600);
        }

        string token = accounts.IssueTicket(account.ID, purpose, newEmail ?? "", asker);
        return Reply.Done with { Mail = mailer.Send(newEmail ?? account.Email, account.Language, purpose, token) };
    }
}
