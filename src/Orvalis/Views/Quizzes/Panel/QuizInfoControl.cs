/*
 * Turns the state of the quiz into two texts, a prompt and a feedback line, and lays them out in a
 * scrolling list. UpdateText picks the words and the tone for the state, and Show sets, sizes and
 * places them. The height that GetDesiredHeight reports comes from the rectangles Show has just
 * placed, so UpdateText must run before the height is read.
 */
using Orvalis.Anatomy;
using Orvalis.InfoPanel;

namespace Orvalis.Views;

/// <summary>The words of a quiz: the question, the verdict or the score, and a line about what comes next.</summary>
public sealed class QuizInfoControl : Component
{
    /// <summary>
    /// The unit of the vertical gaps; TextHeight and the two Place calls in Show must agree on its
    /// multiples.
    /// </summary>
    private const float desiredSpacing = 15;

    /// <summary>A long question is set smaller, but stays large enough for its colours to be read.</summary>
    private const float LeastPromptSize = 32;

    private static readonly Tone QuestionTone = new("quiz_question_text", "quiz_question_text_2");
    private static readonly Tone CorrectTone = new("quiz_correct_text", "quiz_correct_text_2");
    private static readonly Tone WrongTone = new("quiz_incorrect_text", "quiz_incorrect_text_2");

    public required KestruneTextCS promptText { get; init; }

    public required KestruneTextCS feedbackText { get; init; }

    /// <summary>A score with much to review may be longer than the box of a phone.</summary>
    public required ScrollView List { get; init; }

    /// <summary>The place of both texts in the list.</summary>
    public required LayoutElement TextArea { get; init; }

    /// <summary>
    /// What the header leaves of the box's greatest height; the info box must exist by now.
    /// </summary>
    private static float Room => InfoBox.instance!.maxHeight - Sizes.HeaderHeight;

    /// <summary>
    /// The 3.5 units are 1.25 above the prompt, 1 between the texts and 1.25 below: 18.75 + 15 +
    /// 18.75 = 52.5.
    /// </summary>
    private float TextHeight => 3.5f * desiredSpacing + promptText.Rect.Height + feedbackText.Rect.Height;

    private static QuizManager Quiz => QuizManager.Instance;

    /// <summary>
    /// Goes through NameOf, which keeps the side, whereas the names of answers leave it out.
    /// </summary>
    private static string SubmittedName => NameOf(Quiz.SubmittedID);

    /// <summary>Takes the verdict's place when what is highlighted is no longer the answer.</summary>
    private static string? AnswerNamed => Quiz.IsAnswerSelected || Quiz.AnswerID == "" ? null : NamedAnswer;

    private static string NamedAnswer => $"{Say("quiz_answer_was")} {NameOfAnswer(Quiz.AnswerID)}";

    private static string AnswerShown =>
        AnswerNamed ?? Say("quiz_show_answer_1") + Coloured(QuestionTone, "quiz_show_answer_2") + Say("quiz_show_answer_3");

    /// <summary>Who was asked which muscle it is, and not where one lies, wants to know its name as well.</summary>
    private static string AfterAnswerShown =>
        (AnswerNamed is null && Quiz.AnswerID != "" && Quiz.GetCurrentQuestion() is { AsksByName: false } ? NamedAnswer + "\n" : "")
        + Say("pleasemoveontonextquestion");

    /// <summary>
    /// Expects channels from 0 to 1 and drops the fraction: 0.5 gives 127.5, then 127, then "7F".
    /// Above 1 a channel could take three digits and break the colour tag. Alpha is left out.
    /// </summary>
    public static string RGBToHex(Color color) =>
        $"{(int)(color.R * 255):X2}{(int)(color.G * 255):X2}{(int)(color.B * 255):X2}";

    /// <summary>
    /// For 7 of 10 the numbers run 7, 10, but 10, 7 in Japanese and Chinese, where the total comes
    /// first. Italian has a wording of its own for exactly one correct answer.
    /// </summary>
    public static string ResultText(int correct, int total)
    {
        string language = LocalizationManager.Language;
        (int first, int second) = language is Languages.Japanese or Languages.Chinese ? (total, correct) : (correct, total);
        string outOf = language == "it" && correct == 1 ? Say("quizoutof_singlular") : Say("quizoutof");
        return $"{Say("quizyougot")} {first} {outOf} {second} {Say("quizquestionscorrect")}{Say("exclamationpoint")}";
    }

    public void UpdateText()
    {
        // A state without a case, such as NoCurrentQuiz, leaves the last texts standing.
        switch (Quiz.m_quizState)
        {
            case QuizState.AskingQuestion:
                // The question is there in this state, since GetCurrentQuestion gives null only
                // without a quiz or at the results. The separator is replaced before the numbers
                // are filled in.
                Show(QuestionTone, Quiz.GetCurrentQuestion()!.GetText(), Say("quiz_attempts")
                    .Replace(" · ", UniversalAppMaster.IsIPhone() ? "\n" : " · ")
                    .Replace("|x", Numbers.Format(Quiz.TriesRemaining()))
                    .Replace("|y", Numbers.Format(Quiz.QuestionNumber()))
                    .Replace("|z", Numbers.Format(Quiz.m_totalQuestions)));
                break;
            case QuizState.AnswerSubmittedCorrect:
                Show(CorrectTone, AnswerNamed ?? $"{Say("quiz_correct")} {SubmittedName}",
                    Say("pleasemoveontonextquestion"));
                break;
            case QuizState.AnswerSubmittedIncorrect:
                Show(WrongTone, $"{Say("quiz_incorrect_selected")} {SubmittedName}", Say("pleasetryagainorshowanswer"));
                break;
            case QuizState.ShowAnswerPressed:
                Show(Tone.Ink, AnswerShown, AfterAnswerShown);
                break;
            case QuizState.AnswerSubmittedOutOfTries:
                Show(Tone.Ink, $"{Coloured(WrongTone, "quiz_incorrect_no_attempts")}\n{AnswerShown}", AfterAnswerShown);
                break;
            case QuizState.ShowingQuizResults:
                // Distinct works on names without a side, so a left and a right structure of the
                // same name are listed once.
                Show(QuestionTone, ResultText(Quiz.GetNumberOfCorrectQuestions(), Quiz.m_totalQuestions),
                    Missed([.. Quiz.MissedIDs.Select(NameOfAnswer).Distinct()]));
                break;
        }
    }

    /// <summary>
    /// Only the results are held to the room in the box: a text of 600 in a room of 400 gives 400,
    /// and the list scrolls. Other states ask for their full height.
    /// </summary>
    public float GetDesiredHeight() => Quiz.m_quizState == QuizState.ShowingQuizResults ? Math.Min(Room, TextHeight) : TextHeight;

    private static string Say(string key) => LocalizationManager.Text(key);

    private static string NameOf(string id) => StructureManager.GetStructureName(guiMenu.ConvertSpecialIDToNormal(id)) ?? "";

    /// <summary>It counts on both sides.</summary>
    private static string NameOfAnswer(string id) =>
        StructureManager.GetStructureNameWithoutSide(guiMenu.ConvertSpecialIDToNormal(id)) ?? "";

    /// <summary>What to go over again; nothing after a faultless run.</summary>
    private static string Missed(string[] names) => names.Length == 0 ? "" : string.Join("\n• ", names.Prepend(Say("quiz_to_review")));

    /// <summary>
    /// The colour is written into the text for the theme of the moment, so after a change of theme
    /// the text has to be built again.
    /// </summary>
    private static string Coloured(Tone tone, string key) =>
        $"<color=#{RGBToHex(tone.ColorFor(Theme.Current))}>{Say(key)}</color>";

    /// <summary>
    /// Measures the text at the given width and rounds up, so 40.2 becomes 41; an empty text takes
    /// no height, though the gaps around it remain.
    /// </summary>
    private static void Place(Text text, float top, float width) => text.Rect.Place(
        Vector2.UnitY, new Vector2(Space.Large, -top),
        new Vector2(width, text.Value == "" ? 0 : MathF.Ceiling(text.HeightAt(width))));

    /// <summary>
    /// The order matters: the font is fitted to the new words, the prompt's height follows from
    /// that font, and the feedback's top follows from that height.
    /// </summary>
    private void Show(Tone tone, string prompt, string feedback)
    {
        float width = InfoBox.SectionWidth - 2 * Space.Large;
        promptText.Toned(tone).Value = prompt;
        promptText.FitFontSize(TextStyle.QuizPrompt.Size, LeastPromptSize, width, lines: UniversalAppMaster.IsIPhone() ? 2 : 3);
        Place(promptText, 1.25f * desiredSpacing, width);

        feedbackText.Value = feedback;
        feedbackText.Alignment = Quiz.IsAskingQuestion() ? Alignment.LowerRight : Alignment.LowerLeft;
        // The prompt's 1.25 units on top plus one unit between the texts.
        Place(feedbackText, 2.25f * desiredSpacing + promptText.Rect.Height, width);

        TextArea.Sized(height: TextHeight);
        // True only for results that exceed the room, as in other states both heights are the
        // same.
        List.AllowScrolling(TextHeight > GetDesiredHeight());
        // Movement left from the previous text would carry the list away from the top, where the
        // new one has to start.
        List.StopMovement();
        List.Content.AnchoredPosition = Vector2.Zero;
    }
}
