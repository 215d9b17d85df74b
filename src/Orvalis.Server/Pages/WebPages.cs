using System.Net;
using System.Text.RegularExpressions;

namespace Orvalis.Server;

/// <summary>What a browser is shown: the share page, and the pages that the links in mails lead to.</summary>
internal sealed partial class WebPages(Database database, AccountStore accounts)
{
    private const string Scheme = "orvalis";

    private const string Style = """
        body{margin:0;min-height:100vh;display:grid;place-items:center;background:#f3f6f8;color:#16252c;font:17px/1.5 system-ui,sans-serif}
        main{box-sizing:border-box;width:min(30rem,92vw);padding:2.5rem;border-radius:16px;background:#fff;text-align:center;box-shadow:0 8px 32px #16252c22}
        header{color:#006f88;font-weight:600;letter-spacing:.2em}h1{font-size:1.5rem;font-weight:600}
        a,button,input,code{display:block;box-sizing:border-box;width:100%;margin-top:1rem;padding:.75rem;border-radius:10px;font:inherit}
        a,button{border:0;background:#006f88;color:#fff;text-decoration:none;cursor:pointer}
        input,code{border:1px solid #8797a0}code{font-size:.85rem;overflow-wrap:anywhere;user-select:all}[role=alert]{color:#b3261e}
        """;

    /// <param name="posted">None unless a form was sent. Merely fetching a link changes nothing: mail scanners do that.</param>
    public Reply Answer(HttpRequest request, Call? posted)
    {
        var texts = new Texts(request.Headers.AcceptLanguage.ToString());
        string token = request.Query["token"].ToString();
        return request.Path.Value switch
        {
            "/share/" or "/share" => Share(texts, request.Query["p"].ToString(), request.Query["t"].ToString()),
            "/" + AccountStore.ResetPurpose => Reset(texts, token, posted),
            "/" + AccountStore.ConfirmPurpose => Confirm(texts, token, posted),
            _ => Reply.NoSuchPage,
        };
    }

    private static Reply Share(Texts texts, string scheme, string payload)
    {
        string link = WebUtility.HtmlEncode($"{Scheme}://{payload}");
        return scheme == Scheme && PayloadForm().IsMatch(payload)
            ? Page(texts, "share_title", $"""<a href="{link}">{texts["share_open"]}</a><p>{texts["share_paste"]}</p><code>{link}</code>""")
            : DeadLink(texts);
    }

    private static Reply DeadLink(Texts texts) => Page(texts, "dead_link") with { Status = StatusCodes.Status404NotFound };

    private static string Form(Texts texts, string fields) => $"""<form method="post">{fields}<button>{texts["submit"]}</button></form>""";

    private static Reply Page(Texts texts, string titleKey, string body = "") => new($"""
        <!doctype html><html lang="{texts.Language}"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
        <title>Orvalis</title><style>{Style}</style><main><header>ORVALIS</header><h1>{texts[titleKey]}</h1>{body}</main></html>
        """, "text/html");

    [GeneratedRegex(@"\A[1-9][^\s/\\]+\z")]
    private static partial Regex PayloadForm();

    private Reply Reset(Texts texts, string token, Call? posted)
    {
        if (accounts.HolderOfTicket(token, AccountStore.ResetPurpose) is null)
        {
            return DeadLink(texts);
        }

        if (posted is null || posted["password"] != posted["again"] || AccountStore.BrokenRules(posted["password"]).Length > 0)
        {
            string Field(string name) =>
                $"""<input type="password" name="{name}" autocomplete="new-password" aria-label="{texts["reset_title"]}" required>""";
            string rules = $"<p{(posted is null ? "" : " role=alert")}>{texts["reset_rules"]}</p>";
            return Page(texts, "reset_title", Form(texts, rules + Field("password") + Field("again")));
        }

        string hash = accounts.Hash(posted["password"]);
        return database.AsOne(() =>
        {
            if (accounts.HolderOfTicket(token, AccountStore.ResetPurpose) is not { } account)
            {
                return DeadLink(texts);
            }

            accounts.SetPassword(account.ID, hash, kept: null);
            return Page(texts, "reset_done");
        });
    }

    private Reply Confirm(Texts texts, string token, Call? posted) => database.AsOne(() =>
        accounts.HolderOfTicket(token, AccountStore.ConfirmPurpose) is not { } account ? DeadLink(texts)
        : posted is null ? Page(texts, "confirm_title", Form(texts, ""))
        : accounts.SwitchEmail(account.ID, token) ? Page(texts, "confirm_done") : DeadLink(texts));
}
