using Quorvane.EventSystem.Controls;

namespace Orvalis.UI;

/// <summary>The base of a screen whose panel slides in from the right, and which keeps all input from the body meanwhile.</summary>
public class WarningUIScreen : Component
{
    private Routine? closeWait;
    private bool isOpened;

    /// <summary>The panel that slides.</summary>
    public SceneObject windowObj { get; set; } = null!;

    private ClipPlayer animation => Owner.GetOrAdd<ClipPlayer>();

    public bool IsOpen() => Owner.IsActive;

    public virtual void Open()
    {
        closeWait?.Stop();
        isOpened = true;
        Controls.DisableControls();
        Owner.SetActive(true);
        Slide(ScalingManager.ScaledScreenWidth, 0);
    }

    public virtual void Close()
    {
        if (isOpened && closeWait is not { IsRunning: true })
        {
            Slide(0, -ScalingManager.ScaledScreenWidth);
            closeWait = StartRoutine(WaitToHide());
        }
    }

    protected override void OnFirstFrame() => Owner.SetActive(isOpened);

    // However it goes, the body must not stay deaf.
    protected override void OnDisable()
    {
        if (isOpened)
        {
            isOpened = false;
            Controls.EnableControls();
        }
    }

    private void Slide(float from, float to)
    {
        animation.Clear();
        animation.SetCurve(windowObj.Rect, CanvasProperties.AnchoredX, PopupWindow.SlideCurve(from, to));
        animation.Sample(0);
        animation.Play();
    }

    private IEnumerator WaitToHide()
    {
        yield return Wait.While(() => animation.IsPlaying);
        Owner.SetActive(false);
    }
}
