using System.Text.Json;
using System.Text.RegularExpressions;

namespace Orvalis.Drawing;

/// <summary>One UTF-16 code unit of a note, with its style.</summary>
public readonly record struct CustomDisplayCharacter(char character, CustomTextEditTags tags);

/// <summary>The text of a note as it is stored: every character with a style of its own.</summary>
public sealed partial class CustomDisplayCharacterList
{
    /// <summary>So much can be written into a note.</summary>
    public const int MostCharacters = 100_000;

    /// <summary>Earlier versions had no such limit, and what they have stored is read back whole.</summary>
    private const int MostToRead = 1_000_000;

    public List<CustomDisplayCharacter> characterList = [];

    public string PlainText => string.Concat(characterList.Select(one => one.character));

    /// <summary>None, without a line in the log, for a text that is no character list: older notes hold tagged text.</summary>
    public static CustomDisplayCharacterList? CreateFromJSON(string? text) => DrawingJson.Read(
        text,
        json => json.MemberOf(nameof(characterList)).ValueKind == JsonValueKind.Array
            ? new CustomDisplayCharacterList { characterList = json.ListOf(nameof(characterList), MostToRead, ReadCharacter) }
            : throw new JsonException(),
        logsFailure: false);

    /// <summary>A closing colour or size tag restores nothing, and a tag that is never closed is ordinary text.</summary>
    public static CustomDisplayCharacterList FromTaggedText(string text)
    {
        var list = new CustomDisplayCharacterList();
        CustomTextEditTags style = CustomTextEditTags.Default;
        for (int i = 0; i < text.Length && list.characterList.Count < MostToRead; i++)
        {
            if (text[i] != '<' || Tag().Match(text, i) is not { Success: true } tag)
            {
                list.characterList.Add(new(text[i], style));
                continue;
            }

            i += tag.Length - 1;
            style = tag.Value switch
            {
                NotepadManager.TAG_BOLD_START or NotepadManager.TAG_BOLD_END => style with { bold = tag.Value[1] != '/' },
                NotepadManager.TAG_ITALIC_START or NotepadManager.TAG_ITALIC_END => style with { italic = tag.Value[1] != '/' },
                _ when tag.Groups["color"].Success => style with { color = tag.Groups["color"].Value },
                _ when tag.Groups["size"].Success => style with { fontSize = Numbers.ParseIntOr(tag.Groups["size"].Value, 0) },
                _ => style,
            };
        }

        return list;
    }

    public string ConvertToJSON() => DrawingJson.Write(json => json.WriteObjects(nameof(characterList), characterList, one =>
    {
        json.WriteNumber(nameof(one.character), one.character);
        json.WriteStartObject(nameof(one.tags));
        json.WriteBoolean(nameof(one.tags.bold), one.tags.bold);
        json.WriteBoolean(nameof(one.tags.italic), one.tags.italic);
        json.WriteString(nameof(one.tags.color), one.tags.color);
        json.WriteNumber(nameof(one.tags.fontSize), one.tags.fontSize);
        json.WriteEndObject();
    }));

    private static CustomDisplayCharacter ReadCharacter(JsonElement json)
    {
        JsonElement tags = json.MemberOf("tags");
        return new((char)Math.Clamp(json.NumberOf("character"), char.MinValue, char.MaxValue), new CustomTextEditTags(
            tags.FlagOf("bold"), tags.FlagOf("italic"), tags.TextOf("color", CustomTextEditTags.DefaultColor),
            (int)tags.NumberOf("fontSize", CustomTextEditTags.DefaultSize)));
    }

    [GeneratedRegex(@"\G<(?:color=#(?<color>[^>]{0,64})|size=(?<size>[^>]{0,64})|/(?:color|size)(?:=[^>]{0,64})?|/?[bi])>")]
    private static partial Regex Tag();
}
