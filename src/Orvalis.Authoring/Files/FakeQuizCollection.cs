using System.Xml.Linq;

namespace Orvalis.Authoring;

/// <summary>One quiz file: the quizzes of one set in one language.</summary>
public sealed class FakeQuizCollection
{
    public List<FakeQuiz> quizzes = [];

    /// <summary>A quiz without "Questions" has none, and so has a question without "Answers".</summary>
    public static FakeQuizCollection Load(string path)
    {
        XElement root = AuthoringProject.ReadXml(path);
        if (root.Name != nameof(FakeQuizCollection))
        {
            throw AuthoringProject.FaultAt(path, root, $"the root must be <{nameof(FakeQuizCollection)}>.");
        }

        return new FakeQuizCollection { quizzes = [.. root.Elements("Quizzes").Elements("Quiz").Select(ReadQuiz)] };

        FakeQuiz ReadQuiz(XElement quiz) => new(
            AuthoringProject.RequireAttribute(path, quiz, "id"),
            [.. quiz.Elements("Questions").Elements("Question").Select(ReadQuestion)])
        {
            Line = ((System.Xml.IXmlLineInfo)quiz).LineNumber,
        };

        FakeQuizQuestion ReadQuestion(XElement question) => new(
            question.Element("prompt")?.Value ?? throw AuthoringProject.FaultAt(path, question, "<Question> has no <prompt>."),
            [.. question.Elements("Answers").Elements("answer").Select(answer => answer.Value)]);
    }
}

public sealed record FakeQuiz(string id, List<FakeQuizQuestion> questions)
{
    public int Line { get; init; }
}

/// <param name="answers">Object IDs of structures.</param>
public sealed record FakeQuizQuestion(string prompt, List<string> answers);
