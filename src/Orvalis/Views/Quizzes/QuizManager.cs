namespace Orvalis.Views;

/// <summary>Runs the quiz of a view.</summary>
[Placeholder]
public sealed class QuizManager
{
    public static QuizManager Instance { get; } = new();

    public static void Initialize() { }

    public bool IsQuizActive() => false;

    public void ExitQuiz() { }
}
