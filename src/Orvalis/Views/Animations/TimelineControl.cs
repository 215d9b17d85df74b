namespace Orvalis.Views;

/// <summary>The time bar of an animated scene.</summary>
[Placeholder]
public sealed class TimelineControl : ComponentSingleton<TimelineControl>
{
    public void SetPlayPauseState(bool isPlaying) { }

    public void UpdateSlider(float value) { }
}
