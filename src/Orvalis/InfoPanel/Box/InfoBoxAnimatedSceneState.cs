namespace Orvalis.InfoPanel;

/// <summary>The layout of a view that plays an animation: the box opens by itself, for it holds the timeline controls.</summary>
public sealed class InfoBoxAnimatedSceneState(InfoBox box) : InfoBoxState(box)
{
    public override void FinishEnter()
    {
        Box.Positioner.Open();
        base.FinishEnter();
    }
}
