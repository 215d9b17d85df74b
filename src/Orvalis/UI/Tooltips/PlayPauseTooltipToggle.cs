namespace Orvalis.UI;

/// <summary>Has the tooltip of a play and pause button offer what the next press does.</summary>
[Promised]
public sealed class PlayPauseTooltipToggle : Component
{
    public required TooltipButton tooltipButton { get; init; }

    public string playString { get; set; } = "play";

    public string pauseString { get; set; } = "pause";

    public bool isPlaying { get; private set; } = true;

    public void Toggle()
    {
        tooltipButton.textOverride = isPlaying ? playString : pauseString;
        isPlaying = !isPlaying;
    }
}
