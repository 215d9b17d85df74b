namespace Orvalis.InfoPanel;

/// <summary>
/// A state of a section, which eases it to the height that the box gives it. As it stands, it is the plain open state.
/// </summary>
public class InfoBoxSectionState(InfoBoxSection section) : State
{
    private Routine? arrival;
    private bool arrivesAtOnce;

    public override void BeginEnter()
    {
        Prepare(force: false);
        base.BeginEnter();
        section.AskForHeight();
    }

    public override void ForceEnter()
    {
        Prepare(force: true);
        arrivesAtOnce = true;
        section.AskForHeight();
    }

    /// <summary>A state that is left on its way never finishes its entry.</summary>
    public override void BeginExit()
    {
        arrival?.Stop();
        base.BeginExit();
    }

    public override void ForceExit() => arrival?.Stop();

    /// <summary>Eases there from the height reached, then finishes the entry. It may be called again.</summary>
    internal void MoveToHeight()
    {
        ClipPlayer clip = section.animation;
        clip.Stop();
        clip.Clear();
        AddCurves(clip);
        clip.EaseTo(section.layoutElement, CanvasProperties.PreferredHeight, section.GivenHeight, defaultAnimationSpeed);
        arrival?.Stop();
        if (arrivesAtOnce)
        {
            arrivesAtOnce = false;
            clip.Finish();
            FinishEnter();
        }
        else
        {
            clip.Play();
            arrival = section.StartRoutine(WaitForArrival());
        }
    }

    /// <summary>The place to refresh the section's content.</summary>
    protected virtual void Prepare(bool force) { }

    /// <summary>The place for what moves together with the height, which is known now. A forced entry takes the end values.</summary>
    protected virtual void AddCurves(ClipPlayer clip) { }

    private IEnumerator WaitForArrival()
    {
        yield return Wait.While(() => section.animation.IsPlaying);
        FinishEnter();
    }
}
