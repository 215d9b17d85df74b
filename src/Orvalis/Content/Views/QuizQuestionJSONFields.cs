namespace Orvalis.Content;

/// <summary>The stored members of <see cref="QuizQuestionJSON"/>.</summary>
public sealed class QuizQuestionJSONFields : IMapped
{
    /// <summary>Also the text key of the wording.</summary>
    public string? id;

    public string? question;
    public ContentfulReferenceLinkJSON[]? answers;
    public string? answerIds;

    public QuizQuestionJSONFields Copy() => new()
    {
        id = id,
        question = question,
        answers = answers?.Select(answer => answer.Copy()).ToArray(),
        answerIds = answerIds,
    };

    public void Map(RecordMap map)
    {
        map.OmitsEmptyLists = true;
        map.Text("id", ref id);
        map.Text("question", ref question);
        map.Links("answers", ref answers);
        map.Text("answerIds", ref answerIds);
    }
}
