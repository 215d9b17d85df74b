using Orvalis.Anatomy;
using Orvalis.InfoPanel;

namespace Orvalis.Views;

/// <summary>Runs the quiz of a view: its questions in a shuffled order, three tries for each, and the score at the end.</summary>
public sealed class QuizManager
{
    private const int Tries = 3;

    /// <summary>Who sees less of an answer than the rest looks for it in vain.</summary>
    private const float MostHidden = 5f / 6;

    private readonly List<string> missedIDs = [];
    private int m_questionIdx = -1;
    private int m_remainingTries;
    private int m_correctQuestions;
    private List<QuizQuestionJSON> questions = [];
    private int[] m_randomQuestionOrder = [];

    static QuizManager() => World.Cleared += () => (Instance, doneLoading) = (new(), false);

    public static QuizManager Instance { get; private set; } = new();

    public static bool doneLoading { get; private set; }

    public QuizState m_quizState { get; private set; } = QuizState.NoCurrentQuiz;

    public int m_totalQuestions => questions.Count;

    /// <summary>The ID of what was handed in last. The selection may have moved on since.</summary>
    public string SubmittedID { get; private set; } = "";

    /// <summary>The ID of the answer that the verdict speaks of: the one that was found, or what was shown.</summary>
    public string AnswerID { get; private set; } = "";

    /// <summary>The answers that had to be shown, in the order in which they were asked.</summary>
    public IReadOnlyList<string> MissedIDs => missedIDs;

    /// <summary>False once the user has clicked on from it, or has hidden it.</summary>
    public bool IsAnswerSelected => KestruneSceneManager.instance.GetStructureByID(AnswerID) is { } answer
        && Selection.SelectedObjects.Any(selected =>
            selected.IsWithin(answer) && UtilityFunctions.findGroupVisibility(selected) != UtilityFunctions.Hidden);

    /// <summary>Something has been handed in, be it before the quiz was left.</summary>
    public bool HasAnswers => SubmittedID != "";

    /// <summary>For the view's record; empty without a quiz.</summary>
    public string ProgressAsText => !IsQuizActive() ? "" : new QuizProgress(
        m_randomQuestionOrder, m_questionIdx, m_correctQuestions, m_remainingTries, m_quizState, SubmittedID, AnswerID,
        [.. missedIDs], StateScript.OnScreen()).ToText();

    private static SelectionFunctions Selection => SelectionFunctions.instance;

    public static void Initialize()
    {
        ViewManager.instance.onPrepareForNewView += Instance.OnPrepareForNewView;
        ViewManager.instance.onFinishLaunchQuickview += Instance.OnFinishLaunchQuickview;
        doneLoading = true;
    }

    /// <summary>A single cycle, so that no question is asked at the place at which it is listed.</summary>
    public static int[] RandomizeQuestions(int count, Random random)
    {
        int[] order = [.. Enumerable.Range(0, count)];
        for (int k = count - 1; k > 0; k--)
        {
            int j = random.Next(k);
            (order[j], order[k]) = (order[k], order[j]);
        }

        return order;
    }

    public static string ScoreBand(int correct, int total) => MathF.Round((float)correct / total * 100) switch
    {
        <= 50 => "Scored <= 50%",
        < 75 => "Scored between 50% and 75%",
        < 90 => "Scored between 75% and 90%",
        _ => "Scored >= 90%",
    };

    public bool IsQuizActive() => m_quizState != QuizState.NoCurrentQuiz;

    public bool IsAskingQuestion() => m_quizState == QuizState.AskingQuestion;

    public bool IsQuestionSubmitted() => IsQuizActive() && !IsAskingQuestion() && !IsShowingResults();

    public bool IsQuestionSubmittedIncorrect() => m_quizState == QuizState.AnswerSubmittedIncorrect;

    public bool IsQuestionSubmittedOutOfTries() => m_quizState == QuizState.AnswerSubmittedOutOfTries;

    public bool IsShowingResults() => m_quizState == QuizState.ShowingQuizResults;

    public int TriesRemaining() => m_remainingTries;

    public int GetNumberOfCorrectQuestions() => m_correctQuestions;

    public int QuestionNumber() => m_questionIdx + 1;

    /// <summary>None once the last one has been answered.</summary>
    public QuizQuestionJSON? GetCurrentQuestion() =>
        IsQuizActive() && !IsShowingResults() ? questions[m_randomQuestionOrder[m_questionIdx]] : null;

    /// <summary>One that was left goes on where it was.</summary>
    public void StartQuiz()
    {
        if (ViewManager.instance.GetCurrentActiveView()?.GetAllQuizQuestions() is not { } asked)
        {
            return;
        }

        Selection.deselectAll(ContentBoxMode.Placeholder);
        (questions, m_questionIdx, m_correctQuestions, SubmittedID) = (asked, 0, 0, "");
        missedIDs.Clear();
        if (QuizProgress.Read(ViewSettings.GetStringValue(ViewSettings.QUIZ_PROGRESS), asked.Count) is { } progress)
        {
            GoOn(progress);
        }
        else
        {
            m_randomQuestionOrder = RandomizeQuestions(asked.Count, Random.Shared);
            InitCurrQuestion();
        }

        TopHeaderControl.instance?.DetermineActiveState();
        InfoBoxPositioner.instance?.BringBack();
    }

    public void SubmitAnswer()
    {
        if (!IsAskingQuestion() || Selection.SelectedObjects is not [var answer, ..])
        {
            return;
        }

        SubmittedID = UtilityFunctions.getID(answer);
        if (IsAmong(CorrectAnswers(), answer))
        {
            (m_correctQuestions, m_remainingTries, AnswerID) = (m_correctQuestions + 1, 0, SubmittedID);
            Enter(QuizState.AnswerSubmittedCorrect);
        }
        else if (--m_remainingTries > 0)
        {
            Enter(QuizState.AnswerSubmittedIncorrect);
        }
        else
        {
            SelectCorrectAnswer();
            Enter(QuizState.AnswerSubmittedOutOfTries);
        }
    }

    public void RetryQuestion()
    {
        if (IsQuestionSubmittedIncorrect())
        {
            Enter(QuizState.AskingQuestion);
        }
    }

    /// <summary>Whoever picks another structure after a wrong answer is trying again.</summary>
    public void FollowSelection()
    {
        if (m_remainingTries > 0 && Selection.SelectedObjects is [var picked, ..]
            && UtilityFunctions.getID(picked) != SubmittedID)
        {
            RetryQuestion();
        }
    }

    public void GiveUpAndSelectCorrectAnswer()
    {
        if (IsQuestionSubmittedIncorrect())
        {
            SelectCorrectAnswer();
            Enter(QuizState.ShowAnswerPressed);
        }
    }

    public void GoToNextQuestion()
    {
        if (!IsQuestionSubmitted())
        {
            return;
        }

        if (++m_questionIdx < m_totalQuestions)
        {
            InitCurrQuestion();
            return;
        }

        string band = ScoreBand(m_correctQuestions, m_totalQuestions);
        KestruneAnalyticsWrapper.doEventHit("Quiz Controls", "Quiz: Completed with score", band);
        Selection.deselectAll(ContentBoxMode.Placeholder);
        Enter(QuizState.ShowingQuizResults);
    }

    public void ExitQuiz()
    {
        (m_quizState, m_questionIdx, m_correctQuestions) = (QuizState.NoCurrentQuiz, 0, 0);
        Selection.deselectAll(ContentBoxMode.Placeholder, force: true);
        InfoBox.instance?.UpdateSectionStates(false);
    }

    private void OnPrepareForNewView()
    {
        if (IsQuizActive())
        {
            ExitQuiz();
        }
    }

    private IEnumerator OnFinishLaunchQuickview(bool isSubview, bool isFirstViewLoaded)
    {
        StartQuiz();
        yield break;
    }

    /// <summary>Every question starts from the view as it was made, whatever has been cut away for the last one.</summary>
    private void InitCurrQuestion()
    {
        m_remainingTries = Tries;
        string script = ViewManager.instance.GetCurrentActiveView()?.GetTimeline() ?? "";
        if (m_questionIdx > 0 && CorrectAnswers().Exists(Framing.IsInSight))
        {
            script = StateScript.FromNearBy(script);
        }

        // The launch has just played the script for the first question, and the camera is on its way.
        if (!ViewManager.instance.CurrentlyLoadingView())
        {
            TimelineManagerFunctions.instance.initTimeline(StateScript.ForBodyNow(script));
        }

        HistoryManager.instance.TrackHistoryFromView(script);
        Enter(QuizState.AskingQuestion);
    }

    private void GoOn(QuizProgress progress)
    {
        (m_randomQuestionOrder, m_questionIdx, m_correctQuestions) = (progress.Order, progress.Question, progress.Correct);
        if (progress.State != QuizState.ShowingQuizResults)
        {
            // A reset still leads to the question as it was asked.
            InitCurrQuestion();
            ViewManager.instance.GetCurrentActiveView()!
                .AddCustomDataKeyVal(ViewSettings.PREPARED_TIMELINE, HistoryManager.instance.OpeningScript);
            TimelineManagerFunctions.instance.initTimeline(StateScript.ForBodyNow(progress.Script));
            HistoryManager.instance.TrackHistoryFromView(progress.Script);
        }

        missedIDs.Clear();
        missedIDs.AddRange(progress.MissedIDs);
        (m_remainingTries, SubmittedID, AnswerID) = (progress.Tries, progress.SubmittedID, progress.AnswerID);
        Enter(progress.State);
    }

    // Of a valve in parts every part is an answer, and so is the valve, which a tap can pick as a whole.
    private static bool IsAmong(List<SceneObject> answers, SceneObject picked) => answers.Contains(picked)
        || (picked.Children.Count > 0 && picked.Children.All(part => IsAmong(answers, VisibilityFunctions.CopyInUse(part))));

    private List<SceneObject> CorrectAnswers() =>
    [
        .. ContentfulReferenceLinkJSON.EntryIDs(GetCurrentQuestion()?.GetAnswers())
            .Select(StructureManager.GetStructureSceneObject).OfType<SceneObject>()
            .Where(answer =>
                !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(UtilityFunctions.getID(answer)))
            .Select(VisibilityFunctions.CopyInUse),
    ];

    private void SelectCorrectAnswer()
    {
        List<SceneObject> answers = CorrectAnswers();
        using (Selection.BeginChange())
        {
            Selection.deselectAll();
            BringToLight(answers);
            answers.ForEach(answer => Selection.selectObject(answer, ContentBoxMode.BubbledUp));
        }

        (m_remainingTries, AnswerID) = (0, answers is [_, ..] ? UtilityFunctions.getID(AskedFor(answers)) : "");
        if (AnswerID != "")
        {
            missedIDs.Add(AnswerID);
        }
    }

    /// <summary>
    /// A deep muscle that is highlighted below others would show at its tendons at most. It is a step also where nothing hides the
    /// answer, or who comes back to the question would find his guess selected.
    /// </summary>
    private static void BringToLight(List<SceneObject> answers)
    {
        string[] ids = [.. answers.Select(UtilityFunctions.getID)];
        Cover.Lift(ids, [], []);
        (string[] toFade, string[] toHide) = Cover.Before(answers, MostHidden);
        string[] cover = [.. toFade, .. toHide];
        Cover.Lift(ids, cover, []);
        string shown = string.Join('|', ids);
        HistoryManager.instance.RecordEvent(toSelect: shown, toFade: string.Join('|', cover), toShow: shown, isDeselectAll: true);
    }

    // What a question names may have parts that the quiz leaves out.
    private SceneObject AskedFor(List<SceneObject> answers) =>
        KestruneSceneManager.instance.GetStructureByID(GetCurrentQuestion()?.NamedID) is { } named && answers[0].IsWithin(named)
            ? named
            : WholeOf(answers[0], answers);

    // Of a valve in parts every part is an answer, but the valve is what was asked for, and not its first cusp.
    private static SceneObject WholeOf(SceneObject part, List<SceneObject> answers) =>
        part.Parent is { } group && GUIFunctions.IsWhollySelected(group) && answers.Count(answer => answer.IsWithin(group)) > 1
            ? WholeOf(group, answers)
            : part;

    private void Enter(QuizState state)
    {
        m_quizState = state;
        QuizBlockControl.instance?.DetermineActiveState();
        VisibilityButtonsControl.instance?.DetermineActiveState();
        ViewNavigationController.UpdateViewNavigatorData();
    }
}
