namespace Orvalis.ContentKit.Texts;

/// <summary>What each structure is called in each language, and which structures a name in a table stands for.</summary>
public sealed class StructureNames
{
    private const string NameSlot = "{name}";
    private const int LongestWithSide = 14;
    private const int LongestHanWithSide = 4;

    private static readonly (string Latin, string English)[] KindsLeftOut = [("Musculus ", " muscle"), ("Os ", " bone")];

    private static readonly char[] Brackets = ['(', ')', '（', '）'];

    private readonly OrderedDictionary<string, TableRow> names;
    private readonly OrderedDictionary<string, TableRow> sideRules;
    private readonly ILookup<string, SceneRow> structures;
    private readonly JapaneseReadings readings;

    public StructureNames(SceneTable body, Table nameTable, Table sideTable, JapaneseReadings readings)
    {
        this.readings = readings;
        names = nameTable.By("name");
        sideRules = sideTable.By("language");
        structures = body.Rows.Where(row => row.HasRecord).ToLookup(row => SidedName.Of(row).Name);
        if (structures.FirstOrDefault(named => !names.ContainsKey(named.Key)) is { } unnamed)
        {
            throw unnamed.First().Source.Error($"\"{unnamed.Key}\" has no row in names.tsv");
        }

        foreach ((string name, TableRow row) in names)
        {
            Called(name, row);
        }

        if (Languages.All.FirstOrDefault(language => !sideRules.ContainsKey(language)) is { } missing)
        {
            throw new TableException(sideTable.Path, 1, $"there is no row for \"{missing}\"");
        }

        if (sideTable.Rows.FirstOrDefault(row => !row["left"].Contains(NameSlot) || !row["right"].Contains(NameSlot)) is { } bare)
        {
            throw bare.Error($"both sides must contain {NameSlot}");
        }
    }

    /// <summary>The structures of that name, on both sides and in both sexes.</summary>
    public IEnumerable<SceneRow> Called(string name, TableRow naming) =>
        structures.Contains(name) ? structures[name] : throw naming.Error($"no structure of scene.tsv is called \"{name}\"");

    public string WithoutSide(SceneRow structure, string language) => RowOf(structure).Required(language);

    public string WithSide(SceneRow structure, string language) => AddSide(structure, WithoutSide(structure, language), language);

    public string Latin(SceneRow structure) => RowOf(structure).Required("latin");

    /// <summary>
    /// The further words that find it: its synonyms, and what people type of its name alone, such as "Clavicula" and
    /// "Schlüsselbein" of "Clavicula (Schlüsselbein)", "deltoideus" of "Musculus deltoideus", and "しんぞう" of "心臓".
    /// </summary>
    public string[] SearchWords(SceneRow structure, string language)
    {
        string name = WithoutSide(structure, language);
        string[] pieces = Brackets.Contains(name[^1])
            ? name.Split(Brackets, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            : [name];
        string[] words = [.. RowOf(structure).List("synonyms_" + language), .. pieces];
        words = [.. words, .. words.SelectMany(word => NumberForms.Of(word, language))];
        return
        [
            .. words.Concat(VariantsOf(pieces[0], structure, language))
                .Concat(language == Languages.Japanese ? words.SelectMany(readings.Of) : [])
                .Concat(words.Where(word => IsShort(word, language)).Select(word => AddSide(structure, word, language)))
                .Where(word => word != name).Distinct(StringComparer.OrdinalIgnoreCase),
        ];
    }

    // Sides go with everyday words: "left eye", not "left bulbus oculi".
    private static bool IsShort(string word, string language) => language is Languages.Japanese or Languages.Chinese
        ? word.Length <= LongestHanWithSide
        : word.Length <= LongestWithSide && word.All(char.IsLetter);

    private string AddSide(SceneRow structure, string name, string language) =>
        SidedName.Of(structure).Side is { Length: > 0 } side ? sideRules[language][side].Replace(NameSlot, name) : name;

    private IEnumerable<string> VariantsOf(string name, SceneRow structure, string language)
    {
        switch (language)
        {
            case Languages.Japanese or Languages.Chinese:
                // Where letters are foreign, the English abbreviations are the usual ones.
                return RowOf(structure).List("synonyms_" + Languages.English).Where(word => word.All(char.IsAsciiLetterUpper));

            case Languages.English:
                // Our names leave out what people add: "piriformis muscle".
                return KindsLeftOut.Where(kind => Latin(structure).StartsWith(kind.Latin, StringComparison.Ordinal)
                    && !name.EndsWith(kind.English, StringComparison.Ordinal)).Select(kind => name + kind.English);

            default:
                return sideRules[language].List("kinds").Where(kind => name.StartsWith(kind + " ", StringComparison.Ordinal))
                    .Select(kind => name[(kind.Length + 1)..]);
        }
    }

    private TableRow RowOf(SceneRow structure) => names[SidedName.Of(structure).Name];
}
