using System.Text.Json.Nodes;

namespace Orvalis.Views;

/// <summary>How far somebody has come in a quiz, as it is kept with the view.</summary>
/// <param name="Order">The questions by their place in the record, in the order in which they are asked.</param>
/// <param name="Question">A place in that order; its length once all have been answered.</param>
/// <param name="MissedIDs">The answers that had to be shown: one for a question at most.</param>
/// <param name="Script">What is on the screen: the selection, and what has been cut away for this question.</param>
internal sealed record QuizProgress(
    int[] Order, int Question, int Correct, int Tries, QuizState State, string SubmittedID, string AnswerID, string[] MissedIDs,
    string Script)
{
    /// <summary>None for a text that does not fit a quiz of so many questions.</summary>
    public static QuizProgress? Read(string text, int questions)
    {
        if (text == "" || Json.ParseObject(text, "the answers of a quiz") is not { } json)
        {
            return null;
        }

        int Number(string name) => Numbers.TryParse(json.Member(name).Text() ?? "", out int number) ? number : -1;
        string[] Texts(string name) => [.. json.Member(name).Elements().Select(element => element.Text() ?? "")];
        int[] order = Array.ConvertAll(Texts(nameof(Order)), place => Numbers.TryParse(place, out int index) ? index : -1);
        var progress = new QuizProgress(
            order, Number(nameof(Question)), Number(nameof(Correct)), Number(nameof(Tries)), (QuizState)Number(nameof(State)),
            json.Member(nameof(SubmittedID)).Text() ?? "", json.Member(nameof(AnswerID)).Text() ?? "",
            [.. Texts(nameof(MissedIDs)).Take(questions)],
            json.Member(nameof(Script)).Text() ?? "");
        bool isAtEnd = progress.State == QuizState.ShowingQuizResults;
        bool fits = order.Order().SequenceEqual(Enumerable.Range(0, questions))
            && progress.State is >= QuizState.AskingQuestion and < QuizState.NoCurrentQuiz
            && progress.Question >= 0 && progress.Question <= questions && progress.Question == questions == isAtEnd
            && progress.Correct >= 0 && progress.Correct <= questions && progress.Tries >= 0;
        return fits ? progress : null;
    }

    public string ToText() => new JsonObject
    {
        [nameof(Order)] = new JsonArray([.. Order.Select(place => (JsonNode)place)]),
        [nameof(Question)] = Question,
        [nameof(Correct)] = Correct,
        [nameof(Tries)] = Tries,
        [nameof(State)] = (int)State,
        [nameof(SubmittedID)] = SubmittedID,
        [nameof(AnswerID)] = AnswerID,
        [nameof(MissedIDs)] = new JsonArray([.. MissedIDs.Select(id => (JsonNode)id)]),
        [nameof(Script)] = Script,
    }.ToText();
}
