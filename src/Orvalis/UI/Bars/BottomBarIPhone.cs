namespace Orvalis.UI;

/// <summary>The phone's tool bar.</summary>
[Placeholder]
public sealed class BottomBarIPhone
{
    public static BottomBarIPhone instance { get; } = new();

    public string exitMode { get; set; } = "";

    /// <summary>The smaller of its width and height, in canvas units.</summary>
    public float Thickness => 0;

    public void UpdateButtonAvailability(bool force) { }

    public void UpdateHistoryButtons() { }

    public void TurnOffDrawButton() { }

    public void ShouldSavePromptResponseCancel() { }

    public void ExitAnnotateState() { }
}
