using Orvalis.InfoPanel;
using Orvalis.Menus;

namespace Orvalis.Views;

/// <summary>Joins the quizzes to the main scene.</summary>
public static class QuizSetup
{
    public static void Build(SceneObject managers)
    {
        InfoBoxTemplate.AddSection(InfoBoxSlot.QuizBlock, QuizBlockTemplate.Build);
        AndroidBackButtonManager.Add(BackKeyRule.Quiz, OpenMenu);
    }

    /// <summary>A quiz has no undo, and the back key must not throw its score away.</summary>
    private static bool OpenMenu()
    {
        if (!QuizManager.Instance.IsQuizActive())
        {
            return false;
        }

        MainMenuScreen.instance.MenuButton();
        return true;
    }
}
