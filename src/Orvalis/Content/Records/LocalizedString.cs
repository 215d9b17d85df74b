namespace Orvalis.Content;

/// <summary>One text in each of the seven languages.</summary>
public sealed class LocalizedString : IMapped
{
    public string? en;
    public string? de;
    public string? es;
    public string? fr;
    public string? it;
    public string? ja;
    public string? zh_Hans;

    /// <summary>Asks for the text of each language code.</summary>
    public static LocalizedString From(Func<string, string?> textOf) => new()
    {
        en = textOf("en"),
        de = textOf("de"),
        es = textOf("es"),
        fr = textOf("fr"),
        it = textOf("it"),
        ja = textOf("ja"),
        zh_Hans = textOf("zh-Hans"),
    };

    /// <summary>An unknown code gives English. A known language whose text is absent gives null, not English.</summary>
    public string? ReturnStringForLocale(string? locale)
    {
        switch (locale)
        {
            case "de": return de;
            case "en": return en;
            case "es": return es;
            case "fr": return fr;
            case "it": return it;
            case "ja": return ja;
            case "zh-Hans": return zh_Hans;
            default:
                Log.Error($"Warning! No locale recognized for: {locale} Defaulting to english");
                return en;
        }
    }

    public LocalizedString Copy() => From(ReturnStringForLocale);

    public void Map(RecordMap map)
    {
        map.Text("en", ref en);
        map.Text("de", ref de);
        map.Text("es", ref es);
        map.Text("fr", ref fr);
        map.Text("it", ref it);
        map.Text("ja", ref ja);
        if (map.IsReading)
        {
            map.Text("zh_Hans", ref zh_Hans);
        }

        map.Text("zh-Hans", ref zh_Hans);
    }
}
