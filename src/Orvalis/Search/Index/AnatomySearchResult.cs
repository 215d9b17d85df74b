using Orvalis.Anatomy;
using Orvalis.Menus;

namespace Orvalis.Search;

/// <summary>One structure as the searches see it, with its names in the forms that they compare.</summary>
public sealed class AnatomySearchResult
{
    public AnatomySearchResult(StructureJSON record, string language, string defaultScene)
    {
        StructureJSONFields fields = record.fields;
        id = record.GetObjectID();
        name = (fields.name ?? "").Split('#')[0];
        latin = fields.latinName ?? "";
        systems = record.GetSystems();
        IsOfBody = string.IsNullOrWhiteSpace(fields.scene) || fields.scene == defaultScene;
        scene = IsOfBody ? defaultScene : fields.scene!;
        uniqueToGender = record.UniqueToGender();
        searchTerm = SearchText.Fold(name, language);
        extraSearchTerm = SearchText.FoldShort(name, language);
        secondarySearchTerm = fields.secondarySearchName is { } other ? SearchText.Fold(other.Split('#')[0], language) : null;
        latinSearchTerm = SearchText.Plain(latin, language);
        synonyms = [.. SearchText.WordsIn(fields.associatedWords)
            .SelectMany(word => new[] { SearchText.Fold(word, language), SearchText.FoldShort(word, language) })
            .OfType<string>().Distinct()];
        AllTerms = string.Join('\n', [latinSearchTerm, searchTerm, extraSearchTerm, secondarySearchTerm, .. synonyms, ""]);
        JoinedSystems = string.Join('|', systems ?? []);
    }

    public string id { get; }

    public string name { get; }

    public string latin { get; }

    public List<string>? systems { get; }

    public string JoinedSystems { get; }

    public string scene { get; }

    /// <summary>It lies in the default scene, not in a close-up model.</summary>
    public bool IsOfBody { get; }

    public string searchTerm { get; }

    public string? extraSearchTerm { get; }

    public string? secondarySearchTerm { get; }

    public string latinSearchTerm { get; }

    public string[] synonyms { get; }

    /// <summary>
    /// All of the above in one text, which tells at once that a structure does not match. The Latin name comes first, and all
    /// others are lines of their own.
    /// </summary>
    public string AllTerms { get; }

    /// <summary>Empty for what both bodies share. Asked each time, since a view may ignore gender.</summary>
    public string gender => IsOfBody ? GenderController.instance.GetGenderOfObject(id) : "";

    public bool uniqueToGender { get; }

    /// <summary>The structure that this one is a part of. Absent where none has a record.</summary>
    public string? WholeID { get; init; }

    /// <summary>What the content search lists. Absent for what belongs to no system of the body.</summary>
    public SearchContent? Content => IsOfBody && systems is null ? null : field ??= new SearchContent(
        IsOfBody ? AssetKind.Structure : AssetKind.Sense, IsOfBody ? JoinedSystems : scene, id)
    { SortName = name, WholeID = WholeID };

    /// <summary>By its name, with or without its side.</summary>
    public bool IsNamed(SearchTerm term) =>
        term.Rank(searchTerm, 1, 0, 0) + term.Rank(extraSearchTerm, 1, 0, 0) + term.Rank(secondarySearchTerm, 1, 0, 0) > 0;

    /// <summary>Likewise, or by a synonym.</summary>
    public bool IsCalled(SearchTerm term) => term.RankLines(AllTerms, 1, 0) > 0;
}
