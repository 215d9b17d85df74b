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
            List<AnatomySearchResult> structures = [.. Read(language)
                .Select(record => new AnatomySearchResult(record, language, "body"))
                .OrderBy(structure => structure.searchTerm, SearchText.OrderOf(language))];
            return
                from row in Words.Rows
                from word in row.List(language)
                let found = AnatomyRanking.Rank(structures, new SearchTerm(SearchText.Fold(word, language), language))
                    .Select(structure => names[structure.id]).Distinct().Take(3)
                where !found.Intersect(row.List("structure")).Any()
                select $"{language} \"{word}\" finds {string.Join(", ", found)}";
        }
    }

    private static StructureJSON[] Read(string language) => StructureListJSON.Load(ContentPaths.Structures(language))!.structures!;
}
