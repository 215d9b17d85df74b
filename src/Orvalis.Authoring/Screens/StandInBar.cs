/*
 * Offers the actions on the practice service and ties its failure setting and its saving to the
 * jobs of the uploader. Build lays the bar out through Fill, and OnFirstFrame then subscribes to
 * the start and end of jobs. The buttons are offered only while neither a job nor a reset is
 * running; IsWorking tells other code about the reset.
 */
using Orvalis.Authoring.DevTools;
using Orvalis.Authoring.StandIn;
using static Orvalis.Authoring.Screens.ScreenLook;

namespace Orvalis.Authoring.Screens;

/// <summary>What can be done to the stand-in service itself: publish its drafts, reset it, have it fail.</summary>
internal sealed class StandInBar(ContentfulUploader tool, PracticeGround ground) : Component
{
    private const float FieldWidth = 200;
    /// <summary>
    /// Six digits stay far below the limit of an int, so whatever fits in the field can be parsed.
    /// </summary>
    private const int MostDigits = 6;

    private readonly List<AnimatedButton> buttons = [];
    private DeveloperToolInputOption failAt = null!;

    /// <summary>It is being reset; no job may start meanwhile.</summary>
    public bool IsWorking { get; private set; }

    public static StandInBar Build(SceneObject screen, ContentfulUploader tool, PracticeGround ground) =>
        screen.Row("Stand-in bar", Space.Large, new Edges(Space.Wide, 0)).Sized(height: Sizes.TopBarHeight)
            .Add(new StandInBar(tool, ground)).Fill();

    protected override void OnFirstFrame()
    {
        failAt.SetID("authoring_fail_at").Initialize();
        // The field is read at each start of a job, so a change counts from the next job on. An
        // empty field gives 0.
        tool.JobStarted += _ => ground.Server.FailAt(int.TryParse(failAt.GetValue<string>(), out int request) ? request : 0);
        tool.JobEnded += _ => Keep();
    }

    protected override void OnUpdate() => buttons.ForEach(button => button.Offer(!tool.IsBusy && !IsWorking));

    private StandInBar Fill()
    {
        Owner.Fill(Tone.Bar);
        Owner.Label("authoring_stand_in_bar", TextStyle.PanelTitle);
        buttons.Add(Owner.TextButton("Publish drafts", "authoring_publish_drafts", "check").OnClick(PublishDrafts));
        // The reset begins only from the popup's second answer, as it replaces the service's state
        // and the files of the sample.
        buttons.Add(Owner.TextButton("Start afresh", "authoring_afresh", "refresh").OnClick(() =>
            OrvalisPopupManager.instance.Ask(JobRow.Question, "authoring_afresh", "authoring_ask_afresh",
                PopupAnswer.Cancel, new("authoring_afresh", () => StartRoutine(StartAfresh())))));
        Owner.Spacer();
        failAt = OptionBlocks.Input(Owner, "Fail at", FieldWidth);
        failAt.SetTitle(Say("authoring_fail_at")).SetPlaceholder(Say("authoring_none"));
        failAt.m_inputField!.CharacterLimit = MostDigits;
        failAt.m_inputField.Validate = (_, _, letter) => char.IsAsciiDigit(letter) ? letter : '\0';
        return this;
    }

    private void PublishDrafts()
    {
        Log.Info($"Stand-in service: {ground.Server.Space.PublishDrafts()} drafts were published.");
        Keep();
    }

    /// <summary>
    /// Writes off the calling thread. Save takes a lock and skips a state that it has already
    /// written, so calls may overlap or repeat.
    /// </summary>
    private void Keep() => Task.Run(ground.Save);

    /// <summary>
    /// Resets in the background while the routine waits. IsWorking is set before the work begins
    /// and cleared before the result is looked at, so the buttons come back after a failure too.
    /// The ground saves itself as part of this, so Keep is not called.
    /// </summary>
    private IEnumerator StartAfresh()
    {
        IsWorking = true;
        Pending<bool> reset = Background.Run(() =>
        {
            ground.StartAfresh();
            return true;
        });
        yield return reset;
        IsWorking = false;
        if (reset.Error is { } error)
        {
            Log.Error("The stand-in service could not start afresh", error);
        }
        else
        {
            Log.Info("Stand-in service: it has started afresh.");
        }
    }
}
