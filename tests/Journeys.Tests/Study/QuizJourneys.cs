using static Journeys.Tests.Study.Student;

namespace Journeys.Tests.Study;

/// <summary>Being asked, being wrong, and leaving half way.</summary>
public sealed class QuizJourneys
{
    private static string Prompt => QuizBlock.Info.promptText.Value;

    private static SceneObject Answer => Quiz.GetCurrentQuestion()!.GetAnswers()!
        .Select(link => StructureManager.GetStructureSceneObject(link.getLinkEntryID()!)!)
        .First(answer => !GenderController.instance.IsObjectsGenderMismatchedWithCurrentGender(UtilityFunctions.getID(answer)));

    [Theory]
    [InlineData(false, "large")]
    [InlineData(true, "medium")]
    public void Two_of_four_with_a_retry_a_shown_answer_and_three_misses(bool onPhone, string textSize) => Journey.Run(user =>
    {
        UniversalAppMaster.SetFontSize(textSize);
        QuickviewJSON quiz = CopyOf("quiz_skeleton");
        quiz.fields.quizQuestions = quiz.fields.quizQuestions![..4];
        user.Launch(quiz);
        user.Settle();
        string suffix = onPhone ? "-phone" : "";
        Assert.NotEqual(quiz.GetQuizQuestion(0)!.GetText(), Prompt);
        Assert.Equal(0, QuizBlock.SubmitOrNextRow.PreferredHeight);
        user.Press(Key.Escape);
        user.Settle();
        Assert.True(MainMenuScreen.instance.IsOpen());
        MainMenuScreen.instance.AnimateOut();
        user.Settle();

        Submit(user, Answer);
        Assert.StartsWith("Correct! You selected:", Prompt);
        user.Click(QuizBlock.submitOrNextButton.Owner);
        Assert.Empty(Model.SelectedIDs());

        Submit(user, user.Structure("000796"));
        user.CheckInEveryLanguage("quiz-wrong" + suffix);
        Assert.Equal("Not quite. You selected: " + StructureManager.GetStructureName("000796"), Prompt);
        user.Click(QuizBlock.tryAgainButton.Owner);
        Assert.Equal($"Question 2 of 4{(onPhone ? "\n" : " · ")}Attempts left: 2", QuizBlock.Info.feedbackText.Value);
        user.CheckInEveryLanguage("quiz-asking" + suffix);
        Submit(user, Answer);
        user.Click(QuizBlock.submitOrNextButton.Owner);

        // The answer has been cut away, and must come back when it is shown.
        VisibilityFunctions.instance.hideObjectByID(UtilityFunctions.getID(Answer));
        Submit(user, user.Structure("000796"));
        user.Click(QuizBlock.showAnswerButton.Owner);
        AssertAnswerIsShown();
        string shown = StructureManager.GetStructureNameWithoutSide(UtilityFunctions.getID(Answer))!;
        Pick(user, user.Structure("000796"));
        Assert.Equal("The answer was: " + shown, Prompt);
        user.Click(QuizBlock.submitOrNextButton.Owner);

        // Picking another structure is as good as "Try again".
        foreach (string wrong in (string[])["000796", "000797", "000796"])
        {
            Submit(user, user.Structure(wrong));
        }

        Assert.True(Quiz.IsQuestionSubmittedOutOfTries());
        AssertAnswerIsShown();
        user.CheckInEveryLanguage("quiz-out-of-tries" + suffix);
        user.Click(QuizBlock.submitOrNextButton.Owner);
        Assert.Equal("You got 2 out of 4 questions correct!", Prompt);
        Assert.StartsWith($"Worth another look:\n• {shown}\n• ", QuizBlock.Info.feedbackText.Value);
        Assert.Equal(2, Quiz.MissedIDs.Count);
        user.CheckInEveryLanguage("quiz-results" + suffix);
        Assert.Contains(user.Logged, line => line.Contains("Scored <= 50%"));

        // The next run is marked for itself.
        user.Launch(quiz);
        user.Settle();
        while (Quiz.IsAskingQuestion())
        {
            Submit(user, Answer);
            user.Click(QuizBlock.submitOrNextButton.Owner);
        }

        Assert.Empty(Quiz.MissedIDs);
    }, new StartOptions { Phone = onPhone });

    [Fact]
    public void Who_picks_a_valve_as_a_whole_has_found_it() => Journey.Run(user =>
    {
        user.Visit("quiz_heart_inside");
        while (!Answer.Parent!.Name.StartsWith("Aortic valve", StringComparison.Ordinal))
        {
            Submit(user, user.Structure("000705"));
            user.Click(QuizBlock.showAnswerButton.Owner);
            user.Click(QuizBlock.submitOrNextButton.Owner);
        }

        // As a tap does while P is held. All of the heart holds the answer too, but is none.
        SceneObject valve = Answer.Parent;
        SelectionFunctions.instance.selectParent(valve.Parent!);
        Quiz.SubmitAnswer();
        Assert.StartsWith("Not quite.", Prompt);
        SelectionFunctions.instance.deselectAll();
        Quiz.RetryQuestion();
        SelectionFunctions.instance.selectParent(valve);
        Quiz.SubmitAnswer();
        Assert.Equal("Correct! You selected: Aortic valve", Prompt);
    });

    [Fact]
    public void Left_at_any_moment_a_quiz_leaves_the_next_view_whole_and_goes_on_where_it_was() => Journey.Run(user =>
    {
        // The questions come in any order, and none is about the axis.
        const string Axis = "400306";
        user.Visit("knee_joint");
        Action assertWhole = SeriesUser.Remember();
        Action[] steps =
        [
            () => user.Choose(Axis), () => user.Press(Key.H), Quiz.SubmitAnswer, Quiz.GiveUpAndSelectCorrectAnswer,
            Quiz.GoToNextQuestion,
        ];
        (int Question, int Tries)[] left = [(1, 3), (1, 3), (1, 3), (1, 2), (1, 0), (2, 3)];
        for (int count = 0; count <= steps.Length; count++)
        {
            user.Visit("quiz_skeleton");
            Array.ForEach(steps[..count], step => step());
            if (count == 2)
            {
                // As an opened link does.
                Quiz.ExitQuiz();
            }

            user.Visit("knee_joint");
            assertWhole();
            Assert.False(Quiz.IsQuizActive());
            Assert.Equal(0, QuizBlock.Owner.Rect.Height);

            SeriesUser.Navigation.GoToPreviousView();
            user.Settle();
            Assert.Equal(left[count], (Quiz.QuestionNumber(), Quiz.TriesRemaining()));
            Assert.Equal(count is >= 2 and <= 4, Model.Looks.IsHidden(user.Structure(Axis)));
        }
    });

    [Fact]
    public void A_muscle_below_others_is_brought_to_light_when_it_is_the_answer_and_one_in_plain_sight_changes_nothing() => Journey.Run(user =>
    {
        user.Visit("quiz_forearm_flexors");
        Dictionary<string, int> faded = [];
        static int CountFaded() =>
            KestruneSceneManager.instance.GetAllRenderers().Count(part => Model.Looks.IsFaded(part.Owner));
        while (Quiz.IsAskingQuestion())
        {
            (SceneObject answer, bool namesIt) = (Answer, Quiz.GetCurrentQuestion()!.AsksByName);
            Submit(user, user.Structure("000796"));
            user.Click(QuizBlock.showAnswerButton.Owner);
            faded.Add(answer.Name, CountFaded());
            Assert.False(Model.Looks.IsFaded(answer));
            string named = $"The answer was: {StructureManager.GetStructureNameWithoutSide(Quiz.AnswerID)}\n";
            Assert.Equal((namesIt ? "" : named) + "Select “Next” to continue.", QuizBlock.Info.feedbackText.Value);
            if (CountFaded() > 0)
            {
                user.Click(MainMenuScreen.instance.bottomBar.undoButton!.Owner);
                Assert.Equal(0, CountFaded());
            }

            user.Click(QuizBlock.submitOrNextButton.Owner);
        }

        Assert.Equal("Flexor digitorum profundus, L", Assert.Single(faded, answer => answer.Value > 0).Key.Split('#')[0]);
    });

    [Theory]
    [InlineData("quiz_heart_inside", "000705", "Pulmonary valve", "Aortic valve", "Sinuatrial node (SA node)")]
    [InlineData("quiz_arm_muscles", "000796", "Deltoid", "Biceps brachii")]
    public void What_is_worth_another_look_is_what_was_asked_for_and_not_its_first_part(
        string quiz, string wrongID, params string[] whole) => Journey.Run(user =>
    {
        user.Visit(quiz);
        while (Quiz.IsAskingQuestion())
        {
            Submit(user, user.Structure(wrongID));
            user.Click(QuizBlock.showAnswerButton.Owner);
            Assert.StartsWith("The correct answer is now", Prompt);
            user.Click(QuizBlock.submitOrNextButton.Owner);
        }

        Assert.Superset(
            whole.ToHashSet(),
            Quiz.MissedIDs.Select(id => StructureManager.GetStructureNameWithoutSide(id)!).ToHashSet());
    });

    [Fact]
    public void After_the_longest_quiz_all_that_was_missed_is_named_also_in_large_text() => Journey.Run(user =>
    {
        MissAllOfTheLongest(user);
        user.Keep("quiz-all-missed");
        Assert.InRange(Quiz.MissedIDs.Count, 12, 13);
        Assert.All(Quiz.MissedIDs, id => Assert.Contains(StructureManager.GetStructureNameWithoutSide(id)!, QuizBlock.Info.feedbackText.Value));
        Legibility.AssertWhole(BoxUser.Box.tab.Owner, "all missed", TopHeaderControl.instance!.textObject.Value);
    });

    [Fact]
    public void A_phone_names_all_of_them_and_scrolls_to_the_last_also_when_it_is_turned() => Journey.Run(user =>
    {
        MissAllOfTheLongest(user);
        foreach ((int width, int height) in new[] { (420, 790), (854, 480), (420, 790) })
        {
            user.Resize(width, height);
            user.Settle();
            user.Keep($"quiz-missed-{width}");
            QuizInfoControl info = QuizBlock.Info;
            Assert.All(Quiz.MissedIDs, id => Assert.Contains(StructureManager.GetStructureNameWithoutSide(id)!, info.feedbackText.Value));
            Assert.Equal(1, info.List.VerticalNormalizedPosition, 0.01f);

            Rect box = BoxUser.PanelOnScreen;
            user.Drag(box.Center, box.Center + new Vector2(0, 1000));
            user.Settle();
            user.Keep($"quiz-missed-{width}-end");
            Assert.True(info.feedbackText.Owner.Rect.ScreenRect.Y >= BoxUser.PanelOnScreen.Y, $"{width} wide");
        }
    }, new StartOptions { Phone = true });

    [Fact]
    public void A_cut_too_many_is_undone_without_costing_an_attempt() => Journey.Run(user =>
    {
        user.Visit("quiz_skeleton");
        string question = Prompt;
        user.Choose(UtilityFunctions.getID(Answer));
        user.Press(Key.H);
        user.Click(MainMenuScreen.instance.bottomBar.undoButton!.Owner);
        Assert.Equal((question, 3, false), (Prompt, Quiz.TriesRemaining(), Model.Looks.IsHidden(Answer)));

        user.Click(QuizBlock.submitOrNextButton.Owner);
        Assert.StartsWith("Correct!", Prompt);
        user.Click(QuizBlock.submitOrNextButton.Owner);
        Assert.False(Model.History.ShouldUndoBeAvailable());

        // Who has flown through the body gets back to where the question was asked.
        question = Prompt;
        float distance = ObjectInspectionCamera.instance.DistanceFromPivot;
        user.Choose(UtilityFunctions.getID(Answer));
        user.Press(Key.H);
        ObjectInspectionCamera.instance.UpdateCamera(-1);
        user.Click(MainMenuScreen.instance.bottomBar.refreshButton!.Owner);
        user.Settle();
        Assert.Equal((question, 3, false), (Prompt, Quiz.TriesRemaining(), Model.Looks.IsHidden(Answer)));
        Assert.Equal(distance, ObjectInspectionCamera.instance.DistanceFromPivot, 0.01f);
    });

    private static void Pick(User user, SceneObject structure)
    {
        BoxUser.Choose(UtilityFunctions.getID(structure));
        user.Settle();
    }

    private static void MissAllOfTheLongest(User user)
    {
        UniversalAppMaster.SetFontSize("large");
        user.Visit("quiz_skeleton");
        for (int question = 0; question < 13; question++)
        {
            user.Choose("000796");
            Quiz.SubmitAnswer();
            Quiz.GiveUpAndSelectCorrectAnswer();
            Quiz.GoToNextQuestion();
        }

        user.Settle();
    }

    private static void Submit(User user, SceneObject structure)
    {
        Pick(user, structure);
        user.Click(QuizBlock.submitOrNextButton.Owner);
    }

    private static void AssertAnswerIsShown()
    {
        Assert.Contains(Answer, SelectionFunctions.instance.SelectedObjects);
        Assert.DoesNotContain("000796", Model.SelectedIDs());
        Assert.Equal(UtilityFunctions.Shown, UtilityFunctions.findGroupVisibility(Answer));
    }
}
