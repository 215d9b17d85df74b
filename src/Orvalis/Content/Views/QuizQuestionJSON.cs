using System.Text.Json.Nodes;

namespace Orvalis.Content;

/// <summary>One question of a quiz view.</summary>
public sealed class QuizQuestionJSON : ContentRecord<QuizQuestionJSON, QuizQuestionJSONFields>
{
    /// <summary>Begins the text key of each question that names the structure to be found.</summary>
    public const string FindPrefix = "quiz_find_";

    public bool AsksByName => NamedID is not null;

    /// <summary>The ID of the structure that the question names; none for one with a wording of its own.</summary>
    public string? NamedID =>
        fields.id?.StartsWith(FindPrefix, StringComparison.Ordinal) == true ? fields.id[FindPrefix.Length..] : null;

    /// <summary>A question is stored inside its view, without an entry ID of its own.</summary>
    public override JsonObject ConvertToJSONObject() => new() { ["fields"] = RecordMap.Write(fields) };

    /// <summary>The wording always comes from the text table, whatever <paramref name="localized"/> says.</summary>
    public string GetText(bool localized = true)
    {
        Log.Info($"fields: {fields}");
        Log.Info($"fields.id: {fields.id}");
        if (LocalizationManager.HasText(fields.id))
        {
            return LocalizationManager.Text(fields.id);
        }

        Log.Error($"QuizQuestionJSON - missing UI Text ID: {fields.id}");
        return "ERROR";
    }

    public ContentfulReferenceLinkJSON[]? GetAnswers() => fields.answers;
}
