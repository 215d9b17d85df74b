/*
 * Checks that a crossing run reports faults planted on purpose. Each test hooks World.Cleared so
 * that a component carrying the fault joins the world whenever it is cleared, then plays CrossRun
 * into a StringWriter and searches the text for the words that belong to that fault. Fault and
 * Unfading do their mischief in OnAfterUpdate, frame by frame, while the run is going on.
 */
using Orvalis.Bench.Cross;

namespace Journeys.Tests.Endurance;

/// <summary>A crossing run that finds nothing is worth only as much as it would have found.</summary>
[Trait(Slow.Name, Slow.Value)]
public class CrossVigilanceJourneys
{
    [Theory]
    [InlineData("complains", "The log complains: warning: Planted.")]
    [InlineData("misnames", "the info box names \"Planted\", while")]
    [InlineData("forgets", " changes the structures")]
    public void A_planted_fault_is_found_and_reported_with_the_steps_that_show_it(string fault, string sign) => Journey.Run(user =>
    {
        user.ExpectAnyComplaints();

        // The run starts the application anew, so the fault has to come back with it.
        World.Cleared += () => new SceneObject("Fault").Add(new Fault(fault));
        var report = new StringWriter();

        CrossRun.Play(new CrossOptions(Seed: 4, Sequences: 3), user.Options, report);

        Assert.Contains(sign, report.ToString());
        Assert.Contains("--replay", report.ToString());
    });

    [Fact]
    public void A_survey_finds_what_was_asked_for_and_lies_out_of_sight() => Journey.Run(user =>
    {
        World.Cleared += () => new SceneObject("Fault").Add<Unfading>();
        var report = new StringWriter();

        CrossRun.Play(new CrossOptions(Seed: 0) { Survey = "find", Part = (1, 200) }, user.Options, report);

        Assert.Contains("was asked for and is out of sight", report.ToString());
    });

    /// <summary>So whatever lies in front goes on hiding what is behind it.</summary>
    private sealed class Unfading : Component
    {
        /// <summary>
        /// Whatever counts as faded is shown again in each frame, so no fading lasts.
        /// </summary>
        protected override void OnAfterUpdate() => Views.Model.Drawn().ForEach(structure =>
        {
            if (BodyHighlightManager.instance.IsFaded(structure))
            {
                BodyHighlightManager.instance.ShowObject(structure, force: true);
            }
        });
    }

    private sealed class Fault(string kind) : Component
    {
        /// <summary>
        /// The state of the frame before, and a hiding that is still owed.
        /// </summary>
        private bool wasReopening, isForgetting;

        protected override void OnAfterUpdate()
        {
            // Two of the faults wait for a selection. "forgets" has to go on without one, or it
            // could miss the frame in which a reopening ends.
            if (SelectionFunctions.instance?.LastSelectedObject is null && kind != "forgets")
            {
                return;
            }

            if (kind == "complains")
            {
                Log.Once(LogLevel.Warning, "Planted.");
            }
            else if (kind == "misnames")
            {
                SelectedObjectInfoControl.instance!.primaryText.Value = "Planted";
            }
            else if (ViewNavigationController.instance is { } navigation)
            {
                // A reopening ends where the flag falls from true to false. The |= keeps the debt
                // while nothing is drawn: true, then false with no structure, then false with one
                // structure hides that one in the third frame, and only once.
                isForgetting |= wasReopening && !navigation.IsReopeningView;
                wasReopening = navigation.IsReopeningView;
                if (isForgetting && Views.Model.Drawn() is [var shown, ..])
                {
                    BodyHighlightManager.instance.HideObject(shown, force: true);
                    isForgetting = false;
                }
            }
        }
    }
}
