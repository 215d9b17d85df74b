/*
 * Ties structures to their definitions, which text/definitions.tsv holds in one row per name
 * without a side. The constructor does the checking: it demands the default row, fixes an entry id
 * for each row, then tests the first sentences in each language. LinkFor and TextOf look a
 * structure up by its sideless name, and Write puts out a record per row under the ids fixed
 * before.
 */
using System.Text.RegularExpressions;
using Orvalis.Menus;

namespace Orvalis.ContentKit.Texts;

/// <summary>The table of definitions.</summary>
public sealed partial class Definitions
{
    private const string DefaultName = "(default)";

    private readonly OrderedDictionary<string, TableRow> rows;
    private readonly Dictionary<string, string> entryIds = [];

    public Definitions(Sources sources)
    {
        Table table = sources.Read("text/definitions.tsv");
        rows = table.By("name");
        if (!rows.ContainsKey(DefaultName))
        {
            throw new TableException(table.Path, 1, $"the row \"{DefaultName}\" is missing");
        }

        foreach ((string name, TableRow row) in rows)
        {
            // Left and right share a name, so the id of the first structure serves for them all; a
            // name that the scene lacks is an error.
            entryIds[name] = name == DefaultName
                ? LocalizationManager.defaultDefinitionID
                : EntryIds.Definition(sources.Names.Called(name, row).First().Id);
        }

        Languages.All.ToList().ForEach(CheckFirstSentences);
    }

    public ContentfulReferenceLinkJSON? LinkFor(SceneRow structure) =>
        entryIds.TryGetValue(SidedName.Of(structure).Name, out string? entryId) ? new(entryId) : null;

    public string? TextOf(SceneRow structure, string language) =>
        rows.GetValueOrDefault(SidedName.Of(structure).Name)?.Required(language);

    public void Write(PackFiles files)
    {
        foreach ((string name, TableRow row) in rows)
        {
            var record = new DefinitionJSON { EntryID = entryIds[name], fields = { text = LocalizedString.From(row.Required) } };
            files.AddRecord(ContentPaths.Definition(record.EntryID), record);
        }
    }

    /// <summary>A search shows the first sentence alone, which "Der M." would not fill.</summary>
    private void CheckFirstSentences(string language)
    {
        // Gathered over all rows: "M. deltoideus" in one text makes "M" an abbreviation in the
        // others too. Required reports an empty cell here, before the loop reads it.
        HashSet<string> abbreviations = [.. rows.Values
            .SelectMany(row => Abbreviation().Matches(row.Required(language))).Select(match => match.Groups[1].Value)];
        foreach (TableRow row in rows.Values)
        {
            string text = row[language].Replace("[br]", "\n");
            string sentence = StructureLines.FirstSentence(text, language);
            string lastWord = sentence[(sentence.LastIndexOfAny([' ', '(']) + 1)..].TrimEnd('.');
            // A blank must follow, so a sentence that ends the text or a line passes.
            if (text.AsSpan(sentence.Length) is [' ', ..] && abbreviations.Contains(lastWord))
            {
                throw row.Error($"the first sentence in \"{language}\" ends at the abbreviation \"{lastWord}.\"");
            }
        }
    }

    [GeneratedRegex(@"(\p{L}+)\. \p{Ll}")]
    private static partial Regex Abbreviation();
}
