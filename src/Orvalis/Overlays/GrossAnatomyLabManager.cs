namespace Orvalis.Overlays;

/// <summary>The lab, in which the body lies on a table.</summary>
[Placeholder]
public sealed class GrossAnatomyLabManager : ComponentSingleton<GrossAnatomyLabManager>
{
    public bool inGrossAnatomyLabMode { get; set; }

    public bool isFlippedUp { get; set; }

    public void EnterGrossAnatomyLabMode(string script, bool resetFlip) { }

    public void ExitGrossAnatomyLabMode() { }

    public string TranslateExploreViewTimelineForGAL(SceneObject? target, string script) => script;
}
