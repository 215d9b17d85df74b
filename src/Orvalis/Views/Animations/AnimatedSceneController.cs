namespace Orvalis.Views;

/// <summary>Plays the animation of a scene. It exists only while the view has one.</summary>
[Placeholder]
public sealed class AnimatedSceneController : ComponentSingleton<AnimatedSceneController>
{
    public bool isPlaying() => false;

    public void togglePlayPauseButton(bool down) { }

    public void playOrPauseAnimation() { }

    public void pauseAnimation() { }

    public void seekAnimation(float t, bool force) { }

    public float GetNormalizedCurrentTime() => 0;
}
