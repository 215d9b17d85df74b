namespace Orvalis.UI;

/// <summary>The phone's tool bar.</summary>
[Placeholder]
public sealed class BottomBarIPhone
{
    public static BottomBarIPhone instance { get; } = new();

    public string exitMode { get; set; } = "";

    public void UpdateButtonAvailability(bool force) { }
}
