/*
 * Takes an Impression, leaves the state by a start or by the arrows, comes back and lets Compare
 * complain of each difference. Start wraps this round a real end and start of the application,
 * with one step before it and one after. GoThroughViews does it for several views at once.
 * Answering quiz questions belongs here because it makes the half-finished state that has to
 * survive.
 */
namespace Orvalis.Bench.Cross;

/// <summary>
/// What somebody has made in several views, half a quiz included, is there again after the arrows and after every kind of start.
/// </summary>
internal sealed class SessionActions : IActions
{
    /// <summary>
    /// Limits both the views gone back through and the onboarding slides confirmed.
    /// </summary>
    private const int MostSteps = 3;

    private static QuizManager Quiz => QuizManager.Instance;

    private static ViewNavigationController Navigation => ViewNavigationController.instance!;

    private static bool IsAtView =>
        PatientUser.MayTouchBody && DrawManager.Instance.IsOff() && ARModeController.instance is not { arModeOn: true };

    public IEnumerable<UserAction> Actions(PatientUser user)
    {
        // The impression is taken before prepare, so that what prepare stores cannot colour it.
        // The second one is taken only after arrive has cleared away what the start has put in
        // front.
        UserAction Start(string name, Action prepare, Action arrive) =>
            new($"{ReturnActions.Prefix}a start {name}", () => IsAtView, () =>
            {
                var before = new Impression(user);
                prepare();
                user.DieAndStart();
                user.Rest();
                arrive();
                user.Rest();
                Compare(user, before, $"a start {name}");
            })
            { Weight = UserAction.Rare };

        return
        [
            new("answer the question with", Answers, name =>
            {
                // The dictionary gives the place on the screen, so the answer is a click there and
                // not a selection by name.
                user.Click(PatientUser.StructuresInSight()[name]);
                user.Rest();
                // Giving up follows whatever was answered, right or wrong, before the next
                // question.
                Quiz.SubmitAnswer();
                Quiz.GiveUpAndSelectCorrectAnswer();
                user.Rest();
                Quiz.GoToNextQuestion();
            })
            { Weight = UserAction.Central },
            new(ReturnActions.Prefix + "several views", () => IsAtView && Navigation.HasPreviousView(), () => GoThroughViews(user)),
            Start("with a broken link", () => Settings.SetText(guiMenu.LinkKey, "orvalis://4_aaaaaaaa_1_2_v1"), () =>
            {
                // The popup has to be there first, or Escape would meet something else.
                user.Until(OrvalisPopupManager.instance.HasActivePopups);
                user.Rest();
                user.Strike(Key.Escape);
            }),
            Start("of a newer version", () => Settings.SetText("last_onboarding_version", "0.0.1"), () =>
            {
                // Ends as soon as the screen closes, or after three slides at the latest.
                for (int slide = 0; slide < MostSteps && OnboardingScreenController.instance!.IsOpen(); slide++)
                {
                    user.Strike(Key.Return);
                    user.Rest();
                }
            }),
        ];
    }

    /// <summary>Each view on the way back has to look the same on the way forward.</summary>
    private static void GoThroughViews(PatientUser user)
    {
        // A stack, since the views return in reverse. From C with B and A before it, C and then B
        // are pushed and A is reached; going forward, B is popped on arriving at B, then C at C.
        Stack<Impression> left = [];
        while (left.Count < MostSteps && Navigation.HasPreviousView())
        {
            left.Push(new Impression(user));
            Navigation.GoToPreviousView();
            user.Rest();
        }

        while (left.TryPop(out Impression? before))
        {
            Navigation.GoToNextView();
            user.Rest();
            Compare(user, before, "the arrows");
        }
    }

    /// <summary>
    /// Any structure in sight may be the answer, so wrong ones are given as well.
    /// </summary>
    private static IEnumerable<string> Answers() =>
        IsAtView && Quiz.IsAskingQuestion() ? PatientUser.StructuresInSight().Keys : [];

    /// <summary>
    /// Takes the second impression at once, so callers rest first. The moment of a movement is
    /// allowed to differ.
    /// </summary>
    private static void Compare(PatientUser user, Impression before, string way) =>
        user.Complain(before.Changes(new Impression(user), "moment of the movement")
            .Select(change => $"{ReturnActions.Prefix}{way} changes the {change}"));
}
