using Orvalis.Search;

namespace Orvalis.Menus;

/// <summary>The words of a row that shows a structure: name, Latin name and the first sentence of the definition.</summary>
public static class StructureLines
{
    public static void Write(SceneObject row, string title, string? latin, string structureID)
    {
        var element = row.Require<StructureContentElement>();
        string key = structureID.Contains('@') ? structureID[1..] : structureID;
        string definition = LocalizationManager.instance.readDefinition(key) ?? "";
        element.title.Value = title;
        element.latinText.Value = latin;
        element.definitionText.Value = FirstSentence(definition, LocalizationManager.Language);
    }

    /// <summary>With its full stop. The whole text when no sentence ends before its end.</summary>
    public static string FirstSentence(string text, string language)
    {
        string[] ends = language is Languages.Japanese or Languages.Chinese ? ["。"] : [". ", ".\n"];
        int[] found = [.. ends.Select(end => text.IndexOf(end, StringComparison.Ordinal)).Where(index => index >= 0)];
        return found.Length == 0 ? text : text[..(found.Min() + 1)];
    }
}
