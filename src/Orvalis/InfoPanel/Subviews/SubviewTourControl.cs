namespace Orvalis.InfoPanel;

/// <summary>Steps through the stops of a tour.</summary>
public sealed class SubviewTourControl : SubviewStepControl<SubviewTourControl>
{
    public override string subviewType => "tour";

    public static SceneObject Template() => SectionBlocks.Section().Add<SubviewTourControl>(tour => tour.BuildRow()).Owner;
}
