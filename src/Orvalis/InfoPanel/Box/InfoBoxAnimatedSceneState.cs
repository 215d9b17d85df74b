using Orvalis.Drawing;

namespace Orvalis.InfoPanel;

/// <summary>The layout of a view that plays an animation: the box opens by itself, for it holds the timeline controls.</summary>
public sealed class InfoBoxAnimatedSceneState(InfoBox box) : InfoBoxState(box)
{
    public override float TimelineHeight => DrawManager.Instance.IsOff() ? Box.timelineControlsData?.desiredHeight ?? 0 : 0;

    public override void FinishEnter()
    {
        Box.Positioner.Open();
        base.FinishEnter();
    }

    public override void ForceEnter()
    {
        base.ForceEnter();
        Box.Positioner.Open();
    }
}
