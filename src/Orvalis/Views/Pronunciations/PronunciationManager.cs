/*
 * Plays one spoken name at a time through an audio source on the camera in use. PlayPronunciation
 * turns the file name into a content path and starts an asynchronous load, whose callback, Play,
 * puts the clip in the source and lights the asking button. Play also starts a routine that waits
 * for the source to fall silent and then releases the clip. OnUpdate watches the same source and
 * turns the button off.
 */
using Orvalis.AR;
using Stage.Audio;

namespace Orvalis.Views;

/// <summary>
/// Plays the spoken names of structures and landmarks, and keeps the button that asked lit while the sound lasts.
/// </summary>
public sealed class PronunciationManager : ComponentSingleton<PronunciationManager>
{
    /// <summary>
    /// The button lit by the last successful Play, or null once OnUpdate has turned it off.
    /// </summary>
    private AnimatedButton? currentAudioButton;

    /// <summary>On the camera that is in use.</summary>
    public AudioSource? soundSource =>
        World.Find(ARModeController.instance?.arModeOn == true ? "First Person Camera" : "Main Camera")?.GetOrAdd<AudioSource>();

    /// <summary>From a record's file name to the name of its clip. An extension in capitals stays.</summary>
    public static string AddressOf(string fileName) => fileName.Replace(".mp3", "").ToLowerInvariant();

    public void PlayPronunciation(string address, AnimatedButton? button)
    {
        // "Femur.mp3" becomes "femur", while ".mp3" alone leaves an empty name and ends here with
        // the button off.
        if (AddressOf(address) is not { Length: > 0 } name || AssetAddressLoader.instance is not { } assets)
        {
            Light(button, false);
            return;
        }

        string path = ContentPaths.Pronunciation(name);
        assets.StartGetAddressableAsset<AudioClip>(path, null, clip => Play(clip, path, button), showSpinner: true, "");
    }

    protected override void OnUpdate()
    {
        // Without a sound source the pattern fails, and the button stays lit and remembered.
        if (currentAudioButton.OrNull() is { } button && button.IsActive() && soundSource is { IsPlaying: false })
        {
            button.TurnOff();
            currentAudioButton = null;
        }
    }

    private static void Light(AnimatedButton? button, bool isOn)
    {
        if (button.OrNull()?.IsActive() != true)
        {
            return;
        }

        if (isOn)
        {
            button!.TurnOn();
        }
        else
        {
            button!.TurnOff();
        }
    }

    private static IEnumerator UnloadAudioClipOnComplete(AudioSource source, AudioClip clip, string path)
    {
        yield return Wait.While(() => source.IsPlaying);
        // A later Play may have put another clip in the source, so only this routine's own clip is
        // taken out before its release.
        source.Clip = source.Clip == clip ? null : source.Clip;
        AssetAddressLoader.instance?.Release<AudioClip>(path);
    }

    private void Play(AudioClip? clip, string path, AnimatedButton? button)
    {
        if (clip is null || soundSource is not { } source)
        {
            Light(button, false);
            MediaNotices.Show(clip is not null || Resources.Exists(path, ".mp3")
                ? "message_sound_damaged" : "message_install_flite");
            return;
        }

        source.Clip = clip;
        source.Play();
        MediaNotices.MindSoundDevice();
        StartRoutine(UnloadAudioClipOnComplete(source, clip, path));
        // The earlier button must go dark before the field is overwritten below; asking again from
        // the same button leaves it lit.
        if (button != currentAudioButton)
        {
            Light(currentAudioButton, false);
        }

        Light(currentAudioButton = button, true);
    }
}
