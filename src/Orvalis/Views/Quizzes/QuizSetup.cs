namespace Orvalis.Views;

/// <summary>Joins the quizzes to the main scene.</summary>
[Placeholder]
public static class QuizSetup
{
    public static void Build(SceneObject managers) { }
}
