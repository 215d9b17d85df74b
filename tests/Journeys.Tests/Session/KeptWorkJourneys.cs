/*
 * Leaves notes, drawings and half a quiz behind, by another view or by a new start, and checks
 * that they come back. Tests with two starts give both the same data folder, which carries the
 * session across. Most checks compare Trail(), the views behind the arrows with the current one in
 * brackets, and Notes, the text on the screen. A view without work may fall out of the trail when
 * another is visited, and one with work may not.
 */
using static Journeys.Tests.Views.Model;
using static Journeys.Tests.Views.SeriesUser;

namespace Journeys.Tests.Session;

/// <summary>What somebody has made is there again, whichever way he left it.</summary>
public sealed class KeptWorkJourneys
{
    /// <summary>As the program stored the view on the screen before it kept those behind the arrows.</summary>
    private const string OlderSession = """
        {"quickview":{"sys":{"id":"view_heart"},"fields":{"id":"heart","name":"Heart and great vessels","nameLink":"view_heart",
        "system":"circulatory","scene":"default","gender":"female","timeline":"{0|1|cameraMove|0.086|2.297|-0.121|-15|5|6.869}
        {0||enableRender|~000697}{0||enableRender|~000705}{0||select|~000697}","viewSettings":{"sys":{"id":"hwuWbPu1RYe14Q67lKXbb"}},
        "customData":"{\"resetGAL\":\"true\"}",
        "notepadData":"{\"rectSizeX\":640,\"rectSizeY\":560,\"rectPosX\":908,\"rectPosY\":498,\"inputTextJSON\":\"<b>left</b> heart\"}"}},
        "animatedScenePlaying":false,"animatedSceneTime":"0"}
        """;

    /// <summary>
    /// Adds the text once for each note box found, so no box gives an empty string and a second box
    /// would double the text and fail the comparison.
    /// </summary>
    private static string Notes => string.Join(' ', World.FindAll<NotepadBox>().Select(_ => Pen.StyledNote));

    /// <summary>
    /// Each case names a way to start and the trail expected after it. Only "--view" puts a new
    /// view after the heart; the others end on the heart itself.
    /// </summary>
    [Theory]
    [InlineData("--link", "human_body [heart]")]
    [InlineData("--view", "human_body heart [knee_joint]")]
    [InlineData("newer version", "human_body [heart]")]
    [InlineData("first introduction", "human_body [heart]")]
    public void The_last_session_outlives_a_start_that_leads_elsewhere(string start, string trail)
    {
        using var home = new ScratchFolder();
        // The second start copies these options and adds only a view or a link, so it reads what
        // the first one wrote.
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunUsualStart(user =>
        {
            user.Visit("heart");
            MainMenuScreen.instance.SetToOutState();
            WriteNote(user, "mitral");
            if (start == "newer version")
            {
                // An older version number makes the next start show what is new before the session
                // can be used.
                Settings.SetText("last_onboarding_version", "0.0.1");
            }
            else if (start == "first introduction")
            {
                // These two settings make the next start behave like a first one, although a
                // session is already stored.
                Settings.SetInt("startup_onboarding", 0);
                Settings.SetInt(Constants.FirstTimeRunningAppSettingKey, 1);
            }
        }, options);

        Journey.RunRealStart(user =>
        {
            if (start == "first introduction")
            {
                // The slides come first, then the question.
                user.Until(() => StartupScreen.instance is { AwaitsUser: true });
                user.Settle();
                Assert.False(StartupScreen.instance.IsAsking);
                // One Return for each of the three slides. Only then may the question come, which
                // the next Return answers so that the session is taken up.
                Array.ForEach([Key.Return, Key.Return, Key.Return], key => user.Press(key));
                user.Until(() => StartupScreen.instance.IsAsking);
                user.Settle();
                user.Press(Key.Return);
            }

            user.WaitForStart();
            if (start == "newer version")
            {
                Assert.True(OnboardingScreenController.instance!.IsOpen());
                user.Press(Key.Return);
            }

            if (start == "--link")
            {
                // The link brings up a dialog. Once it is closed with Escape, the heart has to be
                // there as before.
                user.Until(OrvalisPopupManager.instance.HasActivePopups);
                user.Settle();
                user.Press(Key.Escape);
            }

            Assert.Equal(trail, Trail());
            // The note belongs to the heart, which now lies one step behind the view that was
            // asked for.
            if (start == "--view")
            {
                user.Click(BackButton);
            }

            Assert.Equal("[]mitral", Notes);
        }, options with
        {
            View = start == "--view" ? "knee_joint" : null,
            Link = start == "--link" ? "orvalis://4_aaaaaaaa_1_2_v1" : null,
        });
    }

    [Fact]
    public void A_session_of_an_earlier_version_opens_as_before() => Journey.RunRealStart(user =>
    {
        user.BeRegular();
        // The line breaks are taken out, so the session is stored as a single line.
        Settings.SetText(SaveStateManager.VIEW_SAVED_STATE_KEY, OlderSession.ReplaceLineEndings(""));
        Settings.SetText(SaveStateManager.MENU_SAVED_STATE_KEY, """{"menuOpen":false}""");
        user.WaitForStart();
        Assert.Equal(("human_body [heart]", "female", "[b]left[] heart"), (Trail(), GenderController.instance.getGender(), Notes));
        // The selection comes from the last entry of the stored timeline, although another
        // structure is made visible just before it.
        Assert.Equal("000697", UtilityFunctions.getID(SelectionFunctions.instance.LastSelectedObject!));
        // Going away and back shows that the note now belongs to the view in the trail and was not
        // merely shown once at the start.
        user.Click(BackButton);
        user.Click(ForwardButton);
        Assert.Equal("[b]left[] heart", Notes);
    });

    [Fact]
    public void A_note_outlives_the_model_that_it_was_written_beside() => Journey.RunRealStart(user =>
    {
        user.BeRegular();
        // The word "default" occurs only as the name of the scene, so this alters nothing else and
        // names a scene that cannot be found.
        Settings.SetText(SaveStateManager.VIEW_SAVED_STATE_KEY, OlderSession.ReplaceLineEndings("").Replace("default", "gone"));
        Settings.SetText(SaveStateManager.MENU_SAVED_STATE_KEY, """{"menuOpen":false}""");
        user.ExpectAnyComplaints();
        user.WaitForStart();
        // The body stands in for the missing model and so appears twice in the trail. The note is
        // shown all the same.
        Assert.Equal(("human_body [human_body]", "[b]left[] heart"), (Trail(), Notes));
    });

    [Fact]
    public void The_views_behind_the_arrows_come_back_with_the_session_and_none_that_holds_work_is_dropped()
    {
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunUsualStart(user =>
        {
            MainMenuScreen.instance.SetToOutState();
            user.Visit("brain");
            WriteNote(user, "brain");
            user.Visit("knee_joint");
            WriteNote(user, "knee");
            user.Visit("skull");
            // Two steps back leave the session in the middle of the trail, so the next start has
            // to restore views on both sides of the current one.
            user.Click(BackButton);
            user.Click(BackButton);
            Assert.Equal("human_body [brain] knee_joint skull", Trail());
        }, options);

        Journey.RunUsualStart(user =>
        {
            Assert.Equal(("human_body [brain] knee_joint skull", "[]brain"), (Trail(), Notes));
            user.Click(ForwardButton);
            Assert.Equal("[]knee", Notes);
            user.Click(BackButton);

            // The knee has a note, which nobody has saved; the skull has nothing.
            user.Visit("heart");
            // The visit starts from the brain, with knee and skull still ahead. The skull is
            // dropped, while the knee moves to just before the brain, and the heart comes last.
            Assert.Equal("human_body knee_joint brain [heart]", Trail());
            user.Click(BackButton);
            user.Click(BackButton);
            Assert.Equal("[]knee", Notes);
        }, options);
    }

    [Fact]
    public void What_a_view_has_brought_along_is_no_work_until_somebody_changes_it() => Journey.Run(user =>
    {
        // Opens the skull with a note that the view itself brings along, and then drags beside it.
        // Neither may count as the user's work.
        void OpenAnnotated()
        {
            var view = QuickviewJSON.CreateFromQuickviewJSON(ViewManager.instance.GetViewByID("skull")!);
            view.fields.notepadData = """{"rectSizeX":400,"rectSizeY":300,"rectPosX":300,"rectPosY":200,"inputTextJSON":"bones"}""";
            user.Launch(view);
            user.Settle();
            user.Drag(new(200, 300), new(240, 320));
        }

        OpenAnnotated();
        user.Click(BackButton);
        user.Visit("heart");
        // The skull lay ahead when the heart was visited and was dropped, since nobody had changed
        // its note.
        Assert.Equal("human_body [heart]", Trail());

        OpenAnnotated();
        // A single typed character makes the note the user's own. The skull is then kept and moves
        // to just before the heart, from which the brain is visited.
        user.Click(NotepadManager.instance!.NoteOnScreen!.Value.Center);
        user.Type("!");
        user.Click(BackButton);
        user.Visit("brain");
        Assert.Equal("human_body skull heart [brain]", Trail());

        // Escape comes in the middle of a stroke, which is kept as far as it has come.
        OpenAnnotated();
        user.BeginDrawing();
        SyntheticInput.MoveTo(new(200, 600));
        SyntheticInput.Press(MouseButton.Left);
        user.Frames();
        SyntheticInput.MoveTo(new(300, 600));
        user.Frames();
        // The button is still down when Escape comes and is released only afterwards, so the
        // stroke is never finished in the usual way.
        user.Press(Key.Escape);
        SyntheticInput.Release(MouseButton.Left);
        user.Settle();
        user.Click(BackButton);
        user.Visit("knee_joint");
        // The skull stands here twice, once for the changed note and once for the stroke, since
        // each opening is an entry of its own.
        Assert.Equal("human_body skull heart skull brain [knee_joint]", Trail());
    });

    [Fact]
    public void Half_a_quiz_goes_on_after_another_view_and_after_the_next_start()
    {
        const string Axis = "400306";
        using var home = new ScratchFolder();
        var options = new StartOptions { DataFolder = home.Path };
        Journey.RunUsualStart(user =>
        {
            // The questions come in any order, and none is about the axis.
            MainMenuScreen.instance.SetToOutState();
            user.Visit("quiz_skeleton");
            for (int question = 0; question < 2; question++)
            {
                // A wrong answer to any question, so each round is one failed try, then giving up
                // and going on. After two rounds two structures are missed.
                user.Choose(Axis);
                Student.Quiz.SubmitAnswer();
                Student.Quiz.GiveUpAndSelectCorrectAnswer();
                Student.Quiz.GoToNextQuestion();
            }

            user.Choose(Axis);
            Student.Quiz.SubmitAnswer();
            // Third question, two tries left after the wrong one just given, two missed.
            Assert.Equal((3, 2, 2), Place());
            // As the order varies, the text is kept to prove that the same question comes back and
            // not merely the same number.
            string question3 = Student.Quiz.GetCurrentQuestion()!.GetText();
            user.Visit("heart");
            user.Click(BackButton);
            Assert.Equal(((3, 2, 2), question3), (Place(), Student.Quiz.GetCurrentQuestion()!.GetText()));
            Assert.StartsWith("Not quite.", Student.QuizBlock.Info.promptText.Value);
        }, options);

        Journey.RunUsualStart(user =>
        {
            Assert.Equal((3, 2, 2), Place());
            user.Click(Student.QuizBlock.showAnswerButton.Owner);
            Assert.StartsWith("The correct answer is now", Student.QuizBlock.Info.promptText.Value);

            // A reset takes back what was cut away, and no answers.
            HistoryManager.instance.Refresh();
            user.Settle();
            user.Click(BackButton);
            user.Visit("brain");
            // The quiz lay ahead when the brain was visited and was kept, so its answers count as
            // work even after the reset.
            Assert.Equal("quiz_skeleton human_body [brain]", Trail());
        }, options);

        static (int, int, int) Place() => (Student.Quiz.QuestionNumber(), Student.Quiz.TriesRemaining(), Student.Quiz.MissedIDs.Count);
    }

    [Fact]
    public void Reset_gives_the_prepared_view_also_after_back_and_forward_and_keeps_what_was_drawn() => Journey.Run(user =>
    {
        user.Visit("skeleton");
        int whole = Drawn().Count;
        user.Choose(MaleFemur);
        user.Press(Key.H);
        // Hiding the femur has to leave fewer pieces than the whole, but not an empty screen.
        Assert.InRange(Drawn().Count, 1, whole - 1);
        user.BeginDrawing();
        user.Drag(new(200, 600), new(400, 600));
        user.Press("Draw");
        user.Visit("heart");
        user.Click(BackButton);
        // Coming back restores the view as it was left, with the femur still hidden.
        Assert.InRange(Drawn().Count, 1, whole - 1);

        user.Press("Draw");
        Pen.Drawings.ReturnToLastDrawing();
        user.Seconds(3);
        user.Drag(new(200, 500), new(400, 500));
        user.Press("Draw");
        user.Press(Key.R);
        // The reset brings back all pieces, although the view was last entered with one hidden.
        // Both strokes remain, counted over all sheets because they need not lie on the same one.
        Assert.Equal((whole, 2), (Drawn().Count, Pen.Drawings.GetCurrentDrawingSeries()!.drawingDataList.Sum(sheet => sheet.pieces.Count)));
        user.Settle();
        SyntheticInput.MoveTo(user.Middle);
        user.Frames();
        user.Choose(MaleFemur);
        user.Press(Key.H);
        Assert.InRange(Drawn().Count, 1, whole - 1);
        // The history has to work after the reset: undoing the new hiding leads back to the whole
        // and no further.
        user.Press(Key.Z);
        Assert.Equal(whole, Drawn().Count);
    });

    /// <summary>
    /// Writes into a new note beside the current view. Escape ends the typing before the caller
    /// goes on.
    /// </summary>
    private static void WriteNote(User user, string text)
    {
        user.Press("Add Note");
        user.Type(text);
        user.Press(Key.Escape);
    }
}
