using Orvalis.InfoPanel;
using Orvalis.Menus;

namespace Orvalis.Views;

/// <summary>Joins the quizzes to the main scene.</summary>
public static class QuizSetup
{
    /// <summary>In small text, of which the words grow.</summary>
    private const int HeightOfButtons = 270, HeightOfWords = 200;

    /// <summary>Of the info box with the verdict on an answer, without the little that fits beside the top of a head.</summary>
    private static float VerdictHeight => HeightOfButtons + UniversalAppMaster.GetAppSettingScaledFontSize(HeightOfWords);

    public static void Build()
    {
        InfoBoxTemplate.AddSection(InfoBoxSlot.QuizBlock, QuizBlockTemplate.Build);
        RoomClaim.Add(new RoomClaim
        {
            Task = () => QuizManager.Instance.GetCurrentQuestion(),

            // On an upright phone the verdict must not cover what it speaks of.
            ComingBoxHeight = () => InfoBox.LiesOverBody && QuizManager.Instance.GetCurrentQuestion() is not null ? VerdictHeight : 0,
        });
        AndroidBackButtonManager.Add(BackKeyRule.Quiz, OpenMenu);
    }

    /// <summary>A quiz has no undo, and the back key must not throw its score away.</summary>
    private static bool OpenMenu()
    {
        if (!QuizManager.Instance.IsQuizActive())
        {
            return false;
        }

        // The screen's own button only closes it on a phone.
        if (BottomBarIPhone.instance is { } phone)
        {
            phone.MenuButton();
        }
        else
        {
            MainMenuScreen.instance.MenuButton();
        }

        return true;
    }
}
