namespace Orvalis.Search;

/// <summary>The folded texts by which a searchable list of the menu finds one of its views.</summary>
/// <param name="Names">Its name, the German short form of that, and its second name.</param>
public sealed record IndexSearchResult(string[] Names, string[] AssociatedWords)
{
    public static IndexSearchResult Of(QuickviewJSON view, string language)
    {
        string name = LocalizationManager.HasText(view.fields.nameLink) ? view.GetName()! : "";
        string second = view.fields.secondarySearchTerm?.ReturnStringForLocale(language)?.Split('#')[0] ?? "";
        string? words = view.fields.associatedWords?.ReturnStringForLocale(language);
        return new IndexSearchResult(
            [SearchText.Fold(name, language), SearchText.FoldShort(name, language) ?? "", SearchText.Fold(second, language)],
            [.. SearchText.WordsIn(words).Select(word => SearchText.Fold(word, language))]);
    }
}
