namespace Orvalis.Views;

/// <summary>Where a quiz stands.</summary>
public enum QuizState
{
    AskingQuestion,
    AnswerSubmittedIncorrect,
    AnswerSubmittedCorrect,
    AnswerSubmittedOutOfTries,
    ShowAnswerPressed,
    ShowingQuizResults,
    NoCurrentQuiz,
}
