/*
 * Turns a row of questions into a text key and the structures that answer it, and appends both to
 * a quiz that has already been staged. Only structures that the staging shows can be answers.
 */
namespace Orvalis.ContentKit.Study;

/// <summary>Reads the questions of the quizzes. One without words of its own asks for its answer by name.</summary>
public sealed class QuizQuestions(Sources sources)
{
    private const string Wording = "quiz_find", NameSlot = "[name]";

    public void Add(TableRow row, PreparedView quiz)
    {
        Staging staging = quiz.Staging!;
        HashSet<SceneRow> meant = sources.Selections.In(row, "answers");
        // Several meshes of one structure count as one answer. Solid ones come first, so the id of
        // a solid structure, where there is one, goes into the key of a question with its own
        // words.
        SceneRow[] answers =
        [
            .. staging.Solid.Concat(staging.Faded)
                .Where(mesh => meant.Contains(mesh.Row) && (quiz.Sex == Sex.Both || mesh.Row.Sex.IsIn(quiz.Sex)))
                .Select(mesh => Selections.StructureOf(mesh.Row)).Distinct(),
        ];
        if (answers is [])
        {
            throw row.Error($"the quiz does not show the answer \"{row["answers"]}\"");
        }

        string key = row["en"] == "" ? AskByName(row) : sources.Texts.Add(row, $"{quiz.Id}_{answers[0].Id}", row.Required);
        if (quiz.Questions.Exists(question => question.TextKey == key))
        {
            throw row.Error("the quiz asks this already");
        }

        quiz.Questions.Add((key, answers));
    }

    private string AskByName(TableRow row)
    {
        SceneRow named = sources.Names.Called(row["answers"], row).First();
        string key = QuizQuestionJSON.FindPrefix + named.Id;
        // The key depends on the structure and not on the quiz, so a second quiz that asks for it
        // by name reuses the text.
        return sources.Texts.Has(key) ? key : sources.Texts.Add(row, key, language =>
            sources.Texts.In(sources.Texts.Key(row, Wording), language)
                .Replace(NameSlot, sources.Names.WithoutSide(named, language)));
    }
}
