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
        bool EndsAt(int i) => language is Languages.Japanese or Languages.Chinese
            ? text[i] == '。'
            : text.AsSpan(i) is ['.', ' ' or '\n', ..] && !IsAbbreviation(i) && !IsOrdinal(i);

        // "Der M. deltoideus", "e.g. the heart": no sentence begins with a small letter.
        bool IsAbbreviation(int i) => text.AsSpan(i) is [_, ' ', var next, ..] && char.IsLower(next);

        // "Die 1. Rippe", but not "von L4 bis S1. ".
        bool IsOrdinal(int i) => language == Languages.German && text[i + 1] == ' '
            && int.TryParse(text.AsSpan(0, i)[(text.LastIndexOf(' ', i) + 1)..], out _);

        return text[..(Enumerable.Range(0, text.Length).FirstOrDefault(EndsAt, text.Length - 1) + 1)];
    }
}
