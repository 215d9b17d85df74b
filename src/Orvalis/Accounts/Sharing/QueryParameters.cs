/*
 * Turns the query of a start address into an action in the program. Read must come first: it keeps
 * the address and fills vals, from which LoadDeepLink takes the content ID and starts CalledID.
 * That routine waits for the loaders and picks a handler by the prefix of the ID. Account details
 * travel in the same query, but count as passed in only if the address passes the host check, and
 * are unscrambled with a key from the settings.
 */
using Orvalis.InfoPanel;
using Orvalis.Views;

namespace Orvalis.Accounts;

/// <summary>
/// Deep links: a content ID in the query of the address that the application was started under. A desktop program has no such
/// address, so nothing arrives here by itself.
/// </summary>
public sealed class QueryParameters : Manager<QueryParameters>
{
    public const string idParam = "i", emailParam = "j", passParam = "k";

    /// <summary>The settings for an account in a link: the scramble key, and the allowed hosts joined by "|".</summary>
    public const string ScrambleKeyKey = "deep_link_key", AllowedHostsKey = "deep_link_hosts";

    private string address = "";

    public Dictionary<string, string> vals { get; } = [];

    /// <summary>Empty while no key is set.</summary>
    public static string EncryptOrDecrypt(string input) =>
        Settings.GetText(ScrambleKeyKey) is { Length: > 0 } key ? ScrambledSettings.Scramble(input, key) : "";

    public static void CalledView(string id)
    {
        if (ViewManager.instance.GetViewByID(id) is not { } view)
        {
            Log.Warning("Key is invalid");
            return;
        }

        KestruneAnalyticsWrapper.doEventHit("Views via Link", "System: " + id, view.GetName(localized: false) ?? "Missing Text");
        ViewManager.instance.LaunchQuickview(view);
    }

    /// <summary>It is reported, not played.</summary>
    public static void CalledAnimation(string id)
    {
        if (AnimationsLoader.instance?.animationsByID.GetValueOrDefault(id) is { } movie)
        {
            KestruneAnalyticsWrapper.doEventHit("Animations via Link", "System: " + id, movie.file);
        }
        else
        {
            Log.Warning("Key is invalid");
        }
    }

    public static void CalledShareableContent(string id)
    {
        // The pattern needs at least three characters and drops them, so "sc_123" asks the server
        // for "123". Without a login nothing happens, not even a log line.
        if (UserAccountManager.Instance.IsUserLoggedInWithTrivorn() && id is [_, _, _, .. var serverID])
        {
            UniversalAppMaster.instance.StartRoutine(
                ShareableContentDatabaseManager.Instance.GetShareableContentFromServerAndLaunch(serverID, fromDeepLink: true));
            // Counted as soon as the fetch has been started, whether or not it succeeds.
            KestruneAnalyticsWrapper.doEventHit("Shareable Content via Link", "Content ID: " + serverID);
        }
    }

    public static IEnumerator CalledID(string id)
    {
        // The handlers look their content up in these managers, so an ID handled earlier could be
        // taken for an unknown one. A SystemLoader that does not exist yet also keeps this
        // waiting.
        yield return Wait.Until(() => ViewManager.instance.m_initialized && QuizManager.doneLoading
            && SystemLoader.instance is { finishedLoading: true } && TimelineManagerFunctions.instance.initialized);
        UIBarManager.instance?.EnterSpotlight();
        // Only the part before the first underscore chooses the handler, which still gets the
        // whole ID: "qv_12" gives "qv", and CalledView looks up "qv_12". An ID without an
        // underscore is its own prefix.
        string prefix = id.Split('_')[0];
        Action<string> open = prefix switch
        {
            "qv" or "xs" or "action" or "quiz" => CalledView,
            "animation" => CalledAnimation,
            "sc" => CalledShareableContent,
            _ => _ => Log.Error($"param {prefix} is not recognized"),
        };
        open(id);
        InfoBoxPositioner.instance?.UnhideBox();
        guiMenu.instance.UpdateButtonAvailability();
        InfoBox.instance?.DetermineActiveState();
    }

    [Promised]
    public string GetURL() => address;

    /// <summary>Takes a start address and the values of its query.</summary>
    public void Read(string startAddress)
    {
        address = startAddress;
        foreach (string[] pair in address[(address.IndexOf('?') + 1)..].Split('&').Select(piece => piece.Split('=', 2)))
        {
            if (pair is [var key, var value])
            {
                // Decoded only after the splitting, so that an encoded "&" or "=" inside a value
                // does not cut it.
                SetKey(key, System.Net.WebUtility.UrlDecode(value));
            }
        }
    }

    /// <summary>
    /// A repeated key keeps its last value.
    /// </summary>
    public void SetKey(string key, string value) => vals[key] = value;

    public bool DeepLinkPassedIn() => vals.ContainsKey(idParam);

    public bool AccountCredentialsPassedIn() =>
        CredentialsCanBeUsedByDomain() && vals.ContainsKey(emailParam) && vals.ContainsKey(passParam);

    /// <summary>Only over https, and only from exactly one of the allowed hosts.</summary>
    public bool CredentialsCanBeUsedByDomain() => address.Contains('?')
        && Uri.TryCreate(address, UriKind.Absolute, out Uri? page) && page.Scheme == Uri.UriSchemeHttps
        && Settings.GetText(AllowedHostsKey).Split('|').Contains(page.IdnHost, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Empty if the link has no such parameter or no scramble key is set. The host is not looked at
    /// here, so ask AccountCredentialsPassedIn first.
    /// </summary>
    [Promised]
    public string GetAccountEmail() => EncryptOrDecrypt(vals.GetValueOrDefault(emailParam, ""));

    [Promised]
    public string GetAccountPassword() => EncryptOrDecrypt(vals.GetValueOrDefault(passParam, ""));

    public void LoadDeepLink()
    {
        if (DeepLinkPassedIn())
        {
            StartRoutine(CalledID(vals[idParam]));
        }
        else
        {
            Log.Info("deep link not found on start");
        }
    }
}
