namespace Orvalis.InfoPanel;

/// <summary>The switch that some views have beside their subview buttons.</summary>
[Placeholder]
public sealed class SubviewFunctionToggleControl : ComponentSingleton<SubviewFunctionToggleControl>
{
    public bool IsFunctionToggleOn() => false;
}
