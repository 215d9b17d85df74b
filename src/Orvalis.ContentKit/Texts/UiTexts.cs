using System.Text.RegularExpressions;

namespace Orvalis.ContentKit.Texts;

/// <summary>
/// The table of interface texts. Every row has all languages, and each language the placeholders of the English.
/// </summary>
public sealed partial class UiTexts
{
    private readonly OrderedDictionary<string, Func<string, string>> rows = [];

    public UiTexts(Table table)
    {
        foreach ((string key, TableRow row) in table.By("key"))
        {
            rows[key] = row.Required;
            string expected = PlaceholdersIn(row.Required("en"));
            if (Languages.All.FirstOrDefault(language => PlaceholdersIn(row.Required(language)) != expected) is { } odd)
            {
                throw row.Error($"\"{odd}\" has the placeholders \"{PlaceholdersIn(row[odd])}\", but \"en\" has \"{expected}\"");
            }
        }
    }

    public bool Has(string key) => rows.ContainsKey(key);

    public string English(string key) => In(key, Languages.English);

    public string In(string key, string language) => rows[key](language);

    /// <summary>Takes in a text that stands in a line of another table. It must come before the texts are written.</summary>
    /// <returns>The key.</returns>
    public string Add(TableRow line, string key, Func<string, string> inLanguage)
    {
        Dictionary<string, string> texts = Languages.All.ToDictionary(language => language, inLanguage);
        return rows.TryAdd(key, language => texts[language])
            || Languages.All.All(language => In(key, language) == texts[language])
            ? key
            : throw line.Error($"there is another text \"{key}\" already");
    }

    /// <summary>A key that a line of another table names.</summary>
    public string Key(TableRow naming, string key) =>
        Has(key) ? key : throw naming.Error($"there is no text \"{key}\" in ui-text.tsv");

    public string KeyIn(TableRow row, string column) => Key(row, row.Required(column));

    public string? OptionalKeyIn(TableRow row, string column) => row.Optional(column) is { } key ? Key(row, key) : null;

    public void Write(PackFiles files)
    {
        foreach (string language in Languages.All)
        {
            var list = new UITextListJSON { EntryID = "ui_text", fields = { id = "ui_text" } };
            list.fields.uiText =
                [.. rows.Select(row => new UITextJSON { fields = { id = row.Key, text = row.Value(language) } })];
            files.AddRecord(ContentPaths.UIText(language), list);
        }
    }

    private static string PlaceholdersIn(string text) =>
        string.Join(' ', Placeholder().Matches(text).Select(match => match.Value).Distinct().Order(StringComparer.Ordinal));

    [GeneratedRegex(@"\[(?!br\])[^\]]+\]|\|[xyz]|\{\d\}")]
    private static partial Regex Placeholder();
}
