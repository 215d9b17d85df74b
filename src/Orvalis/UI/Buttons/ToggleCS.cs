namespace Orvalis.UI;

/// <summary>Gives an image two looks, up and down.</summary>
[Placeholder]
public sealed class ToggleCS : Component
{
    private bool buttonPressed;

    public string? upColorID { get; set; }

    public string? downColorID { get; set; }

    public bool getState() => buttonPressed;

    public void setState(bool down) => buttonPressed = down;
}
