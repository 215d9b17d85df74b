/*
 * Fills a section with subview buttons whose pictures are 72 units wide on a phone and 120
 * elsewhere, leaving layout to the base class.
 */
namespace Orvalis.InfoPanel;

/// <summary>Offers the subviews as large pictures.</summary>
public sealed class SubviewBigIconControl : SubviewSelectionControl<SubviewBigIconControl>
{
    public override string subviewType => "big_icons";

    protected override float PictureSize => UniversalAppMaster.IsIPhone() ? 72 : 120;

    public static SceneObject Template() => SectionBlocks.Section().Add<SubviewBigIconControl>(row => row.BuildButtons()).Owner;
}
