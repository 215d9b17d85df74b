/*
 * Runs one set of buttons through the steps of a state: the forced methods swap sets at once, the
 * others play the control's clip. An animated exit fades the cover in and only then switches the
 * old set off; the next enter switches its own set on beneath the cover and fades that out. The
 * clip, the cover and the top line belong to the control, so all its states share them and must
 * wait for each other.
 */
namespace Orvalis.Anatomy;

/// <summary>The row of visibility buttons while it shows one set. An animated change hides the swap behind a cover.</summary>
public abstract class VisibilityButtonsState(VisibilityButtonsControl control, SceneObject buttonSet) : State
{
    public SceneObject buttonSet { get; } = buttonSet;

    private bool IsEmpty => buttonSet == control.noneButtonSet;

    private float OpenHeight => control.desiredHeightData.desiredHeight;

    /// <summary>
    /// The empty set was built with height 0, so entering it closes the row, while any other set
    /// opens it to the desired height.
    /// </summary>
    private float Height => IsEmpty ? buttonSet.Rect.Height : OpenHeight;

    private Image Cover => control.transitionScreen;

    public override void ForceEnter()
    {
        ShowSet();
        Uncover();
        control.UpdateButtonStates(true);
    }

    public override void ForceExit() => buttonSet.SetActive(false);

    public override void BeginEnter()
    {
        base.BeginEnter();
        control.StartRoutine(Animate(ShowSet, Height, coverAlpha: 0, FinishEnter));
    }

    public override void FinishEnter()
    {
        Log.Info("FinishEnter: " + GetType().Name);
        base.FinishEnter();
        Uncover();
        control.UpdateButtonStates(false);
    }

    // It counts as moving from the start, or the next state would enter while this one still waits for the clip.
    public override void BeginExit()
    {
        transitioning = true;
        // The height goes to the open one even when the empty set is left, so the row is already
        // open when the next set enters.
        control.StartRoutine(Animate(() => Cover.Owner.SetActive(true), OpenHeight, coverAlpha: 1, FinishExit));
    }

    public override void FinishExit()
    {
        buttonSet.SetActive(false);
        base.FinishExit();
    }

    private void ShowSet()
    {
        buttonSet.SetActive(true);
        control.topLine.SetActive(!IsEmpty);
    }

    private void Uncover()
    {
        Cover.Color = Cover.Color.WithAlpha(0);
        Cover.Owner.SetActive(false);
    }

    /// <summary>
    /// Waits until the shared clip is idle before it prepares, clears and refills it; otherwise an
    /// enter would cut off the exit that still plays. The finishing step runs only after the clip
    /// has ended.
    /// </summary>
    private IEnumerator Animate(Action prepare, float height, float coverAlpha, Action finish)
    {
        ClipPlayer clip = control.animation;
        while (clip.IsPlaying)
        {
            yield return null;
        }

        prepare();
        clip.Clear();
        clip.EaseTo(control.layoutElement, CanvasProperties.PreferredHeight, height, defaultAnimationSpeed);
        clip.EaseTo<Graphic>(Cover, CanvasProperties.Alpha, coverAlpha, defaultAnimationSpeed);
        clip.Play();
        yield return Wait.While(() => clip.IsPlaying);
        finish();
    }
}
