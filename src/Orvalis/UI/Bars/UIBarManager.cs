namespace Orvalis.UI;

/// <summary>The tablet's tool bar.</summary>
[Placeholder]
public sealed class UIBarManager
{
    public static UIBarManager instance { get; } = new();

    public string exitMode { get; set; } = "";

    public void UpdateButtonAvailability() { }
}
