using System.Xml;
using System.Xml.Linq;
using Stage.Web;

namespace Orvalis.App;

/// <summary>A table of web addresses by name. It is empty and not ready until one of its two loads has succeeded.</summary>
public sealed class UrlManager : Manager<UrlManager>
{
    /// <summary>The setting that holds the address of the table's file.</summary>
    public const string TableKey = "url_table_url";

    private Dictionary<string, string> m_urlDict = [];

    public bool IsReady { get; private set; }

    /// <summary>Every element with an "id" is an entry; of two with the same, the first counts.</summary>
    /// <exception cref="XmlException">It is no XML, or it has a document type, which could reach for other files.</exception>
    public static Dictionary<string, string> ReadUrls(string xml)
    {
        using var reader = XmlReader.Create(new StringReader(xml), new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
        Dictionary<string, string> table = [];
        foreach (XElement element in XDocument.Load(reader).Descendants().Where(element => element.Attribute("id") is not null))
        {
            table.TryAdd(element.Attribute("id")!.Value, (element.FirstNode as XText)?.Value.Trim() ?? "");
        }

        return table;
    }

    /// <summary>Only http and https.</summary>
    public static void OpenUrl(string url) => Browser.Open(url);

    [Promised]
    public IEnumerator LoadUrlsFromWeb()
    {
        var fetch = WebTransfer.Start(new WebCall(Settings.GetText(TableKey)) { TimeLimit = TimeSpan.FromSeconds(30), SizeLimit = 1 << 20 });
        yield return fetch;
        WebReply reply = fetch.Reply!;
        if (reply.Succeeded)
        {
            Take(reply.Text);
            yield break;
        }

        Log.Error("error loading xml: " + reply);
        if (reply.Body.Length > 0)
        {
            Log.Error("server reply: " + reply.Text);
        }
    }

    [Promised]
    public void LoadUrlsFromResources()
    {
        if (Resources.LoadText("urls/urls", ".xml", ".txt") is { } xml)
        {
            Take(xml);
        }
        else
        {
            Log.Error("error loading xml: could not load from local resources");
        }
    }

    /// <summary>Empty, and logged, when there is none.</summary>
    public string GetUrl(string key)
    {
        if (!IsReady)
        {
            Log.Error("called getUrl before UrlManager had finished initializing");
        }
        else if (!m_urlDict.ContainsKey(key))
        {
            Log.Error("UrlManager did not find a url mapping to the key " + key);
            Log.Error("key list:\n" + string.Concat(m_urlDict.Keys.Select(name => name + "\n")));
            Log.Error("value list:\n" + string.Concat(m_urlDict.Values.Select(address => address + "\n")));
        }

        return m_urlDict.GetValueOrDefault(key, "");
    }

    /// <summary>Waits for a table first.</summary>
    [Promised]
    public IEnumerator OpenUrlWithKey(string key)
    {
        yield return Wait.Until(() => IsReady);
        OpenUrl(GetUrl(key));
    }

    private void Take(string xml)
    {
        try
        {
            (m_urlDict, IsReady) = (ReadUrls(xml), true);
        }
        catch (XmlException error)
        {
            Log.Error("error loading xml: " + error.Message);
        }
    }
}
