using Orvalis.Drawing;
using Orvalis.InfoPanel;

namespace Orvalis.Views;

/// <summary>The time bar of an animated scene.</summary>
public sealed class TimelineControl : InfoBoxSection<TimelineControl>
{
    private static readonly ButtonLook Look =
        ButtonLook.Special with { OnFill = ButtonLook.Special.Fill, OnInk = ButtonLook.Special.Ink };

    /// <summary>Off while the scene plays, on while it is paused.</summary>
    public required AnimatedButton playPauseButton { get; init; }

    public required Slider slider { get; init; }

    public static SceneObject Template()
    {
        SceneObject section = SectionBlocks.Section(Sizes.RowHeight);
        SceneObject row = section.CellRow(Sizes.RowHeight);
        AnimatedButton button = row.IconButton("Play Pause", "pause", Sizes.Icon, Look)
            .AsSwitch().Rounded(0).Sized(Sizes.RowHeight, Sizes.RowHeight - Sizes.Line);
        button.imageToggle =
            button.image!.Owner.Add(new ToggleCS { upSprite = button.image.Sprite, downSprite = Icons.Get("play") });
        row.Divider();
        Slider slider = row.Row("Slider Area", padding: new Edges(Space.Medium, 0)).Grow().Slider("Slider");

        TimelineControl control = section.Add(new TimelineControl { playPauseButton = button, slider = slider });
        button.OnClick(control.PlayPauseButton);
        slider.ValueChanged += control.OnValueChanged;
        slider.Pressed += control.TriggerSliderAnalytics;
        return section;
    }

    public void PlayPauseButton()
    {
        if (AnimatedSceneController.instance is { } scene)
        {
            KestruneAnalyticsWrapper.doEventHit(
                "Exploded Skull Controls", scene.isPlaying() ? "Exploded Skull: Pause" : "Exploded Skull: Play");
            scene.playOrPauseAnimation();
        }
    }

    public void OnValueChanged(float value) => AnimatedSceneController.instance?.seekAnimation(value);

    public void TriggerSliderAnalytics()
    {
        if (AnimatedSceneController.instance is not null)
        {
            KestruneAnalyticsWrapper.doEventHit("Animated Scene Controls", "Animated Scene: Scrubber");
        }
    }

    /// <summary>Only shows the time: nothing but the user's own move of the slider seeks.</summary>
    public void UpdateSlider(float value) => slider.SetWithoutNotify(value);

    public void SetPlayPauseState(bool isPlaying)
    {
        if (isPlaying)
        {
            playPauseButton.TurnOff();
        }
        else
        {
            playPauseButton.TurnOn();
        }
    }

    public void AnimationIsDone() => playPauseButton.TurnOff();

    public override void DetermineActiveState(bool force = false) =>
        SetOn(AnimatedSceneController.instance is not null && DrawManager.Instance.IsOff(), force);
}
