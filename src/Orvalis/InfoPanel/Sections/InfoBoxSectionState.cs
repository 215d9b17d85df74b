namespace Orvalis.InfoPanel;

/// <summary>A state of a section, which eases it to its desired height. As it stands, it is the plain open state.</summary>
public class InfoBoxSectionState(InfoBoxSection section) : State
{
    private Routine? savedCoroutine;

    /// <summary>Asked after <see cref="Prepare"/>, when the state is the current one already.</summary>
    protected virtual float TargetHeight => section.GetDesiredHeight();

    public override void BeginEnter()
    {
        Prepare(force: false);
        base.BeginEnter();
        AnimateHeight();
    }

    public override void ForceEnter()
    {
        Prepare(force: true);
        FillClip();
        section.animation.Finish();
        FinishEnter();
    }

    /// <summary>A state that is left on its way never finishes its entry.</summary>
    public override void BeginExit()
    {
        savedCoroutine?.Stop();
        base.BeginExit();
    }

    public override void ForceExit() => savedCoroutine?.Stop();

    /// <summary>
    /// Eases from the height reached to <see cref="TargetHeight"/>, then finishes the entry. It may be called again.
    /// </summary>
    public void AnimateHeight()
    {
        FillClip();
        section.animation.Play();
        savedCoroutine?.Stop();
        savedCoroutine = section.StartRoutine(WaitForAnimation());
    }

    /// <summary>The place to refresh the section's content.</summary>
    protected virtual void Prepare(bool force) { }

    /// <summary>The place for what moves together with the height. A forced entry takes the end values.</summary>
    protected virtual void AddCurves(ClipPlayer clip) { }

    private void FillClip()
    {
        ClipPlayer clip = section.animation;
        clip.Stop();
        clip.Clear();
        AddCurves(clip);
        clip.EaseTo(section.layoutElement, CanvasProperties.PreferredHeight, Math.Max(0, TargetHeight), defaultAnimationSpeed);
    }

    private IEnumerator WaitForAnimation()
    {
        yield return Wait.While(() => section.animation.IsPlaying);
        FinishEnter();
    }
}
