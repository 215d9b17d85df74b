using static Journeys.Tests.Views.Model;

namespace Journeys.Tests.Views;

[Trait(Slow.Name, Slow.Value)]
public sealed class RandomJourneys
{
    private const int Sessions = 4;
    private const int Rounds = 50;
    private const int StepsInARound = 50;

    /// <summary>Names another seed, for a longer hunt.</summary>
    private const string SeedVariable = "ORVALIS_SEED";

    /// <summary>
    /// The steps of a round follow each other undisturbed, as a user's do, and undo and redo have to return to the model that
    /// was there. Then the script noted after each step is played, as resuming would play it, and has to give it too.
    /// </summary>
    [Fact]
    public void After_each_of_ten_thousand_random_steps_the_script_rebuilds_the_model()
    {
        int firstSeed = Numbers.ParseIntOr(Environment.GetEnvironmentVariable(SeedVariable), 6);
        Parallel.For(firstSeed, firstSeed + Sessions, PlaySession);
    }

    private static void PlaySession(int seed) => Journey.Run(user =>
    {
        user.CloseEyes();
        var session = new RandomSession(seed);
        GenderController gender = GenderController.instance;
        List<QuickviewJSON> views =
            [.. ViewManager.instance.AllViews.Where(view => view.GetScene() == "default" && !view.IsQuiz())];
        QuickviewJSON everything = QuickviewJSON.Create("{0|1|cameraMove|0|0|0|0|0|50}{0||enableRender|component}", "", "");
        Dictionary<string, ModelState> bodies = [];
        ModelState Look() => bodies[gender.m_gender] = bodies.GetValueOrDefault(gender.m_gender)?.Again() ?? ModelState.Now();

        for (int round = 0; round < Rounds; round++)
        {
            user.Launch(round % 2 == 0 ? session.OneOf(views) : everything);
            CameraFunctions.instance.cameraStop();
            List<Moment> moments = [];
            while (moments.Count <= StepsInARound)
            {
                string what = moments.Count == 0 ? $"seed {seed}, round {round}" : session.Step();
                var now = new Moment(
                    what, gender.m_gender, History.currentHistory!.CurrentStep, History.GetCurrentTimeline(), Look());
                moments.Add(now);
                AssertSame(moments.First(then => then.Step == now.Step && then.Gender == now.Gender).State, now.State, moments);
            }

            foreach ((int index, Moment moment) in moments.Index())
            {
                gender.setGender(moment.Gender, shouldSkipSwitch: true);
                TimelineManagerFunctions.instance.initTimeline(gender.FitTimelineToModel(moment.Script));
                AssertSame(moment.State, Look(), moments.Take(index + 1));
            }
        }
    });

    private static void AssertSame(ModelState expected, ModelState actual, IEnumerable<Moment> story)
    {
        if (expected.Differences(actual).Take(5).ToList() is { Count: > 0 } differences)
        {
            Assert.Fail(string.Join('\n', story.Select(moment => moment.What).Concat(differences)));
        }
    }

    private sealed record Moment(string What, string Gender, object? Step, string Script, ModelState State);
}
