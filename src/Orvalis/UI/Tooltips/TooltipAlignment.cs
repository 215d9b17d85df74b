namespace Orvalis.UI;

/// <summary>The side of its control on which a tooltip shows.</summary>
public enum TooltipAlignment
{
    Above,
    Below,
    Left,
    Right,
    None,
}
