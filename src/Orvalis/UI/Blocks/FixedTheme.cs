namespace Orvalis.UI;

/// <summary>Everything on and below its object is dressed for this theme, whichever one the user has chosen.</summary>
public sealed class FixedTheme(string theme) : Component
{
    public string Name => theme;
}
