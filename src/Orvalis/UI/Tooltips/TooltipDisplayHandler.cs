namespace Orvalis.UI;

/// <summary>Takes the tooltip from a control that has no icon.</summary>
[Promised]
public sealed class TooltipDisplayHandler : Component
{
    public required Image icon { get; init; }

    public required TooltipButton tooltipButton { get; init; }

    protected override void OnFirstFrame() => tooltipButton.useTooltip &= icon.Sprite is not null;
}
