/*
 * Fills a section with subview buttons whose pictures have the side Sizes.Pressable, with no
 * separate phone size as the big icons have.
 */
namespace Orvalis.InfoPanel;

/// <summary>Offers the subviews as small icons.</summary>
public sealed class SubviewSmallIconControl : SubviewSelectionControl<SubviewSmallIconControl>
{
    public override string subviewType => "toggle_buttons";

    protected override float PictureSize => Sizes.Pressable;

    public static SceneObject Template() => SectionBlocks.Section().Add<SubviewSmallIconControl>(row => row.BuildButtons()).Owner;
}
