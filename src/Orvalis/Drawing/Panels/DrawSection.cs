using Orvalis.InfoPanel;

namespace Orvalis.Drawing;

/// <summary>A section of the drawing panel. It opens by the mode and the tool, and then shows what is chosen.</summary>
public abstract class DrawSection<T> : InfoBoxSection<T>
    where T : DrawSection<T>
{
    protected static DrawManager Pen => DrawManager.Instance;

    protected static bool IsDrawingLines => Pen.IsInEditMode() && Pen.GetDrawingType() != DrawingType.Eraser;

    protected abstract bool ShouldBeOpen { get; }

    public bool IsOpen() => IsOn();

    /// <summary>Always animated.</summary>
    public override void DetermineActiveState(bool force = false)
    {
        bool opens = ShouldBeOpen && !IsOn();
        SetOn(ShouldBeOpen);
        if (opens)
        {
            ShowCurrentSetting();
        }
    }

    protected static void Report(string action, string? label = null) =>
        KestruneAnalyticsWrapper.doEventHit("Draw", action, label);

    protected abstract void ShowCurrentSetting();
}
