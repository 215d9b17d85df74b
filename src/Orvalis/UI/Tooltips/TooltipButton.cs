namespace Orvalis.UI;

/// <summary>Gives a control a tooltip.</summary>
[Placeholder]
public sealed class TooltipButton : Component
{
    public string textOverride { get; set; } = "";
}
