using Stage.Web;

namespace Orvalis.App;

/// <summary>Signs an address up for the maker's news. Nothing asks for one unless all three settings are set.</summary>
public static class MailingList
{
    public const string HostKey = "mailing_list_url", PortalKey = "mailing_list_portal", FormKey = "mailing_list_form";

    public static bool IsOffered => WebExchange.IsAllowed(Settings.GetText(HostKey))
        && Settings.GetText(PortalKey) != "" && Settings.GetText(FormKey) != "";

    /// <summary>The English name by which the list knows the interface's language.</summary>
    public static string LanguageName => LocalizationManager.Language switch
    {
        "zh-Hans" => "Simplified Chinese",
        "es" => "Spanish",
        "it" => "Italian",
        "fr" => "French",
        "de" => "German",
        "ja" => "Japanese",
        _ => "English",
    };

    public static bool LooksLikeAddress(string text) => text.IndexOf('@') is >= 0 and var at && at < text.LastIndexOf('.');

    public static void Report(string answer) => KestruneAnalyticsWrapper.doEventHit("Register pop-up", "Register: " + answer);

    /// <summary>Nobody waits for the answer.</summary>
    /// <param name="edition">The field by which the list tells the prompts apart.</param>
    public static void Post(string email, string optIn, string edition, string language)
    {
        string portal = Uri.EscapeDataString(Settings.GetText(PortalKey)), form = Uri.EscapeDataString(Settings.GetText(FormKey));
        var call = new WebCall($"{Settings.GetText(HostKey).TrimEnd('/')}/uploads/form/v2/{portal}/{form}")
        {
            TimeLimit = TimeSpan.FromSeconds(30),
            SizeLimit = 1 << 20,
        };
        WebTransfer.Start(call.WithForm(
            ("email", email), ("serial_number", "0"), ("opt_in", optIn), (edition, "True"), ("languagepreference", language)));
    }
}
