namespace Orvalis.Views;

/// <summary>Plays the spoken names of structures and landmarks.</summary>
[Placeholder]
public sealed class PronunciationManager : ComponentSingleton<PronunciationManager>
{
    public void PlayPronunciation(string address, AnimatedButton button) { }
}
