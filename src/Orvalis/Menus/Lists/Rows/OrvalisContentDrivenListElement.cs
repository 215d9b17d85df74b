namespace Orvalis.Menus;

/// <summary>The plain row. It keeps clear of the unsafe strips at the sides of a phone.</summary>
public class OrvalisContentDrivenListElement : ContentDrivenListElement
{
    public override void UpdateElement()
    {
        base.UpdateElement();
        if (UniversalAppMaster.IsIPhone())
        {
            Edges padding = layoutGroup.Padding;
            layoutGroup.Padding = padding with
            {
                Left = padding.Left + MathF.Ceiling(SetCanvasBounds.instance.Left()),
                Right = padding.Right + MathF.Ceiling(SetCanvasBounds.instance.Right()),
            };
        }
    }
}
