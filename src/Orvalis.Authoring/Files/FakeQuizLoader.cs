/*
 * Builds one set of quiz questions from separate files for each topic and language. The
 * constructor loads the files in turn, and MakeQuestionsForFile merges each into the shared
 * dictionary, where a question's position in its quiz ties its translations together. Questions
 * must therefore stand in the same order in each language.
 */
namespace Orvalis.Authoring;

/// <summary>Reads the fourteen quiz files and joins the languages of each question.</summary>
public sealed class FakeQuizLoader
{
    public FakeQuizLoader(AuthoringProject project)
    {
        foreach (string set in (string[])["circulatory", "muscular"])
        {
            foreach (string language in Languages.All.Order(StringComparer.Ordinal))
            {
                MakeQuestionsForFile(language, Path.Join(project.QuizFolder, $"{set}_quizzes_{language}.xml"));
            }
        }
    }

    public OrderedDictionary<string, FakeQuizQuestionToUpload> questions { get; } = [];

    /// <summary>A question's answers are those of the first file that has it.</summary>
    public void MakeQuestionsForFile(string language, string file)
    {
        foreach (FakeQuiz quiz in FakeQuizCollection.Load(file).quizzes)
        {
            foreach ((int index, FakeQuizQuestion question) in quiz.questions.Index())
            {
                // The second question of quiz_heart gets the ID ques_heart_2, whatever the
                // language.
                string id = $"{quiz.id.Replace("quiz_", "ques_")}_{index + 1}";
                // Does nothing when an earlier file brought the question, so later languages only
                // add prompts.
                questions.TryAdd(id, new FakeQuizQuestionToUpload(quiz.id, id, [], [.. question.answers]));
                if (!questions[id].prompt.TryAdd(language, question.prompt))
                {
                    throw JobStoppedException.At(file, quiz.Line, $"the quiz \"{quiz.id}\" stands twice in this language.");
                }
            }
        }
    }
}

/// <param name="prompt">By language.</param>
public sealed record FakeQuizQuestionToUpload(
    string quizID, string id, OrderedDictionary<string, string> prompt, List<string> answers);
