/*
 * Shows one job as a row on its group's page and starts it on request. Build adds the component
 * and fills it at once, which sets the button and mark that the later callbacks use. From then on
 * the row checks in each update whether the job may start, and follows the tool's start and end
 * events to show the outcome of its own job.
 */
using static Orvalis.Authoring.Screens.ScreenLook;

namespace Orvalis.Authoring.Screens;

/// <summary>One job: what it does, whether it writes, how its last run ended, and its button.</summary>
internal sealed class JobRow(Job job, ContentfulUploader tool, Func<bool> isServiceReady) : Component
{
    /// <summary>The tool has a popup manager of its own, and one question at a time.</summary>
    public const PopupID Question = PopupID.None;

    private const float ButtonWidth = 160;

    /// <summary>
    /// Worked out once, when the row is made; a setting that changes later does not alter it.
    /// </summary>
    private readonly List<string> missing = job.MissingIn(tool.Configuration);
    private AnimatedButton button = null!;
    private KestruneImageCS mark = null!;

    public static void Build(SceneObject page, Job job, ContentfulUploader tool, Func<bool> isServiceReady) =>
        page.Column(job.Name, Space.Hair, new Edges(0, Space.Small)).Add(new JobRow(job, tool, isServiceReady)).Fill();

    /// <summary>
    /// Asked anew on each update, because the tool and the service can become busy through other
    /// rows or the practice bar.
    /// </summary>
    protected override void OnUpdate() => button.Offer(missing.Count == 0 && !tool.IsBusy && isServiceReady());

    private void Fill()
    {
        SceneObject head = Owner.Row("Head", Space.Medium);
        head.Plain("Description", TextStyle.Row, value: job.Description).ShareWidth();
        SceneObject facts = Owner.Row("Facts", Space.Small);
        SceneObject chip = facts.Row("Effect", padding: new Edges(Space.Small, 2));
        chip.Fill(Tone.PanelSpecial, CornerRadii.Full);
        // The colour grows more urgent with the effect: jobs that only read or write a file look
        // plain, while those that would make a second set stand out as doubtful.
        Tone ink = job.Effect switch { JobEffect.Creates => Doubtful, JobEffect.Service => Tone.Emphasis, _ => Tone.Text };
        chip.Label("authoring_effect_" + job.Effect.ToString().ToLowerInvariant(), TextStyle.Caption, ink);
        facts.Plain("Name", new TextStyle(TextStyle.Caption.Size).OneLine, Tone.Quiet, job.Name).ShareWidth();
        if (missing.Count > 0)
        {
            Owner.Plain("Needs", Small, Bad, Say("authoring_needs", string.Join(", ", missing)));
        }

        mark = head.Icon("check", Sizes.SmallIcon, name: "Outcome");
        // Hidden until the job first runs; the "check" icon is only a placeholder that ShowOutcome
        // replaces.
        mark.Enabled = false;
        button = head.TextButton("Run", "authoring_run", look: ButtonLook.Special).Sized(width: ButtonWidth).OnClick(Press);
        // One handler serves both events, so a new start replaces the mark of the previous run.
        tool.JobStarted += ShowOutcome;
        tool.JobEnded += ShowOutcome;
    }

    private void ShowOutcome(JobRun run)
    {
        // The events report the runs of all jobs, so those with another name are ignored and this
        // row keeps its last outcome.
        if (run.Name == job.Name)
        {
            (_, string icon, Tone tone) = Outcome(run);
            (mark.Toned(tone).Sprite, mark.Enabled) = (Icons.Get(icon), true);
        }
    }

    private void Press()
    {
        // Running such a job twice creates its entries twice, so it starts only from the popup's
        // answer. The other jobs start at once.
        if (job.Effect == JobEffect.Creates)
        {
            OrvalisPopupManager.instance.Ask(Question, "authoring_ask_create_title", "authoring_ask_create",
                PopupAnswer.Cancel, new("authoring_run", () => job.Start(tool)));
        }
        else
        {
            job.Start(tool);
        }
    }
}
