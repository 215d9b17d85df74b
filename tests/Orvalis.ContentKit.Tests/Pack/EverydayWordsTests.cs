/*
 * Looks up the words of a table in the real pack as a user would type them, and expects a
 * structure the row means among the first three names found. The first test takes each word as
 * written, in all languages. The second draws words in five languages, spoils each with Mistype
 * and falls back on NearestNames when ranking finds nothing. Results are compared by English name
 * through the object ID, as the table's structure column is shared by all languages.
 */
using Orvalis.Search;
using Stage.Storage;
using Stage.Tests;

namespace Orvalis.ContentKit.Tests.Pack;

/// <summary>Holds names, synonyms and search to some thousand words that people type.</summary>
[Collection(Folders.Collection)]
public sealed class EverydayWordsTests : StageTest
{
    private static readonly Table Words =
        Table.Read(Path.Combine(Folders.Project, "tests/Orvalis.ContentKit.Tests/Pack/EverydayWords.tsv"));

    public EverydayWordsTests() => Resources.AddRoot(Folders.RealPack);

    [Fact]
    public void Each_finds_what_it_means_among_the_first_three()
    {
        var names = Read(Languages.English).ToDictionary(record => record.GetObjectID(), record => record.fields.secondarySearchName);
        Assert.Empty(Languages.All.SelectMany(MissedIn));

        IEnumerable<string> MissedIn(string language)
        {
            List<AnatomySearchResult> structures = StructuresIn(language);
            // Distinct comes before Take, so records that share a name use up only one of the
            // three places. Any one of the row's structures among them is enough.
            return
                from row in Words.Rows
                from word in row.List(language)
                let found = AnatomyRanking.Rank(structures, new SearchTerm(SearchText.Fold(word, language), language))
                    .Select(structure => names[structure.id]).Distinct().Take(3)
                where !found.Intersect(row.List("structure")).Any()
                select $"{language} \"{word}\" finds {string.Join(", ", found)}";
        }
    }

    /// <summary>ORVALIS_TYPING_SEED draws other words and errors.</summary>
    [Fact]
    public void One_typing_error_hardly_ever_hides_what_is_meant()
    {
        const int Draws = 250, LeastLetters = 5;
        // The seed is 1 unless the variable is set, so a failure can be repeated.
        int seed = int.Parse(Environment.GetEnvironmentVariable("ORVALIS_TYPING_SEED") ?? "1");
        var names = Read(Languages.English).ToDictionary(record => record.GetObjectID(), record => record.fields.secondarySearchName);
        foreach (string language in new[] { Languages.English, Languages.German, "es", "fr", "it" })
        {
            // Each language starts again from the seed, so its draws don't depend on the languages
            // before it.
            var random = new Random(seed);
            List<AnatomySearchResult> structures = StructuresIn(language);
            var texts = new SearchTexts(structures.ConvertAll(structure => structure.AllTerms));
            // Words under five letters or with a digit are left out, as one error can leave too
            // little of them to recognise.
            var known = Words.Rows.SelectMany(row => row.List(language), (row, word) => (row, word))
                .Where(each => each.word.Length >= LeastLetters && !each.word.Any(char.IsDigit)).ToArray();
            List<string> missed = [];
            // GetItems draws with replacement, so a word can come up more than once, each time
            // with a new error.
            foreach (var (row, word) in random.GetItems(known, Draws))
            {
                string typed = SearchText.Fold(Mistype(word, random), language);
                List<AnatomySearchResult> found = AnatomyRanking.Rank(structures, new SearchTerm(typed, language));
                // The nearest names are asked only when ranking finds nothing; a wrong but
                // non-empty ranking counts as it stands.
                found = found.Count > 0 ? found : NearestNames.Find(typed, language, structures, texts);
                if (!found.Select(structure => names[structure.id]).Distinct().Take(3).Intersect(row.List("structure")).Any())
                {
                    missed.Add($"{word}: {typed}");
                }
            }

            // The division is whole, so 250 / 20 allows 12 misses in each language.
            Assert.True(missed.Count <= Draws / 20, $"{language}: {string.Join(", ", missed)}");
        }
    }

    // A letter missing, one too many, another, or two exchanged.
    private static string Mistype(string word, Random random)
    {
        string typed = word;
        // Replacing a letter by itself or exchanging two equal ones changes nothing, so the draw
        // is repeated until the word differs.
        while (typed == word)
        {
            // The upper bound is exclusive, so at is at most the last place but one and at + 1 is
            // still a letter of the word.
            int at = random.Next(word.Length - 1);
            char letter = (char)random.Next('a', 'z' + 1);
            // A pair that touches a space is drawn again, which keeps the words of a phrase apart.
            // With femur, at = 1 and the letter x, the four errors are fmur, fxemur, fxmur and
            // fmeur.
            typed = word.AsSpan(at, 2).Contains(' ') ? word : random.Next(4) switch
            {
                0 => word.Remove(at, 1),
                1 => word.Insert(at, $"{letter}"),
                2 => $"{word[..at]}{letter}{word[(at + 1)..]}",
                _ => $"{word[..at]}{word[at + 1]}{word[at]}{word[(at + 2)..]}",
            };
        }

        return typed;
    }

    /// <summary>
    /// The records are sorted by search term in the order of their language before they are ranked,
    /// so the outcome doesn't hang on their order in the pack.
    /// </summary>
    private static List<AnatomySearchResult> StructuresIn(string language) =>
    [
        .. Read(language).Select(record => new AnatomySearchResult(record, language, "body"))
            .OrderBy(structure => structure.searchTerm, SearchText.OrderOf(language)),
    ];

    private static StructureJSON[] Read(string language) => StructureListJSON.Load(ContentPaths.Structures(language))!.structures!;
}
