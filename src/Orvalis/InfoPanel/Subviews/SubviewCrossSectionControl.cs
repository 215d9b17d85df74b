using Orvalis.Overlays;

namespace Orvalis.InfoPanel;

/// <summary>Steps through the slices of a cross section, and turns the slice over.</summary>
public sealed class SubviewCrossSectionControl : SubviewStepControl<SubviewCrossSectionControl>
{
    public override string subviewType => "cross_section";

    public AnimatedButton flipButton { get; private set; } = null!;

    public static SceneObject Template() => SectionBlocks.Section()
        .Add<SubviewCrossSectionControl>(control =>
            control.flipButton = control.BuildRow().Cell("Flip", "label_flip_slice", "flip").OnClick(UI_Flip)).Owner;

    public static void UI_Flip() => CrossSectionController.instance?.Flip();
}
