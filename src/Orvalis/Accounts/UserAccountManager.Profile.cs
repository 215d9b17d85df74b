using System.Text.Json;
using Orvalis.Menus;

namespace Orvalis.Accounts;

// Names and role, and the other things that the server records about an account.
public sealed partial class UserAccountManager
{
    public const string PersonaKey = "settings_profile_persona";

    internal const string ProfileMarker = "Getting Profile Data";

    /// <summary>In the order of their codes; the first is for none.</summary>
    internal static readonly (string Key, string Label)[] Personas =
    [
        ("", ""),
        ("persona_other", "Other"),
        ("persona_healthcare_professional", "Healthcare Professional"),
        ("persona_school_employee", "Other School Employee"),
        ("persona_instructor_professor", "Instructor"),
        ("persona_student", "Student"),
    ];

    public static int GetPersonaIntegerCode(string? persona) => Math.Max(0, Array.FindIndex(Personas, one => one.Key == persona));

    public static string GetPersonaFromIntegerCode(int code) => Personas.ElementAtOrDefault(code).Key ?? "";

    public static string GetPersonaFromLocalizedString(string text) =>
        Personas.Skip(1).FirstOrDefault(one => LocalizationManager.Text(one.Key) == text).Key ?? "";

    public static string GetPersonaForAnalytics(string? persona) => Personas[GetPersonaIntegerCode(persona)].Label;

    public IEnumerator RetrieveProfileData(bool updateScreens)
    {
        if (!ServerAddress.IsReachable)
        {
            yield break;
        }

        int signIn = SignInCount;
        var request = new ServerRequest("get_profile_data.php", ("email", email));
        yield return Send(request);
        if (signIn != SignInCount)
        {
            yield break;
        }

        if (request.Reply.Text.Contains(ProfileMarker))
        {
            Array.ForEach(request.Reply.Text.Split('\n'), TakeProfileLine);
        }

        if (Settings.GetText(PersonaKey) == "")
        {
            Settings.SetText(PersonaKey, "persona_other");
        }

        if (updateScreens)
        {
            Refresh(OrvalisContentDrivenListManager.SettingsScreenID, AccountRows.ProfileScreenID, "orvalis_screen_persona");
        }
    }

    public IEnumerator UpdatePersona() => GetResponseFromDatabase(
        "update_persona.php",
        [("email", email), ("persona", Numbers.Format(GetPersonaIntegerCode(Settings.GetText(PersonaKey))))],
        noConnectionAction: () => Popups.OpenNoConnectionPopup());

    public IEnumerator RecordUserLogInData() =>
        GetResponseFromDatabase("submit_user_log_in_data.php", [("email", email), Language], noConnectionAction: () => { });

    public IEnumerator UpdateFirstNameFromPopup(PopupInputField firstNameField, PopupWindow window) =>
        UpdateName(firstNameField, window, "update_firstname.php", "first_name", "User First Name updated",
            name => firstName = name);

    public IEnumerator UpdateLastNameFromPopup(PopupInputField lastNameField, PopupWindow window) =>
        UpdateName(lastNameField, window, "update_lastname.php", "last_name", "User Last Name updated", name => lastName = name);

    [Promised]
    public IEnumerator CheckContentIsOwnedByUser(
        string shareableContentId, Action? isOwnedAction, Action? notOwnedAction, Action? errorAction = null)
    {
        void Read(string text)
        {
            var reply = new ServerReply(text);
            if (reply.IsSuccess)
            {
                bool isOwned = reply.Message?.GetValueKind() == JsonValueKind.True;
                Log.Info(isOwned ? "Is Owned" : "Not Owned");
                (isOwned ? isOwnedAction : notOwnedAction)?.Invoke();
            }
            else if (reply.IsFailure)
            {
                Log.Warning("Web Request Error: " + reply.Trouble);
            }
            else
            {
                Log.Warning("ERROR Invalid response: " + reply.Trouble);
                Popups.OpenUserAccountsUnknownError();
            }
        }

        Log.Info($"Content Id: {shareableContentId}");
        return GetResponseFromDatabase(
            "account_contains_shareable_content.php", [("email", email), ("contentId", shareableContentId)], Read,
            () => Popups.OpenNoConnectionPopup(), _ => (errorAction ?? Popups.OpenUserAccountsUnknownError)());
    }

    private void TakeProfileLine(string line)
    {
        string value = line.TrimEnd('\r').Split('=').ElementAtOrDefault(1) ?? "";
        value = value[..Math.Min(value.Length, 400)];
        if (line.Contains("FirstName="))
        {
            firstName = value;
        }
        else if (line.Contains("LastName="))
        {
            lastName = value;
        }
        else if (line.Contains("Persona=") && Numbers.TryParse(value, out int code))
        {
            Settings.SetText(PersonaKey, GetPersonaFromIntegerCode(code));
        }
    }

    private IEnumerator UpdateName(
        PopupInputField field, PopupWindow window, string endpoint, string formField, string confirmation, Action<string> store)
    {
        string name = field.Text.Trim();
        if (window.GivesWayOffline())
        {
            yield break;
        }

        if (name == "")
        {
            field.Blame("user_accounts_name_empty");
            yield break;
        }

        var request = new ServerRequest(endpoint, ("email", email), (formField, name));
        yield return Send(request);
        if (request.Reply.Text.Contains(confirmation))
        {
            store(name);
            Refresh(AccountRows.ProfileScreenID);
            window.Close();
        }
        else
        {
            Fail(request, window);
        }
    }
}
