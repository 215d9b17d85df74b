/*
 * Shows the state of the uploader's current or last run by reading it anew in every frame. Build
 * adds the component and calls Fill, which lays out the texts, the bar and the figures with their
 * idle contents; OnUpdate then overwrites these once a run has a name. Nothing is pushed to the
 * card, so a job needs only to keep its JobRun up to date.
 */
using static Orvalis.Authoring.Screens.ScreenLook;

namespace Orvalis.Authoring.Screens;

/// <summary>The running job, or the last one: how far it is, what it has done, and why it stopped if it did.</summary>
internal sealed class RunCard(ContentfulUploader tool) : Component
{
    /// <summary>The length of the piece that travels along the bar while there is nothing to count.</summary>
    private const float Traveller = 0.2f;

    private const int LongestReason = 400;

    /// <summary>
    /// Each text with the function that reads its number, so OnUpdate can refresh them all without
    /// knowing which they are.
    /// </summary>
    private readonly List<(Text Figure, Func<JobRun, int> Count)> figures = [];
    private KestruneTextCS state = null!, name = null!, reason = null!;
    private KestruneImageCS bar = null!;
    private AnimatedButton cancel = null!;
    private Tone? tone;

    public static void Build(SceneObject parent, ContentfulUploader tool) =>
        parent.Column("Run card", Space.Small, new Edges(Space.Wide)).Add(new RunCard(tool)).Fill();

    protected override void OnUpdate()
    {
        JobRun run = tool.Run;
        // Set before the early return, so the button is hidden also while no job has run yet.
        cancel.Owner.SetActive(tool.IsBusy);
        if (run.Name == "")
        {
            return;
        }

        (string key, _, Tone wanted) = Outcome(run);
        // The tone is null at first, so the first run always sets the colours; after that they are
        // touched only on a change.
        if (wanted != tone)
        {
            state.Toned(tone = wanted);
            bar.Toned(wanted);
        }

        (int done, int total) = run.Progress;
        // With a total of 0, or with everything done but the run not over, there is nothing to
        // count. That also keeps the division below from a total of 0. With 3 of 10 done, the text
        // gets 4 and 10, and the bar ends at 0.35, half way through the fourth.
        bool counts = !run.IsOver && done < total;
        state.Value = counts ? Say("authoring_progress", done + 1, total) : Say(key);
        name.Value = run.Name;
        reason.Value = run.StoppedBy?.Shortened(LongestReason) ?? "";
        reason.Owner.SetActive(run.WasStopped);
        figures.ForEach(figure => figure.Figure.Value = $"{figure.Count(run)}");

        // Goes from 0 to 1.2 once a second, so the piece slides in at the left and wholly out at
        // the right. At half a second it covers 0.4 to 0.6; at 0.9 it would cover 0.88 to 1.08 and
        // is cut at 1.
        float head = Clock.Time % 1 * (1 + Traveller);
        (float from, float to) = run.IsOver ? (0, 1) : counts ? (0, (done + 0.5f) / total) : (head - Traveller, head);
        (bar.Rect.AnchorMin, bar.Rect.AnchorMax) = (new Vector2(Math.Max(0, from), 0), new Vector2(Math.Min(1, to), 1));
    }

    private void Fill()
    {
        state = Owner.Plain("State", TextStyle.Heading.OneLine, value: Say("authoring_idle"));
        SceneObject job = Owner.Row("Job", Space.Medium).Sized(height: Sizes.Pressable);
        name = job.Plain("Name", Small.OneLine, Tone.Quiet, Say("authoring_idle_hint"));
        name.ShareWidth();
        cancel = job.TextButton("Cancel", "cancel", look: ButtonLook.Special, style: Small.OneLine).OnClick(tool.CancelJob);
        reason = Owner.Plain("Reason", Small, Bad);
        reason.Owner.SetActive(false);
        SceneObject track = Owner.Box("Progress").Sized(height: Space.Tight);
        track.Fill(Tone.Line, CornerRadii.Full);
        bar = track.Box("Bar").Rect.Stretch().Owner.Fill(Tone.Emphasis, CornerRadii.Full);
        // Both anchors are now at the left edge, so the bar has no width until a run moves them.
        bar.Rect.AnchorMax = Vector2.UnitY;

        SceneObject row = Owner.Row("Figures", padding: new Edges(0, Space.Hair));
        AddFigure(row, "authoring_requests", run => run.Requests);
        AddFigure(row, "authoring_created", run => run.Created);
        AddFigure(row, "authoring_saved", run => run.Saved);
        AddFigure(row, "authoring_errors", run => run.Errors);
    }

    private void AddFigure(SceneObject row, string key, Func<JobRun, int> count)
    {
        SceneObject cell = row.Column(key).ShareWidth();
        figures.Add((cell.Plain("Figure", TextStyle.Heading.OneLine, value: "–"), count));
        cell.Label(key, Small.OneLine, Tone.Quiet);
    }
}
