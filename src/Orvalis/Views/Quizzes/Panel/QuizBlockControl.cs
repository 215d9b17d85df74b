using Orvalis.Anatomy;
using Orvalis.InfoPanel;

namespace Orvalis.Views;

/// <summary>The quiz in the info box: the question or the verdict, and below it the buttons that fit.</summary>
public sealed class QuizBlockControl : InfoBoxSection<QuizBlockControl>
{
    private const string Category = "Quiz controls";

    /// <summary>"Next" takes the place of "Submit": the second half of a double click must not skip the verdict.</summary>
    private const float PressPause = 0.35f;

    private float lastPress = float.NegativeInfinity;

    public required QuizInfoControl Info { get; init; }

    public required LayoutElement SubmitOrNextRow { get; init; }

    public required LayoutElement ShowAndTryRow { get; init; }

    public required AnimatedButton submitOrNextButton { get; init; }

    public required AnimatedButton tryAgainButton { get; init; }

    public required AnimatedButton showAnswerButton { get; init; }

    protected override bool FollowsLanguage => true;

    private static QuizManager Quiz => QuizManager.Instance;

    private static bool OffersSubmitOrNext => Quiz.IsAskingQuestion()
        ? SelectionFunctions.instance.LastSelectedObject is not null
        : Quiz.IsQuestionSubmitted() && !Quiz.IsQuestionSubmittedIncorrect();

    private static float SubmitOrNextHeight => OffersSubmitOrNext ? QuizBlockTemplate.ButtonHeight : 0;

    private static float ShowAndTryHeight => Quiz.IsQuestionSubmittedIncorrect() ? QuizBlockTemplate.ButtonHeight : 0;

    public override void DetermineActiveState(bool force = false)
    {
        if (!Quiz.IsQuizActive())
        {
            SetOn(false, force);
            return;
        }

        Info.UpdateText();
        if (OffersSubmitOrNext)
        {
            submitOrNextButton.text!.Owner.Require<UITextCS>().SetTextID(Quiz.IsAskingQuestion() ? "submit" : "next");
        }

        Enter(new QuizBlockState(this), force, skipIfSame: false);
    }

    public override void UpdateFromSelectionChange()
    {
        Quiz.FollowSelection();
        base.UpdateFromSelectionChange();
    }

    /// <summary>The verdict may hold a word in a colour of its own, which is part of its text.</summary>
    public override void UpdateColors(string theme)
    {
        base.UpdateColors(theme);
        if (Quiz.IsQuizActive())
        {
            Info.UpdateText();
        }
    }

    /// <summary>A phone on its side has room for fewer of the answers that were missed.</summary>
    public override void FitToLowBox() => DetermineActiveState();

    public override float GetDesiredHeight() => IsOn() ? Info.GetDesiredHeight() + SubmitOrNextHeight + ShowAndTryHeight : 0;

    public void submitOrNextButtonPressed()
    {
        if (Quiz.IsAskingQuestion())
        {
            Press("Submit", Quiz.SubmitAnswer);
        }
        else
        {
            Press("Next", Quiz.GoToNextQuestion);
        }
    }

    public void tryAgainOrNextButtonPressed() => Press("Try again", Quiz.RetryQuestion);

    public void showAnswerButtonPressed() => Press("Show answer", Quiz.GiveUpAndSelectCorrectAnswer);

    private void Press(string name, Action act)
    {
        if (Quiz.IsQuizActive() && Clock.Time - lastPress >= PressPause)
        {
            lastPress = Clock.Time;
            KestruneAnalyticsWrapper.doEventHit(Category, name);
            act();
        }
    }

    /// <summary>Each row eases to the height that the quiz asks for now.</summary>
    private sealed class QuizBlockState(QuizBlockControl control) : InfoBoxSectionState(control)
    {
        private QuizBlockControl Block { get; } = control;

        protected override void AddCurves(ClipPlayer clip)
        {
            Ease(Block.Info.Owner.Require<LayoutElement>(), Block.Info.GetDesiredHeight());
            Ease(Block.SubmitOrNextRow, SubmitOrNextHeight);
            Ease(Block.ShowAndTryRow, ShowAndTryHeight);

            void Ease(LayoutElement row, float height) =>
                clip.EaseTo(row, CanvasProperties.PreferredHeight, height, defaultAnimationSpeed);
        }
    }
}
